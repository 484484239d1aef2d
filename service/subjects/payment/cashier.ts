/*
 * Answers the cashier: first what is to be paid and in which ways, then the payment in the way
 * chosen. Both handlers look the payable up anew from the request's key and refuse when there is
 * none or it has an objection. The enterprise's account and points are settled within the request,
 * whereas the other ways get the address of a payment page, whose `collect` takes the payment
 * later.
 */
import { DecryDidiData } from '../../../src/common/endpoints/car/didi'
import { GetOrderPayInfo, GetPayInfoByPayType, payTypes } from '../../../src/common/endpoints/payment/pay'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { ownOrder } from '../orders/orders'
import { payableWith } from './payables'
import { paymentPageFor } from './paymentPage'
import { takePayment, waysToPay } from './ways'

const unknown = '订单不存在'
const timeFormat = 'YYYY-MM-DD HH:mm:ss'

answer(GetOrderPayInfo, (key, payer) => {
  const payable = payableWith(key, payer)
  if (!payable || payable.objection) return refuse(payable?.objection ?? unknown)
  const { amount, companyShare = 0, deadline } = payable
  // `Price` is the member's part alone, and `TotalAmount` adds the enterprise's. Rounding to cents
  // removes the stray digits of adding fractions, as in 0.1 + 0.2.
  return okFields({
    PayInfo: {
      Hits: deadline ? '请在Time内完成支付，超时订单将自动取消' : '请尽快完成支付，以免影响再次预订',
      Time: deadline?.format(timeFormat),
      SystemTime: payer.world.clock.now().format(timeFormat),
      Price: ['￥', String(amount)],
      TotalAmount: Math.round((amount + companyShare) * 100) / 100,
      IsSelfPaidForExcessAmount: companyShare > 0,
      IsChangeOrder: !!payable.isChange,
      IsInternational: !!payable.isInternational,
      Title: payable.title,
      ReturnTitle: payable.returnTitle,
    },
    PayTypeList: waysToPay(payable, payer),
    TotalBonusPointsAmount: payable.earnedPoints,
  })
})

answer(GetPayInfoByPayType, (request, payer) => {
  const payable = payableWith(request, payer)
  if (!payable || payable.objection) return refuse(payable?.objection ?? unknown)
  // The ways are worked out again, so a type sent by the client counts only if it is on offer for
  // this payable and can be chosen.
  const way = waysToPay(payable, payer).find(({ Type, IsCanSelect }) => Type === request.Type && IsCanSelect)
  if (!way) return refuse('该支付方式暂不可用')

  // These two need no page, and an undefined refusal from `takePayment` means that the payment
  // went through.
  if ([payTypes.company, payTypes.points].includes(way.Type)) {
    const refusal = takePayment(payable, way, payer)
    return refusal ? refuse(refusal) : okFields({ SerialNo: payable.serialNo })
  }
  return okFields({
    PayPram: paymentPageFor(payer.world, {
      provider: way.Title,
      title: payable.title,
      amount: Math.round((payable.amount - (way.CouponsAmount ?? 0)) * 100) / 100,
      returnUrl: request.ReturnUrl,
      // The reduction in `way` stays as it was when the page was opened; only the payable is
      // looked up again, and `takePayment` checks its objection.
      collect() {
        // It may have run out, or been paid another way, while the page was open.
        const current = payableWith(request, payer)
        return current ? takePayment(current, way, payer) : unknown
      },
    }),
  })
})

/** DiDi's cipher is its own; here its pay data is the order's number in base64. */
answer(DecryDidiData, ({ client_id, data_encode }, { world, member }) => {
  const order = client_id && ownOrder(world, member, Buffer.from(data_encode, 'base64').toString(), 'car')
  return order ? ok({ OrderSerialNo: order.no }) : refuse('支付信息无效')
})
