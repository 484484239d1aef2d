import type { RoomInfo } from '@/common/endpoints/hotel/rooms'
import { type Rate, rateIn, showPriceOf } from '@/common/hotel/rooms'

export interface OlderRate extends Rate {
  tempTagList: string[]
}

export interface OlderRoom extends RoomInfo {
  PolicyInfos: OlderRate[]
  showPrice: number
  /** Left, over all rates. */
  roomCount: number
  /** Its rates are unfolded: the first three, or all of them. */
  IsShowPolicy: boolean
  showOtherPolicy: boolean
  otherPolicyCount: number
}

const firstRates = 3
const mostTags = 3

/** The service's rooms as the first two generations list them. `isUndiscounted`: rates show their listed price. */
export function arrangeOlderRooms(rooms: RoomInfo[], isUndiscounted = false) {
  const roomList = rooms.map((room): OlderRoom => {
    const PolicyInfos = (room.PolicyInfos ?? []).map(rate => ({
      ...rateIn(room, rate),
      showPrice: (isUndiscounted ? rate.SalesPrice : showPriceOf(rate)) || 0,
      IsFilterRoom: rate.IsFilterRoom || room.IsFilterRoom,
      tempTagList: [rate.CheckInTag, rate.FeelRefundTag, ...rate.PolicyTags ?? []].flatMap(tag => tag || []).slice(0, mostTags),
    }))
    return {
      ...room,
      PolicyInfos,
      showPrice: showPriceOf(room) || 0,
      roomCount: PolicyInfos.reduce((count, { RemainingRoomCount = 0 }) => count + RemainingRoomCount, 0),
      IsShowPolicy: false,
      showOtherPolicy: false,
      otherPolicyCount: Math.max(0, PolicyInfos.length - firstRates),
    }
  })
  return { roomList, recommendPolicy: roomList.flatMap(({ PolicyInfos }) => PolicyInfos).filter(({ IsSelect }) => IsSelect).pop() }
}

export const shownRatesOf = (room: OlderRoom) => room.showOtherPolicy ? room.PolicyInfos : room.PolicyInfos.slice(0, firstRates)

export const isSoldOut = ({ RemainingRoomCount = 0 }: Rate) => RemainingRoomCount <= 0

/** Empty unless few are left. */
export const fewLeftText = ({ RemainingRoomCount: left = 0 }: Rate) => left > 0 && left < 10 ? `剩${left}间` : ''

export const fixedHighlights = ['享会员价', '限时优享', '差旅优享']
