import { emitEvent } from '@/kit/events'
import { inform } from '@/common/feedback'
import { type Envelope, messageOf } from '@/common/request'
import type { FormBase } from '@/mixins/orderForm/v1/formBase'
import type { ChosenFlight } from '../../handOver'

export type Seats = Pick<ChosenFlight, 'Resonid'>[]

/** Each cabin over the standard has put a page for its reason on the way. */
const reasonPages = (seats: Seats) => seats.filter(({ Resonid }) => Number(Resonid) > 0).length

/** Pages back to the list of the last leg's flights. */
export const depthOfList = (seats: Seats) => 2 + reasonPages(seats.slice(-1))

/** Pages back when the user declines another cabin: to the cabins, or to the list where the choice has to begin anew. */
export function depthAfterChange(seats: Seats, isOutboundChanged: boolean) {
  if (seats.length === 1) return reasonPages(seats) ? 3 : 1
  return isOutboundChanged ? 4 + reasonPages(seats) : 1 + reasonPages(seats.slice(-1))
}

export function goToFlightList(form: FormBase, depth: number) {
  if (!form.isOpen()) return
  emitEvent('cabinGone')
  form.leave(depth - 1)
}

export function leaveGoneCabin(form: FormBase, seats: Seats, reply: Envelope) {
  void inform(messageOf(reply), '重新选择').then(() => goToFlightList(form, depthOfList(seats)))
}
