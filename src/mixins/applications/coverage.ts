import type { CoveredPerson, TravelApplication } from '@/common/endpoints/applications/applications'
import type { ApplyPassenger } from './handOver'

const personsOf = (applications: TravelApplication[]) => applications.flatMap(({ TravelPassengers }) => TravelPassengers ?? [])

/** Where somebody is known by name alone, that has to do. A rail account spells it its own way, so a part is enough there. */
export function isHim({ CustomerId, Name }: CoveredPerson, traveller: ApplyPassenger, isRailAccount: boolean) {
  if (CustomerId) return CustomerId === traveller.CustomerId
  if (!Name || !traveller.Name) return false
  if (isRailAccount) return Name.includes(traveller.Name) || traveller.Name.includes(Name)
  return Name.toLowerCase() === traveller.Name.toLowerCase()
}

/** Those who must travel under an application and are on none of the chosen ones. */
export const uncovered = (travellers: ApplyPassenger[], chosen: TravelApplication[], isRailAccount = false) => travellers
  .filter(traveller => traveller.NeedTravelForm === 2 && !personsOf(chosen).some(person => isHim(person, traveller, isRailAccount)))

/** Whether one of the travellers would be on two applications. */
export function overlaps(application: TravelApplication, chosen: TravelApplication[], travellers: ApplyPassenger[]) {
  const isOn = (applications: TravelApplication[], id?: string) => personsOf(applications).some(({ CustomerId }) => CustomerId === id)
  return travellers.some(({ CustomerId }) => isOn([application], CustomerId) && isOn(chosen, CustomerId))
}
