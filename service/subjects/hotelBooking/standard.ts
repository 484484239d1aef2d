/*
 * Measures the price of a stay against the town's travel standard. One difference, per room and
 * night, feeds both outcomes: above the standard it becomes the excess that goes into the verdict,
 * below it the reward for the guests. Nothing is stored here; the caller decides what to do with
 * the result.
 */
import type { OrderResident } from '../../../src/common/endpoints/hotel/bookingTypes'
import type { CashBackInfo } from '../../../src/common/endpoints/hotel/standardTypes'
import type { World } from '../../machinery/world'
import { type Hotel, standardIn } from '../hotels/hotels'
import { bonusShare, paysBonus } from '../hotels/search'
import type { Member } from '../members/members'
import { verdictOf } from '../orderForm/verdict'
import { termsOfHotel } from './cases'

/** The enterprise's switch by which a gift pack counts against the standard. */
const giftCounts = 57

/**
 * `price` is for one room and night, while `giftPrice` is for the whole order and is added once.
 */
interface Judged {
  hotel: Hotel
  /** Of a room and a night. */
  price: number
  nights: number
  giftPrice: number
  residents: Pick<OrderResident, 'RoomIndex' | 'ResidentId' | 'ResidentName' | 'CustomerId'>[]
}

/** The standard holds for each room in which somebody stays, at the price after the enterprise's own reduction. */
export function judgeStay(world: World, member: Member, { hotel, price, nights, giftPrice, residents }: Judged) {
  const standard = standardIn(hotel.town)
  // Negative when the stay is cheaper than the standard.
  const above = price - hotel.reduction - standard
  // Keeps the first resident listed for each room, so its length is the number of occupied rooms.
  const firstOfRooms = residents.filter(resident => residents.find(({ RoomIndex }) => RoomIndex === resident.RoomIndex) === resident)
  const extra = member.enterprise.configs[giftCounts] === '1' ? giftPrice : 0
  // With 38 above, 2 nights, one room and a counted gift of 29, the excess is 105. A price below
  // the standard offsets the gift: -20 for one night and the same gift leave 9.
  const excess = member.person.isPrivilegeStaff ? 0 : Math.max(0, Math.round((above * nights * firstOfRooms.length + extra) * 100) / 100)

  const travellers = residents.map(({ ResidentId, CustomerId, ResidentName }) => ({ Id: ResidentId, CustomerId, Name: ResidentName }))
  const { brokenRule } = termsOfHotel(hotel.id)
  const verdict = verdictOf(world, member, {
    productType: 1,
    travellers,
    overPrice: excess ? travellers : [],
    priceRuleName: `超出每晚${standard}元的差旅标准`,
    furtherRules: brokenRule && [brokenRule],
  })

  const reward = hotel.hasBonus && paysBonus(member) ? Math.max(0, Math.round(-above / bonusShare)) * nights : 0
  // A guest without a `CustomerId` gets no reward, and the total counts only those listed here.
  const Rewards = firstOfRooms
    .filter(({ CustomerId }) => CustomerId && reward)
    .map(({ ResidentName }) => ({ ResidentName, TravelStandardCashBackPrice: reward }))
  const cashBack: CashBackInfo = {
    TotalCashBackPrice: reward * Rewards.length,
    Desc: '房费低于差旅标准，节省的一部分将在离店1天后奖励给入住人。',
    Rewards,
  }
  return { verdict, excess, cashBack }
}
