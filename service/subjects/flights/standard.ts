import type { NamedTraveller } from '../../../src/common/endpoints/orderForm/types'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { verdictOf } from '../orderForm/verdict'
import type { Offer } from './offers'

/** Yuan that a ticket may cost. */
export const fareLimit = 1200

/** Of one traveller. */
export const excessOf = (member: Member, { cabin }: Offer) => member.person.isPrivilegeStaff ? 0 : Math.max(0, cabin.price - fareLimit)

/** The travel standard for a trip's one or two cabins. `excess` is that of all travellers. */
export function judgeFlights(world: World, member: Member, offers: Offer[], travellers: NamedTraveller[]) {
  const excess = offers.reduce((sum, offer) => sum + excessOf(member, offer), 0) * travellers.length
  return { excess, verdict: verdictOf(world, member, { productType: 5, travellers, overPrice: excess ? travellers : [] }) }
}
