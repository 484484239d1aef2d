export interface MarkerPoint {
  Name: string
  Longitude: number
  Latitude: number
  /** The side of the marker on which its name is written. */
  Returnvalue?: 'left' | 'right' | 'bottom'
}

/** Degrees between two points whose names would run into each other. */
const oneLine = 0.0001

/** Writes each name away from the centre; of two on one line, the southern one goes below its marker. */
export function placeMarkerLabels<Point extends MarkerPoint>(points: Point[] = [], centreLongitude: number): Point[] {
  for (const point of points) {
    point.Returnvalue = point.Longitude < centreLongitude ? 'left' : 'right'
    for (const other of points) {
      if (other.Name === point.Name || other.Returnvalue !== point.Returnvalue) continue
      const north = other.Latitude - point.Latitude
      if (north > 0 && north < oneLine) point.Returnvalue = 'bottom'
      else if (north < 0 && north > -oneLine) other.Returnvalue = 'bottom'
    }
  }
  return points
}
