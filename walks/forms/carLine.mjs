import { ride } from '../compare.mjs'

/** Nobody may order one car with another not paid. */
export function finishRides(subject, world) {
  for (const order of subject('orders/orders').ordersOf(world)) if (order.product === 'car') order.state = 'done'
}

/** The line index's form for a car of our own services. */
export default {
  prepare: finishRides,
  member: ['classic', 'traveller', 'applicant', 'marketer', 'commuter', 'voyager'],
  open: ['/pages/product2.0/lineIndex?productType=7', /^极速打车/],
  page: 'pages/product2.0/lineIndex',
  submit: /^开始用车$/,
  sends: 'ValidateBookableFast',
  but: /^滴滴|酒店|机票|火车票|师生认证/,
  taps: [[4, /差旅用车|加班|临时|工作地/], [3, /出差申请|部门|成本中心|项目中心/]],
  compare: ride,
}
