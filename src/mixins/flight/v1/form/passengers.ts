import { navigateTo } from '@/kit/page'
import type { OrderFlight } from '@/common/endpoints/flight/orderFormTypes'
import { changeSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { taken } from '@/mixins/orderForm/v1/rules'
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
    })
    kit.tellPeople()
    navigateTo(passengerPage, isRoundTrip ? { productType: 'wf', lineType: 2 } : { productType: kit.productType, lineType: 1 })
  }

  /** Whether they have to be judged. */
  function takePassengers(chosen: TicketPassenger[]) {
    const { people, areOthers } = taken(chosen, form.planeSelPassengerList)
    form.planeSelPassengerList = people
    return areCorrected() || areOthers
  }

  function selectBusinessTrip() {
    const [first] = form.planeSelPassengerList
    if (passes(first && first.Name !== '', '请添加乘机人')) kit.openApplications(form.planeSelPassengerList)
  }

  return { selectPassenger, takePassengers, delPassenger: standard.deletePassenger, selectBusinessTrip }
}
