import { amount, same } from '../compare.mjs'

/** Somebody else makes the order dearer, once, after it was read here. */
export function makeDearer(no, subject, world, random) {
  const order = subject('orders/orders').ordersOf(world).find(order => order.no === no)
  if (!order || order.dearerSince || random.is(0.7)) return
  order.dearerSince = world.clock.now()
  order.lines.push({ ...order.lines[0], price: 12, count: 1, nights: 1 })
}
/** What one has read a moment ago counts. */
export const isJustDearer = ({ dearerSince }, { clock }) => dearerSince && clock.now().diff(dearerSince, 'second') < 60

/** An approver decides on an order, which its traveller may change meanwhile. */
export const approvalOf = (product, letter) => ({
  member: ['approver', 'director'],
  open: ['/pages/order3.0/approvalList', new RegExp(`订单号：${letter}`)],
  page: `pages/order2.0/${product}/approval`,
  submit: /^审批通过$/,
  sends: 'ApprovalTravelBusinessOrder',
  but: /^审批不通过$/,
  onCall({ path, params, result }, subject, world, random) {
    if (/TMC\/Get\w+Order(Info|Detail)/.test(path) && result.fields) makeDearer(params.SerialNo, subject, world, random)
  },
  compare({ text }, sent, { world, subject }) {
    const order = subject('orders/orders').ordersOf(world).find(({ no }) => no === sent.OrderSerialNo)
    return [
      same('order', /订单编号 (\w+)/.exec(text)?.[1], sent.OrderSerialNo),
      same('decision', true, sent.IsAgree),
      isJustDearer(order, world)
        ? []
        : amount('total', /订单金额 ￥ ?([\d.]+)/.exec(text)?.[1], subject('orders/record').totalOf(order)),
    ].flat()
  },
})

export default approvalOf('hotel', 'H')
