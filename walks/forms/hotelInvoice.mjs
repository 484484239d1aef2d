import { same, stands } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

/** The invoice of a stay that is booked already. */
export default {
  // He has titles.
  member: ['accountant'],
  prepare(subject, world, booker) {
    const stay = subject('hotelOrders/fixed').fixedStay(world, 321001, 3, 2, { price: 688 })
    subject('orders/orders').createOrder(world, { booker, state: 'confirmed', ...stay })
  },
  open: ['/pages/order3.0/hotel/detail?orderNo=H20269001', /^开具发票$/],
  page: 'pages/hotel/invoice/index',
  submit: /^保存$/,
  patience: 10,
  sends: 'api/Invoice/Apply',
  but: /^(新增|编辑|删除)/,
  taps: [[3, /发票抬头/]],
  more: [[8, (hand, random) => {
    const [phone] = inputsIn(hand.page())
    return phone && hand.type(phone, `1390000${1000 + random.below(9000)}`)
  }]],
  compare: (shown, sent) => [
    same('order', 'H20269001', sent.OrderSerialNos),
    stands('title', shown, sent.InvoiceTitle),
    same('phone', shown.fields.手机号, sent.Mobile),
  ].flat(),
}
