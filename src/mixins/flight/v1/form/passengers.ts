import { navigateTo } from '@/kit/page'
import type { OrderFlight } from '@/common/endpoints/flight/orderFormTypes'
import { changeSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { isSameTraveller } from '@/mixins/orderForm/v1/rules'
import type { flightStandardMixin, TicketPassenger } from '@/mixins/orderForm/v1/tickets'
import { passes } from '@/mixins/orderForm/passes'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'

export type Standard = ReturnType<typeof flightStandardMixin>

/** Who flies, and under which applications. `flights` are those that the picker is told of: one, or there and back. */
export function passengersMixin(
  kit: BookingValidation,
  form: { planeSelPassengerList: TicketPassenger[] },
  standard: Standard,
  flights: () => (OrderFlight | undefined)[],
) {
  const areCorrected = followEditor(() => form.planeSelPassengerList, kit)

  function selectPassenger() {
    const [out = { FlightNo: '' }] = flights()
    const airports = pick(out, ['DepartAirportCode', 'ArriveAirportCode'])
    const most = Math.min(...flights().map(flight => flight?.MaxBookCount ?? 0))
    const isRoundTrip = flights().length > 1
    changeSettings({
      ...isRoundTrip ? { wfplaneMaxCount: most, wfplaneSzm: airports } : { planeMaxCount: most, planeSzm: airports },
      selectedPassengerList: form.planeSelPassengerList,
      ExternalIds: kit.applicationIds,
    })
    navigateTo(passengerPage, isRoundTrip ? { productType: 'wf', lineType: 2 } : { productType: kit.productType, lineType: 1 })
  }

  /** Whether they are others. The same ones keep what the check has said of them. */
  function takePassengers(chosen: TicketPassenger[]) {
    const held = form.planeSelPassengerList
    const areSame = held.length === chosen.length && chosen.every((passenger, place) => isSameTraveller(passenger)(held[place]!))
    form.planeSelPassengerList = chosen.map((passenger, place) => ({ ...areSame && held[place], ...passenger }))
    if (kit.isTravelBussiness && !kit.isPlatformDistribution && !kit.ProcessInstanceId) kit.simplifyApplications(chosen)
    return areCorrected() || !areSame
  }

  /** Employees without a traveller's record share the `Id` 0. */
  function delPassenger({ Id, CustomerId }: TicketPassenger) {
    const id = Id || CustomerId || 0
    void standard.deletePassenger(id)
    changeSettings({ selectedPassengerList: form.planeSelPassengerList })
    if (!kit.isPlatformDistribution) kit.simplifyApplications(form.planeSelPassengerList)
    return standard.delTravelCostById(id)
  }

  function selectBusinessTrip() {
    const [first] = form.planeSelPassengerList
    if (passes(first && first.Name !== '', '请添加乘机人')) kit.openApplications(form.planeSelPassengerList)
  }

  return { selectPassenger, takePassengers, delPassenger, selectBusinessTrip }
}
