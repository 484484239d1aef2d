import { navigateBack } from '@/kit/page'
import { agrees } from '@/common/feedback'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Leg } from './legs'
import { wayNames, ways } from './priceRules'

/** From the form back to the list of flights out: past the cabins and the list of the way back, and the cabins of the way out. */
const stepsToOutbound = 4
const backToChoice = (changed: Leg[]) => navigateBack(changed.at(-1)?.lineType === ways.out ? stepsToOutbound : 1)

/**
 * Asks whether the booking goes on in the cabins that the airline has given instead: true when it does.
 * The form is set up behind the question.
 */
export async function confirmChangedCabins(kit: Pick<OrderFormKit, 'isOpen'>, legs: Leg[], onDeclined = backToChoice) {
  const changed = legs.filter(({ flight, seat }) => flight?.ChangedSeatCode && flight.ChangedSeatCode !== seat.SeatCode)
  if (!changed.length) return false
  const changes = changed.map(({ lineType, seat, flight }) =>
    `${wayNames[lineType] ?? ''}由${seat.SeatCode ?? '原'}舱变为${flight?.ChangedSeatCode}舱`)
  const question = legs.length > 1 ? ',是否继续预订？' : ''
  const confirm = await agrees(`您预订的机票${changes.join(',')}${question}`, '继续预订')

  if (!kit.isOpen()) return false
  if (!confirm) {
    onDeclined(changed)
    return false
  }
  for (const { seat, flight } of changed) {
    seat.SeatCode = flight!.ChangedSeatCode!
    flight!.SeatMsg = flight!.ChangedSeatName || flight!.SeatMsg
  }
  return true
}
