import { chance, oneOf } from '../../machinery/chance'
import { type City, cityAt, distance, moved, type Point } from '../cities/cities'
import { placesIn } from '../hotels/places'

export interface Spot extends Point {
  name: string
}

const rounded = ({ longitude, latitude }: Point): Point => ({ longitude: +longitude.toFixed(6), latitude: +latitude.toFixed(6) })
/** A named point so many metres east and north of another. */
export const spot = (name: string, from: Point, east = 0, north = 0): Spot => ({ name, ...rounded(moved(from, east / 1000, north / 1000)) })

export const nearest = <Entry extends Point>(entries: Entry[], to: Point) =>
  entries.reduce((best, entry) => distance(to, entry) < distance(to, best) ? entry : best)

/** A part of a station or airport, where cars stop only at set points. */
export interface Section {
  area: string
  name: string
  outline: Point[]
  points: Spot[]
}

export interface Zone extends Spot {
  isAirport: boolean
  sections: Section[]
}

const outline = (middle: Point, ...corners: [east: number, north: number][]) => corners.map(corner => spot('', middle, ...corner))

function toZone(place: Spot): Zone {
  const isAirport = place.name.endsWith('机场')
  const square = (side: string, north: number, name: string, [first, second]: [string, string]): Section => ({
    area: `${place.name}${side}`,
    name,
    outline: outline(place, [-170, -north], [170, -north], [170, 100 * north], [110, 150 * north], [-170, 150 * north]),
    points: [spot(first, place, -50, 105 * north), spot(second, place, 40, 45 * north)],
  })
  const terminal: Section = {
    area: place.name,
    name: '航站楼到达层',
    outline: outline(place, [-180, -90], [0, -140], [180, -90], [180, 120], [-180, 120]),
    points: [spot('3号门', place, -70, 60), spot('6号门', place, 0, 0), spot('停车楼网约车区', place, 40, -70)],
  }
  const sections = isAirport
    ? [terminal]
    : [square('南广场', -1, '地面层', ['南1出口', '南广场网约车区']), square('北广场', 1, '地下车库', ['P1停车场A区', 'P1停车场C区'])]
  return { ...place, isAirport, sections }
}

export const zonesIn = (city: City) => placesIn(city).stations.filter(({ name }) => /(机场|(?<!汽车)站)$/.test(name)).map(toZone)

/** The outlines are convex, so a point within lies on the same side of every edge. */
export const sectionAt = (zone: Zone, { longitude, latitude }: Point) => zone.sections.find(({ outline }) => new Set(
  outline.map((from, index) => {
    const to = outline.at(index - 1)!
    return (to.longitude - from.longitude) * (latitude - from.latitude) > (to.latitude - from.latitude) * (longitude - from.longitude)
  }),
).size === 1)

const streets = ['滨江大道', '梧桐路', '望江路', '云栖路', '长乐街', '银杏路', '启航路', '清河路']
const buildings = ['商务中心', '大厦', '广场', '创意园', '公寓']

/** What stands at a point. Streets and buildings are made up, the same for the same block. */
export function placeAt(point: Point) {
  const city = cityAt(point.longitude, point.latitude)
  if (!city) return
  const area = nearest(placesIn(city).areas, point)
  const block = [Math.round(point.longitude * 1500), Math.round(point.latitude * 1500)]
  const street = `${oneOf(streets, ...block)}${1 + Math.floor(chance(...block, 1) * 900)}号`
  const building = `${area.name}${oneOf(buildings, ...block, 2)}`
  return { city, district: area.district, street, building, address: `${area.district}${street}` }
}
