import { same } from '../compare.mjs'

/** A claim on the insurance of a hotel's order. */
export default {
  member: ['traveller'],
  open: ['/pages/order2.0/insurance/detail?orderNo=H20260011', /理赔/],
  page: 'pages/order2.0/insurance/application',
  submit: /^提 交$/,
  sends: 'CreateClaimInsurance',
  taps: [[5, /点击上传/]],
  compare: ({ pictures }, sent) => [same('order', 'H20260011', sent.OrderSerialNo), same('pictures', pictures, sent.Stuffs)],
}
