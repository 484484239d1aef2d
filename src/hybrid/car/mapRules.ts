import type { LngLat, Route } from '@/components/map/engine'

export const lineTypes = { estimate: 2, coming: 3, driving: 4, finished: 5 }

/** From a kilometre on, a way is told 0.2 km short. */
export function routeTexts({ distance, duration }: Pick<Route, 'distance' | 'duration'>, lineType: number) {
  const minutes = Math.floor(duration / 60)
  return {
    distance: distance < 1000 ? `${distance}米` : `${(distance / 1000 - 0.2).toFixed(1)}公里`,
    time: (lineType === lineTypes.coming ? Math.round(minutes * 0.8) : minutes) || Number(distance > 0),
  }
}

const thresholds = [
  200, 100, 90, 80, 70, 65, 60, 55, 50, 45, 40, 35, 30, 25, 20, 15, 10,
  7.5, 6, 5, 4, 3, 2.5, 2, 1.5, 1, 0.75, 0.5, 0.3, 0.1,
]

/** The map follows a car only when what is left of its way falls into another bucket. */
export const bucketOf = (metres: number) => thresholds.find(kilometres => kilometres * 1000 < metres)

const trafficColors: Record<string, string> = { 拥堵: 'price', 缓行: 'warm' }

/** The stretches to colour. One of an unknown kind belongs to the run before it. */
export function trafficRuns(segments: Route['traffic'] = []) {
  const runs: { color: string, path: LngLat[] }[] = []
  let open: typeof runs[number] | undefined
  for (const { status, path } of segments) {
    const color = trafficColors[status]
    if (status === '畅通' || status === '未知') open = undefined
    else if (color && color !== open?.color) runs.push(open = { color, path: [...path] })
    else open?.path.push(...path)
  }
  return runs
}
