import { same } from '../compare.mjs'
import { labelOf } from '../page.mjs'
import { service } from '../phone.mjs'

const actions = { 确认订单: 2, 拒绝订单: 4, 同意取消: 5, 拒绝取消: 51, 确认入住: 3, 标记未入住: 6 }
let phone
/** A hotel's desk confirms an order, refuses it, or tells who has come. */
export default {
  member: ['traveller', 'approver'],
  onStart: given => void (phone = given),
  open: [(random) => {
    const { ordersOf } = service.subject('orders/orders')
    const isOpen = ({ product, state }) => product === 'hotel' && ['paid', 'confirmed', 'cancelling'].includes(state)
    const order = random.of(ordersOf(phone.world).filter(isOpen))
    return `/pages/order/hotelOrderDetail/hotelConfirmation?orderNo=${order.no}&toUser=${order.details.hotel.id}`
  }],
  page: 'pages/order/hotelOrderDetail/hotelConfirmation',
  submit: new RegExp(`^(${Object.keys(actions).join('|')})`),
  orders: 3,
  patience: 8,
  sends: 'ActionhronizeOrderStatus',
  look(hand, page, random) {
    const all = hand.matching(this.submit)
    if (!all.length) return false
    const button = random.of(all)
    return { button, label: labelOf(button) }
  },
  compare: ({ label, form }, sent) => [
    same('step', Object.entries(actions).find(([name]) => label.startsWith(name))?.[1], sent.OrderProcessAction),
    same('order', form.query.orderNo, sent.OrderSerialNo), same('desk', form.query.toUser, sent.toUser),
  ].flat(),
}
