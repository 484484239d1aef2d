import type { CoveredPerson } from '@/common/endpoints/applications/applications'
import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { type TravelApplyBill, withTripFields } from '@/mixins/applications/trips'

/** `NeedTravelForm` */
export const need = { none: 0, optional: 1, required: 2 }

/** A traveller who books on an application of his own, with the one that he has been given. */
export interface BusinessTripRow extends CheckedTraveller {
  BTF?: TravelApplyBill
}

/** A row for each traveller who needs an application. What he had been given stays his. */
export const businessTripRows = (travellers: CheckedTraveller[], earlier: BusinessTripRow[]): BusinessTripRow[] => travellers
  .filter(({ Name, NeedTravelForm }) => Name && (NeedTravelForm === need.optional || NeedTravelForm === need.required))
  .map(traveller => ({ ...earlier.find(({ CustomerId }) => CustomerId === traveller.CustomerId), ...traveller }))

export const peopleOf = (applications: TravelApplyBill[]) => applications.flatMap(({ TravelPassengers }) => TravelPassengers ?? [])

/** The applications that name one of the employees among the travellers. */
export function simplify(applications: TravelApplyBill[], travellers: NamedTraveller[]) {
  const employees = travellers.filter(({ Name, CustomerId }) => Name && CustomerId)
  const travels = (person: CoveredPerson) =>
    employees.some(({ Name, CustomerId }) => person.CustomerId
      ? person.CustomerId === CustomerId
      : person.Name?.toLowerCase() === Name?.toLowerCase())
  return applications.filter(({ TravelPassengers }) => TravelPassengers?.some(travels))
}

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
