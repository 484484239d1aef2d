import type { BedOption, GiftPackage } from '../../../src/common/endpoints/hotel/bookingTypes'
import type { DiySubject } from '../../../src/common/endpoints/orderForm/types'
import type { Quote } from '../hotels/quotes'
import type { Member } from '../members/members'
import { people } from '../members/people'

/** What only comes out when a rate is booked. */
interface Terms {
  /** Yuan that it costs more than the hotel's page says. */
  rise?: number
  isExpired?: boolean
  /** Fewer rooms than the hotel's page says. */
  mostRooms?: number
  refusesCoupons?: boolean
  needsCard?: boolean
  /** The guest pays at the hotel, without a guarantee. */
  isPaidThere?: boolean
  /** Yuan of the price that are the agency's fee. */
  serviceFee?: number
  needsFlight?: boolean
  needsEmail?: boolean
  beds?: BedOption[]
  gift?: GiftPackage
  /** A rule of the travel standard that the hotel breaks at any price. */
  brokenRule?: { type: number, name: string }
}

const gift: GiftPackage = {
  ProductId: 901,
  ProductName: '安心出行礼包',
  ProductDesc: '用车券+延迟退房',
  SalsePrice: 29.9,
  GiftPackageDesc: [
    { ItemType: 1, Amount: 30, Title: '用车券', BenefitsDesc: '接送机、市内用车通用', Body: '离店后发放，30天内有效。' },
    { ItemType: 2, Title: '延迟退房', BenefitsDesc: '最晚14:00退房' },
    { ItemType: 3, Title: '退订说明', Body: '礼包随订单一起取消，不能单独退订。' },
  ],
}

/** By hotel, and by rate. */
const fixed: Partial<Record<string, Terms>> = {
  '321002': { gift },
  '321002-2-breakfast': { serviceFee: 25 },
  '321002-2-plain': { mostRooms: 3 },
  '321003-1-plain': { rise: 20 },
  '321003-1-breakfast': { isExpired: true },
  '321004': { needsEmail: true, beds: [{ Id: 71, Name: '尽量安排大床' }, { Id: 72, Name: '尽量安排双床' }] },
  '321004-1-plain': { needsCard: true },
  '321004-1-breakfast': { needsFlight: true },
  '321004-2-plain': { isPaidThere: true },
  '321005-1-plain': { refusesCoupons: true },
  '3102002': { beds: [{ Id: 81, Name: '1张大床' }, { Id: 82, Name: '2张单人床' }] },
  '321006': { brokenRule: { type: 4, name: '周边有协议酒店时须优先预订' } },
}

export const isAbroad = ({ hotel }: Pick<Quote, 'hotel'>) => 'country' in hotel.town

export function termsOf(quote: Quote): Terms {
  const terms: Terms = {
    needsEmail: isAbroad(quote),
    ...quote.has('dearer than listed') && { rise: 20 },
    ...quote.has('paid there') && { isPaidThere: true },
    ...quote.has('guaranteed by card') && { needsCard: true },
    ...fixed[quote.hotel.id],
    ...fixed[quote.PolicyId],
  }
  // The room's own beds come first.
  return quote.room.bed === '双床' && terms.beds ? { ...terms, beds: [...terms.beds].reverse() } : terms
}

export const termsOfHotel = (hotelId: number): Terms => fixed[hotelId] ?? {}

const subjects: DiySubject[] = [{ SubjectName: '项目差旅', Type: 1 }, { SubjectName: '售前支持', Type: 2 }, { SubjectName: '日常办公', Type: 0 }]

/** What the enterprise asks of this member's business stays. */
export const policyOf = ({ person }: Member) => ({
  IsNeedBookReason: person === people.sales,
  IsDiyProject: person === people.owner,
  SubjectList: person === people.owner ? subjects : [],
  IsEnterpriseCouponNonCheck: person === people.privileged,
})
