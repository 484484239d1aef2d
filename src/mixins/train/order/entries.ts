import { type entriesMixin, lostOf, turn } from '@/mixins/orderForm/entries'
import type { SeatMap } from './seatMap'
import type { TrainOrder } from './trainOrder'

/** What every train form brings back from a reload, or takes over. `checkAgain` has the travellers judged and the order priced. */
export function keepTrainEntries(kit: ReturnType<typeof entriesMixin>, order: TrainOrder, seats: SeatMap, checkAgain: () => unknown) {
  const fastTicket = () => order.TopspeedTicketId ? order.topspeedTicketInfo?.ProductName ?? '' : ''
  /** A grab has no rows for extras. */
  const hasExtras = (isTakenOver: boolean) => !isTakenOver || !order.grabTicketVO.IsGrabOrder

  kit.keepFields(order, ['contactName'])
  kit.keepFields(order, ['contactPhone'])
  kit.keep('insurances', () => order.ownInsurances, (chosen, isTakenOver) => {
    const offered = hasExtras(isTakenOver) ? order.InsuranceInfoList : []
    order.ownInsurances = { ...chosen }
    for (const one of offered) if (!one.disabled && one.InsuranceId in chosen) one.isChecked = !!chosen[one.InsuranceId]
    return lostOf(chosen, offered)
  }, turn.loaded, true)
  kit.keep('fastTicket', fastTicket, (name, isTakenOver) => {
    if (order.topspeedTicketInfo && hasExtras(isTakenOver)) order.topspeedTicketInfo.IsSelected = !!name
    return name && !fastTicket() ? name : undefined
  })

  /**
   * Another rail account knows other passengers; one without a name had not been told yet. For another train the railway is asked about
   * them, and its seats are others.
   */
  function areKnown(account: string, isTakenOver: boolean) {
    // The end of his session has forgotten which one it was.
    order.account12306 ||= account
    return isTakenOver || !order.is12306Account || !account || account === order.account12306
  }
  const entered = () => ({ account: order.account12306, travellers: order.passengerList })
  kit.keep('travellers', entered, ({ account, travellers }, isTakenOver) => {
    if (areKnown(account, isTakenOver)) order.passengerList = isTakenOver ? travellers.slice(0, order.maxCount || undefined) : travellers
    checkAgain()
    return order.passengerList.length < travellers.length ? '部分乘车人' : undefined
  })
  kit.keep('seats', () => ({ account: order.account12306, tapped: seats.tapped }), ({ account, tapped }, isTakenOver) => {
    if (!isTakenOver && areKnown(account, isTakenOver)) Object.assign(seats.tapped, tapped)
    return tapped.flat().length > seats.tapped.flat().length ? '所选座位' : undefined
  })
}
