import { inChannel } from '@/common/channels'
import { CreateTrainOrder, CreateTrainTransferOrder, orderRefusals } from '@/common/endpoints/train/booking'
import type { CreatedTrainOrder, SeatWish, TrainOrderTerms } from '@/common/endpoints/train/bookingTypes'
import { inform } from '@/common/feedback'
import { ask, type Envelope, messageOf } from '@/common/request'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { offerPhoneCheck } from '../rail/phoneCheck'
import type { TrainOrder } from './trainOrder'

interface Form {
  /** What is asked for on this leg. */
  wishOf(leg: number): SeatWish
  /** What only this form sends; it overrides the rest. */
  ownTerms(): Partial<TrainOrderTerms>
}

/** The order's request, and where its reply leads: the last steps of the kit's submission. */
export function orderSteps(kit: OrderFormKit, order: TrainOrder, form: Form) {
  function send() {
    const terms: TrainOrderTerms = {
      ...kit.orderFields({ withoutCostCenter: inChannel('trainsWithoutCostCenter', kit.refId) }),
      ...kit.financeFields(),
      IsTravelBussiness: kit.isTravelBussiness,
      ContactName: order.contactName,
      ContactPhone: order.contactPhone,
      Is12306Account: order.is12306Account,
      IsChangeRebuy: order.IsChangeRebuy,
      BookPassengerList: kit.travellers,
      ExternalBusinessOrderIds: kit.orderedApplications('presetTrainApplication'),
      ChooseSeats: form.wishOf(0).ChooseSeats,
      InsuranceIds: order.InsuranceInfoList.filter(({ isChecked }) => isChecked).map(({ InsuranceId }) => InsuranceId),
      TopspeedTicketId: order.TopspeedTicketId,
      ...form.ownTerms(),
    }
    const TrainTransferList = order.legs.map((leg, index) => ({ ...leg, ...form.wishOf(index) }))
    return order.trainIsTransfer
      ? ask(CreateTrainTransferOrder, { TrainTransferList, ...terms })
      : ask(CreateTrainOrder, { ...order.requestParam, ...TrainTransferList[0], ...terms })
  }

  function onCreated({ OrderSerialNo = '', CanPay }: Envelope & CreatedTrainOrder) {
    order.passengerList = []
    kit.openCreatedOrder({ serialNo: OrderSerialNo, CanPay, payQuery: { CreateOrder: true } })
  }

  async function onRefused(reply: Envelope) {
    const message = messageOf(reply)
    if (reply.Code === orderRefusals.unverifiedPhone) return offerPhoneCheck(message, order)
    await inform(message)
    if (reply.Code !== orderRefusals.correctable) kit.backDetail()
  }

  return { commitment: () => ({ 手机号: order.contactPhone }), send, onCreated, onRefused }
}
