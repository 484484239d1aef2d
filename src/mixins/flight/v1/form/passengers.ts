import { draft } from '@/kit/draft'
import type { OrderFlight } from '@/common/endpoints/flight/orderFormTypes'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { taken } from '@/mixins/orderForm/v1/rules'
import type { flightStandardMixin, TicketPassenger } from '@/mixins/orderForm/v1/tickets'
import { passes } from '@/mixins/orderForm/passes'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, chosenTravellers } from '@/mixins/travellers/handOver'

export type Standard = ReturnType<typeof flightStandardMixin>

/** Who flies, and under which applications. `flights` are those that the picker is told of: one, or there and back. */
export function passengersMixin(
  kit: BookingValidation,
  form: { planeSelPassengerList: TicketPassenger[], submitInfoData?: object },
  standard: Standard,
  flights: () => (OrderFlight | undefined)[],
) {
  form.planeSelPassengerList = draft('passengers', () => form.planeSelPassengerList)() ?? []
  const areCorrected = followEditor(() => form.planeSelPassengerList, kit)
  /** It names the insurances, and has the last word on applications, so it waits for the booking information. */
  const checkStandard = () => form.submitInfoData && standard.checkFlightTravelStandard()

  function selectPassenger() {
    const maxCount = Math.min(...flights().map(flight => flight?.MaxBookCount ?? 0))
    const isRoundTrip = flights().length > 1
    chooseTravellers(
      { chosen: form.planeSelPassengerList, maxCount, ...kit.coverage() },
      isRoundTrip ? { productType: 'wf', lineType: 2 } : { productType: kit.productType, lineType: 1 },
    )
  }

  chosenTravellers.onGiven(({ people: chosen }) => {
    const { people, areOthers } = taken<TicketPassenger>(chosen, form.planeSelPassengerList)
    form.planeSelPassengerList = people
    if (areCorrected() || areOthers) return checkStandard()
  })

  function selectBusinessTrip() {
    const [first] = form.planeSelPassengerList
    if (passes(first && first.Name !== '', '请添加乘机人')) kit.openApplications(form.planeSelPassengerList)
  }

  return { selectPassenger, areCorrected, checkStandard, delPassenger: standard.deletePassenger, selectBusinessTrip }
}
