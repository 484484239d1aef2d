import { changeSettings } from '@/common/settings'
import { type entriesMixin, unjudged } from '@/mixins/orderForm/entries'
import type { SeatMap } from './seatMap'
import type { TrainOrder } from './trainOrder'

/** What every train form brings back from a reload. `checkAgain` has the travellers judged and the order priced. */
export function keepTrainEntries(kit: ReturnType<typeof entriesMixin>, order: TrainOrder, seats: SeatMap, checkAgain: () => unknown) {
  const entered = () => ({
    account: order.account12306,
    travellers: unjudged(order.passengerList),
    tapped: seats.tapped,
    insuranceIds: order.InsuranceInfoList.filter(({ isChecked }) => isChecked).map(({ InsuranceId }) => InsuranceId),
    isFast: !!order.TopspeedTicketId,
  })

  kit.keepFields(order, ['contactName', 'contactPhone'])
  kit.keep('train', entered, ({ account, travellers, tapped, insuranceIds, isFast }) => {
    for (const one of order.InsuranceInfoList) if (!one.disabled) one.isChecked = insuranceIds.includes(one.InsuranceId)
    if (order.topspeedTicketInfo) order.topspeedTicketInfo.IsSelected = isFast
    // Another rail account knows other passengers.
    if (account === order.account12306) {
      order.passengerList = travellers
      changeSettings({ selectedPassengerList: travellers })
      Object.assign(seats.tapped, tapped)
    }
    checkAgain()
  })
}
