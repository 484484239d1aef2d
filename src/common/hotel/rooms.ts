import { isSameId } from '../endpoint'
import type { RateInfo, RoomFacts, RoomInfo } from '../endpoints/hotel/rooms'
import { sumYuan } from '../utils/money'

/** A rate that names its room, so that it can stand alone. */
export interface Rate extends RateInfo, RoomFacts {
  /** After discounts. */
  showPrice: number
}

/** With the tab that it stands under. */
export type RecommendedRate = Rate & { key: string, label: string }

export interface Room extends RoomInfo {
  PolicyInfos: Rate[]
  showPrice: number
  /** Left, over all rates. */
  roomCount: number
  /** The rate that gives the room its price, unless it stands above as a recommended one. */
  roomPolicyInfo?: Rate
  /** Its rates are unfolded: the first few, or all of them. */
  IsShowPolicy: boolean
  showOtherPolicy: boolean
}

export const showPriceOf = ({ SalesPrice, DiscountsPrice = 0 }: Partial<RoomInfo | RateInfo>) =>
  Math.max(0, sumYuan(SalesPrice, -DiscountsPrice))

export function rateIn(room: RoomInfo, rate: RateInfo): Rate {
  const { Id, Name, BedType, ImageSrc, IsFilterRoom, BedAndAreaDesc, WindowAndFloorPeoplesDesc } = room
  const facts = { Id, Name, BedType, ImageSrc, IsFilterRoom, BedAndAreaDesc, WindowAndFloorPeoplesDesc }
  return { ...rate, ...facts, RoomImageUrls: room.RoomImageUrls ?? [], showPrice: showPriceOf(rate) }
}

const hasBigBed = ({ BedType }: RoomFacts) => !!BedType?.includes('大')

/** The service's rooms as a list shows them. A recommended rate stands above it, and in its room only where it is the only one. */
export function arrangeRooms(rooms: RoomInfo[]): { roomList: Room[], recommendPolicyList: RecommendedRate[] } {
  const recommended: Rate[] = []
  const roomList = rooms.map((room) => {
    const rates = (room.PolicyInfos ?? []).map(rate => rateIn(room, rate))
    recommended.push(...rates.filter(({ IsSelect }) => IsSelect))
    const PolicyInfos = rates.filter(({ IsSelect, RecommendRuleId }) => rates.length === 1 || !(IsSelect && RecommendRuleId))
    return {
      ...room,
      PolicyInfos,
      showPrice: showPriceOf(room),
      roomCount: rates.reduce((count, { RemainingRoomCount = 0 }) => count + RemainingRoomCount, 0),
      roomPolicyInfo: PolicyInfos.find(({ PolicyId }) => isSameId(PolicyId, room.PolicyId)),
      IsShowPolicy: false,
      showOtherPolicy: false,
    }
  })
  const recommendPolicyList = recommended
    .sort((a, b) => Number(hasBigBed(b)) - Number(hasBigBed(a)))
    .map((rate, index) => ({ ...rate, key: String(index), label: hasBigBed(rate) ? '大床房' : '双床房' }))
  return { roomList, recommendPolicyList }
}

/** The beds that each of the two tabs leaves out. A room that may have either kind ("大床/双床") stands under both. */
const otherBeds = [/双床|多床/, /大床|大\/双|单床|圆床/]
export const roomsOfTab = (rooms: Room[], key: string) => rooms.filter(({ BedType = '' }) =>
  otherBeds.every(beds => beds.test(BedType)) || !otherBeds[Number(key)]?.test(BedType))

/** The one rate of a reply that recommends a better one. */
export function betterRateOf([room]: RoomInfo[]): Rate | undefined {
  if (!room) return
  const { PolicyInfos, ...facts } = room
  return PolicyInfos?.[0] && { ...facts, ...PolicyInfos[0], showPrice: showPriceOf(room) }
}

/**
 * What the order form may offer in the place of a rate: the product of the same room. An empty record for a rate that is
 * a product itself or has a special price, nothing where the room has no product.
 */
export function alternativeTo(rate: Rate, rooms: Room[]): Partial<Rate> | undefined {
  if (rate.OrginalPolicyId || /协议|会员/.test(rate.PriceTag ?? '')) return {}
  const room = rooms.find(({ PolicyInfos }) => PolicyInfos.some(({ PolicyId }) => isSameId(PolicyId, rate.PolicyId)))
  return room?.PolicyInfos.find(({ OrginalPolicyId }) => OrginalPolicyId)
}
