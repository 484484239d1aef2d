import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { isHim, uncovered } from '@/mixins/applications/coverage'
import { type TravelApplyBill, withTripFields } from '@/mixins/applications/trips'

/** `NeedTravelForm` */
export const need = { none: 0, optional: 1, required: 2 }

/** A traveller who books on an application of his own, with the one that he has been given. */
export interface BusinessTripRow extends CheckedTraveller {
  BTF?: TravelApplyBill
}

export const peopleOf = (applications: TravelApplyBill[]) => applications.flatMap(({ TravelPassengers }) => TravelPassengers ?? [])

/** Whether the application names this employee. */
export const isOn = ({ TravelPassengers }: TravelApplyBill, isRailAccount?: boolean) => (traveller: NamedTraveller) =>
  !!traveller.CustomerId && !!TravelPassengers?.some(person => isHim(person, traveller, isRailAccount))

/** Whether every employee who must have an application is on one, as the picker has judged it. */
export const coverAll = (applications: TravelApplyBill[], travellers: CheckedTraveller[], isRailAccount?: boolean) =>
  !uncovered(travellers.filter(({ CustomerId }) => CustomerId), applications, isRailAccount).length

/**
 * For the forms that want everybody on an application, also those who are no employees: these by name, in any letter case. Two of one
 * name are not covered by it.
 */
export function namesAll(applications: TravelApplyBill[], travellers: NamedTraveller[], isRailAccount?: boolean) {
  const named = new Set(applications
    .flatMap(({ TravelPassenger = '', TogetherPassengers = '' }) => `${TravelPassenger},${TogetherPassengers}`.split(/[,，、]/))
    .flatMap(name => name.toLowerCase() || []))
  return travellers.every(traveller => applications.some(one => isOn(one, isRailAccount)(traveller))
    || named.delete((traveller.Name ?? '').toLowerCase()))
}

const dayOf = (time = '') => time.trim().split(/\s+/)[0]

/** An application's trips in short. */
export const travelsOf = (application: TravelApplyBill) => withTripFields(application).TravelList
  .map(({ Name, Values = [], originalPlace, arrivePlace, originalDate, arriveDate }, index) => Values.length > 0 && {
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
