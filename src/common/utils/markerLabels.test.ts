import { expect, test } from 'vitest'
import { type MarkerPoint, placeMarkerLabels } from './markerLabels'

const place = (Name: string, Latitude: number, Longitude = 116): MarkerPoint => ({ Name, Latitude, Longitude })
const south = place('南门', 30)
const north = place('北门', 30.00005)

test.each([
  ['the southern of two on one line goes below', [south, north], ['bottom', 'left']],
  ['in either order', [north, south], ['left', 'bottom']],
  ['names on different sides stay', [south, { ...north, Longitude: 118 }], ['left', 'right']],
  ['so do points further apart', [south, place('北门', 30.0002)], ['left', 'left']],
  ['and points of one name', [south, { ...north, Name: '南门' }], ['left', 'left']],
  ['nothing', undefined, []],
])('%s', (_, points, labels) => {
  const placed = placeMarkerLabels(points?.map(point => ({ ...point })), 117)
  expect(placed.map(point => point.Returnvalue)).toEqual(labels)
})
