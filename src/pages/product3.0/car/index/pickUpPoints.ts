import type { PositionDetail } from '@/common/store/positionDetail'
import { distanceBetween, isWithin, type LngLat } from '@/components/map/engine'
import { type Outline, pointOf, type RidePlace } from '@/mixins/car/ride'

/** What the map offers around the start. */
export interface Offered {
  points: RidePlace[]
  outline?: Outline
}

/** The set points of a section, within the outline of their area. */
export const withOutline = (points: RidePlace[], detail: Partial<PositionDetail>): Offered =>
  ({ points, outline: detail.GreenAreaCoordinateList?.find(({ Name }) => Name === points[0]?.BelongToName) })

/** The service's preferred set point: the first marked one of the last section that has any, else the very first. */
export function defaultPointOf(sections: { SubItemList: Pick<RidePlace, 'IsDefaultSelected'>[] }[]) {
  const marked = sections.map(({ SubItemList }) => SubItemList.findIndex(point => point.IsDefaultSelected))
  const section = marked.findLastIndex(index => index >= 0)
  return section < 0 ? { section: 0, index: 0 } : { section, index: marked[section]! }
}

/** The nearest set point, if the spot lies within the outline. */
export function shortestPlaceTo(spot: LngLat, { points, outline }: Offered): RidePlace | undefined {
  if (!outline || !isWithin(spot, outline.Path)) return
  const away = (point: RidePlace) => distanceBetween(spot, pointOf(point))
  return [...points].sort((one, other) => away(one) - away(other))[0]
}
