import { isSameId } from '@/common/endpoint'
import type { CoveredPerson, TravelApplication } from '@/common/endpoints/applications/applications'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { ApplyPassenger } from './handOver'

const personsOf = (applications: TravelApplication[]) => applications.flatMap(({ TravelPassengers }) => TravelPassengers ?? [])

/**
 * Whether an application means this traveller. Where it knows somebody by name alone, the name has to do; a rail account spells names
 * its own way, so a part of one is enough there.
 */
export function isHim({ CustomerId, Name }: CoveredPerson, traveller: NamedTraveller, isRailAccount = false) {
  if (CustomerId) return isSameId(CustomerId, traveller.CustomerId)
  if (!Name || !traveller.Name) return false
  if (isRailAccount) return Name.includes(traveller.Name) || traveller.Name.includes(Name)
  return Name.toLowerCase() === traveller.Name.toLowerCase()
}

/** Those who must travel under an application and are on none of the chosen ones. */
export const uncovered = (travellers: ApplyPassenger[], chosen: TravelApplication[], isRailAccount = false) => travellers
  .filter(traveller => traveller.NeedTravelForm === 2 && !personsOf(chosen).some(person => isHim(person, traveller, isRailAccount)))

/** Whether one of the travellers would be on two applications. */
export function overlaps(application: TravelApplication, chosen: TravelApplication[], travellers: ApplyPassenger[]) {
  const isOn = (applications: TravelApplication[], id?: string) =>
    personsOf(applications).some(({ CustomerId }) => isSameId(CustomerId, id))
  return travellers.some(({ CustomerId }) => !!CustomerId && isOn([application], CustomerId) && isOn(chosen, CustomerId))
}
