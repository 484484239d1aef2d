interface Place {
  Lon: number
  Lat: number
}

/** Baidu counts a place some 900 m from where the map has it ("gcj02"). */
export function fromBaidu({ Lon, Lat }: Place): Place {
  const turn = Math.PI * 3000 / 180
  const [x, y] = [Lon - 0.0065, Lat - 0.006]
  const length = Math.hypot(x, y) - 0.00002 * Math.sin(y * turn)
  const angle = Math.atan2(y, x) - 0.000003 * Math.cos(x * turn)
  return { Lon: length * Math.cos(angle), Lat: length * Math.sin(angle) }
}
