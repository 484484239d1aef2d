/*
 * Plays a partner that sends its user over to pay an order, and checks the token he arrives with.
 * The partner's page posts to its own address, which redirects to the pay page with token and
 * order number; the endpoint then answers with the booker's session data and the order.
 */
import { createHash } from 'node:crypto'
import { ValidateOutPayToken } from '../../../src/common/endpoints/payment/outPay'
import { answerEverybody, okFields, refuse } from '../../machinery/answer'
import { partnerPage } from '../../machinery/partnerPage'
import { route } from '../../machinery/routes'
import { orderWithNo } from '../orders/orders'
import { productOf, statusOf } from '../orders/products'
import type { Order } from '../orders/record'

/**
 * The token is not stored but derived again at validation, so it matches only while the booker's
 * `Token` stays the same.
 */
const tokenOf = ({ no, booker }: Order) => createHash('md5').update(`${no} ${booker.Token}`).digest('hex')

/** An outside party that sends its user to pay an order. */
route('GET', '/partners/outpay/:no', ({ req, html }, world) => {
  const order = orderWithNo(world, req.param('no'))
  if (!order) return
  // An order in any other state still gets the page, with its status but without a button.
  const buttons: Record<string, string> = order.state === 'toPay' ? { pay: '去支付' } : {}
  return html(partnerPage('合作方订单', [`订单号：${order.no}`, statusOf(order).title], buttons))
})

route('POST', '/partners/outpay/:no', ({ req, redirect }, world) => {
  const order = orderWithNo(world, req.param('no'))
  // Status 303 makes the browser follow the POST with a GET.
  return order && redirect(`/hybrid/html/onlinepay.html?token=${tokenOf(order)}&orderNo=${order.no}`, 303)
})

answerEverybody(ValidateOutPayToken, ({ PayValidateToken, OrderSerialNo }, { world }) => {
  const order = orderWithNo(world, OrderSerialNo)
  if (!order || tokenOf(order) !== PayValidateToken) return refuse('支付链接已失效')
  const { MemberId, Token } = order.booker
  const OrderDetailUrl = `https://partner.example/partners/outpay/${order.no}`
  return okFields({ MemberId, Token, OrderSerialNo, Product: productOf(order).type, OrderDetailUrl })
})
