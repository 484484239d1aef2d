import { changeSettings } from '@/common/settings'
import { type entriesMixin, unjudged } from '@/mixins/orderForm/entries'
import type { SeatMap } from './seatMap'
import type { TrainOrder } from './trainOrder'

/** What every train form brings back from a reload, or takes over. `checkAgain` has the travellers judged and the order priced. */
export function keepTrainEntries(kit: ReturnType<typeof entriesMixin>, order: TrainOrder, seats: SeatMap, checkAgain: () => unknown) {
  const ticked = () => order.InsuranceInfoList.filter(({ isChecked }) => isChecked)
  const entered = () => ({
    account: order.account12306,
    travellers: unjudged(order.passengerList),
    tapped: seats.tapped,
    insurances: ticked().map(({ InsuranceId, InsuranceName }) => ({ InsuranceId, InsuranceName })),
    fastTicket: order.TopspeedTicketId ? order.topspeedTicketInfo?.ProductName : undefined,
  })
  type Extras = Pick<ReturnType<typeof entered>, 'insurances' | 'fastTicket'>
  const isIn = (insurances: Extras['insurances'], id: number) => insurances.some(({ InsuranceId }) => InsuranceId === id)

  function restoreExtras({ insurances, fastTicket }: Extras) {
    for (const one of order.InsuranceInfoList) if (!one.disabled) one.isChecked = isIn(insurances, one.InsuranceId)
    if (order.topspeedTicketInfo) order.topspeedTicketInfo.IsSelected = !!fastTicket
  }

  const lostExtras = ({ insurances, fastTicket }: Extras) => [
    ...insurances.filter(({ InsuranceId }) => !isIn(ticked(), InsuranceId)).map(({ InsuranceName }) => InsuranceName),
    !order.TopspeedTicketId && fastTicket,
  ]

  kit.keepFields(order, ['contactName', 'contactPhone'])
  kit.keep('train', entered, ({ account, travellers, tapped, ...extras }, isTakenOver) => {
    // A grab has no rows for extras.
    if (!isTakenOver || !order.grabTicketVO.IsGrabOrder) restoreExtras(extras)
    // Another rail account knows other passengers. For another train the railway is asked about them, and its seats are others.
    if (isTakenOver || !order.is12306Account || account === order.account12306) {
      order.passengerList = isTakenOver ? travellers.slice(0, order.maxCount || undefined) : travellers
      changeSettings({ selectedPassengerList: order.passengerList })
      if (!isTakenOver) Object.assign(seats.tapped, tapped)
    }
    checkAgain()
    const lost = [
      order.passengerList.length < travellers.length && '部分乘车人',
      tapped.some(ids => ids.length) && '所选座位',
      ...lostExtras(extras),
    ]
    return (isTakenOver && lost.filter(Boolean).join('、')) || undefined
  })
}
