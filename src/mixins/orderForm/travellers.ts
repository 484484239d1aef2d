import { reactive } from 'vue'
import { inChannel } from '@/common/channels'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import { VerifyReservationPermissions } from '@/common/endpoints/travellers/passengers'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import type { Applications } from './applications'
import type { Booking } from './booking'
import type { Checks } from './checks'
import type { OrderFormHost } from './host'

/** Whether both lists hold the same values under the key, in any order. */
export function checkSameData<Key extends string>(
  first: Partial<Record<Key, unknown>>[] = [],
  second: Partial<Record<Key, unknown>>[] = [],
  key: Key,
) {
  const values = (list: typeof first) => JSON.stringify(list.map(entry => String(entry[key])).sort())
  return values(first) === values(second)
}

/** Whether an employee is among them. */
export const IsHasInter = (travellers: NamedTraveller[]) => travellers.some(({ CustomerId }) => CustomerId)

const permissions = 'permissions'

/** What follows when the travellers change, and whether the member may book for them. */
export function travellersMixin(host: OrderFormHost, booking: Booking, checks: Checks, applications: Applications) {
  function relationOf({ CustomerId }: NamedTraveller) {
    const row = applications.rowOf(CustomerId)
    return { CustomerId, ...row && { ExternalId: row.BTF?.ProcessInstanceId ?? '' } }
  }

  function checkPassengerPermissions(travellers = booking.simplePassengerList): Promise<void> | void {
    if (!travellers.length) return checks.dropCheck(permissions)
    return checks.verify(permissions, {
      endpoint: VerifyReservationPermissions,
      params: {
        ...applications.tripParams(),
        IsInternational: booking.isInternational,
        SelectPassengers: travellers,
        // That under which the search was begun may still be looked up.
        ExternalIds: applications.isLoadedExternalOrder ? applications.applicationIds : [applications.processInstanceId].filter(Boolean),
        ...booking.generation.bindsApplications && { ExternalOrderRelationList: travellers.map(relationOf) },
      },
      onSuccess: ({ Data }) =>
        booking.judge(permissions, Data?.SelectPassengerStuffList ?? [], ({ Usable, Message }) => ({ Usable, Message })),
      retry: () => checkPassengerPermissions(travellers),
    })
  }

  /** Without the flag the travellers keep the permission that has come with them, as far as one has. */
  function passengerChangeValidate(checksPermissions = true) {
    host.validataStandard()
    if (host.is12306Account?.()) host.Check12306Passenger?.()
    if (checksPermissions || booking.isTravelBussiness && booking.travellers.some(booking.isUnasked)) void checkPassengerPermissions()
  }

  /** Takes the traveller with this `Id` or `CustomerId` out of the list. */
  function deletePassenger(travellers: NamedTraveller[], id: number | string) {
    const index = travellers.findIndex(({ Id, CustomerId }) => [Id, CustomerId].some(own => own != null && String(own) === String(id)))
    if (index >= 0) travellers.splice(index, 1)
    if (inChannel('standardOfExtras', booking.refId) && host.productType !== productTypeConfig.hotel) host.validataStandard()
  }

  /** Names the first traveller of a business trip whom the checks have not let through. */
  function checkBookable() {
    const barred = booking.isTravelBussiness ? booking.travellers.find(({ Usable, IsCanBook }) => !Usable || !IsCanBook) : undefined
    if (barred) Toast(`${barred.CustomerName || barred.Name || ''}${barred.Message}`)
    return !barred
  }

  return reactive({ checkPassengerPermissions, passengerChangeValidate, deletePassenger, checkBookable })
}
