import { same } from '../compare.mjs'
import { labelOf, textOf } from '../page.mjs'
import { finishRides } from './carLine.mjs'
import newest from './carNewest.mjs'

/** The ride that the page asked for last. */
let followed
/** What he has agreed to lose by cancelling which ride. */
let agreements

/** The newest car page from one ride to the next: he waits, cancels, pays, and books again. */
export default {
  ...newest,
  prepare(subject, world) {
    followed = undefined
    agreements = []
    finishRides(subject, world)
  },
  but: /滴滴打车|^上海$|清空|客服|司机/,
  // No driver accepts a ride to the first.
  search: ['滴水湖', '陆家嘴', '虹桥', '火车站'],
  taps: [...newest.taps, [3, /取消|再次预订|立即支付|^滴滴出行/], [9, /^是$/]],
  orders: 3,

  onTap(control) {
    const question = control.closest('.kit-modal')
    const isMeant = question ? /^(确定取消|取消订单|重新下单)$/ : /^取消用车$/
    if (isMeant.test(labelOf(control))) agreements.push({ no: followed, text: textOf(question).replaceAll(' ', '') })
  },

  onCall(call, ...more) {
    followed = (call.path.endsWith('QueryOrderExt') ? call.params : call.result.data)?.OrderSerialNo ?? followed
    newest.onCall(call, ...more)
  },

  judge({ path, params: { OrderSerialNo, OrderSerialNoFromDoVa: replaced, AddressInfo: way }, result }, world, subject) {
    const { ordersOf } = subject('orders/orders')
    if (replaced) {
      const { from, to } = ordersOf(world).find(({ no }) => no === replaced).details
      return [same('ride for DiDi', followed, replaced), same('way for DiDi', [from, to], [way.StartAddress, way.EndAddress])].flat()
    }
    if (!path.endsWith('CancelOrder') || !result.data?.Status) return []
    const { lines: [fee] } = ordersOf(world).find(({ no }) => no === OrderSerialNo)
    const agreed = agreements.filter(({ no }) => no === OrderSerialNo).map(({ text }) => text)
    const isMeant = fee ? agreed.some(text => text.includes(`${fee.price}元`)) : agreed.length > 0
    return isMeant ? [] : same('cancellation', agreed, [OrderSerialNo, fee?.price])
  },

  /** The page knows how the last ride stands. */
  atEnd(hand, world, subject) {
    const order = subject('orders/orders').ordersOf(world).find(({ no }) => no === followed)
    const { kind, element } = hand.layer()
    if (hand.route() !== this.page || kind !== 'page' || !order || hand.find(/^因私$|目的地|^开始打车$/)) return []
    const text = textOf(element)
    const { givenBackAt } = order.details.call ?? {}
    const isSoughtAnew = givenBackAt && !world.clock.now().isBefore(givenBackAt)
    const waiting = isSoughtAnew ? '正在改派中' : '正在通知司机接单'
    const title = order.state === 'holding' ? waiting : subject('orders/products').statusOf(order).title
    return text.includes(title) ? [] : same(`ride ${order.no}`, text, title)
  },
}
