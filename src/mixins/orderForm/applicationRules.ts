import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { isHim } from '@/mixins/applications/coverage'
import { type TravelApplyBill, withTripFields } from '@/mixins/applications/trips'

/** `NeedTravelForm` */
export const need = { none: 0, optional: 1, required: 2 }

/** A traveller who books on an application of his own, with the one that he has been given. */
export interface BusinessTripRow extends CheckedTraveller {
  BTF?: TravelApplyBill
}

export const peopleOf = (applications: TravelApplyBill[]) => applications.flatMap(({ TravelPassengers }) => TravelPassengers ?? [])

/** Whether the application names this employee. */
export const isOn = ({ TravelPassengers }: TravelApplyBill, isRailAccount = false) => (traveller: NamedTraveller) =>
  !!traveller.Name && !!traveller.CustomerId && !!TravelPassengers?.some(person => isHim(person, traveller, isRailAccount))

/** Whether every employee who must have an application is on one. A rail account knows some people only by name. */
export function coverAll(applications: TravelApplyBill[], travellers: CheckedTraveller[], matchesNames = false) {
  const people = peopleOf(applications)
  const isCovered = ({ CustomerId, Name = '' }: CheckedTraveller) => people.some(person => person.CustomerId
    ? person.CustomerId === CustomerId
    : matchesNames && !!person.Name && !!Name && (Name.includes(person.Name) || person.Name.includes(Name)))
  return travellers.filter(({ CustomerId, NeedTravelForm }) => CustomerId && NeedTravelForm === need.required).every(isCovered)
}

const dayOf = (time = '') => time.trim().split(/\s+/)[0]

/** An application's trips in short. */
export const travelsOf = (application: TravelApplyBill) => withTripFields(application).TravelList
  .map(({ Name, Values, originalPlace, arrivePlace, originalDate, arriveDate }, index) => Values?.length > 0 && {
    id: `${application.ProcessInstanceId}_${index}_${Values.length - 1}`,
    name: Name,
    from: originalPlace ?? '',
    to: arrivePlace ?? '',
    leavedate: dayOf(originalDate),
    backdate: dayOf(arriveDate),
  })
  .filter(travel => !!travel)

export const travellersText = ({ TravelPassenger, TogetherPassengers }: TravelApplyBill) =>
  [TravelPassenger, TogetherPassengers?.replaceAll(',', '、')].filter(Boolean).join('、')
