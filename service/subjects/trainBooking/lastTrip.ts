import type { LastTrainTraveller } from '../../../src/common/endpoints/train/bookingTypes'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { asPassenger, selfOf, type Traveller } from '../travellers/travellers'

interface LastTrip {
  isBusiness: boolean
  isOwnAccount: boolean
  travellers: Traveller[]
  phone: string
}

/** The newest first. */
export const bookedTripsOf = memberPart((): LastTrip[] => [])

/** Of either purpose, unless one is named. */
export const lastTripOf = (world: World, member: Member, isBusiness?: boolean) =>
  bookedTripsOf(world, member).find(trip => trip.isBusiness === (isBusiness ?? trip.isBusiness))

/** Before his first train it is the member himself. Whether he may still book for them is another question. */
export const lastTravellersOf = (world: World, member: Member, isBusiness: boolean): LastTrainTraveller[] =>
  (lastTripOf(world, member, isBusiness)?.travellers ?? [selfOf(world, member, isBusiness)]).map((traveller) => {
    const { Usable, ...record } = asPassenger(traveller)
    return { ...record, IdentityList: traveller.IdentityInfos }
  })
