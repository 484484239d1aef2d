import type { ProductCity } from '../../../src/common/endpoints/cities/location'
import { districtsIn, nearestArea } from '../hotels/places'
import { type City, distance, type Point } from './cities'

const hotel = 1

/** A city as a product names it: hotels by "5_" and its id, the others by its three-letter code. */
export const placeFor = (productType: number, { id, name, code }: City): ProductCity => ({
  Value: productType === hotel ? `5_${id}` : code,
  Name: name,
  CityName: name,
  CityId: id,
})

/** Up to this many kilometres from its middle, a position counts as the city itself. */
const centreRadius = 5

/** For hotels, a position outside the centre is named after the nearest district, such as "4_32101" 浦东新区. */
export function districtFor(productType: number, city: City, point: Point) {
  if (productType !== hotel || distance(point, city) <= centreRadius) return undefined
  const area = nearestArea(city, point)
  const { id, name } = districtsIn(city).find(({ name }) => name === area.district)!
  return { Value: `4_${id}`, Name: name, Type: 4, Address: `${city.name}${name}${area.name}` }
}
