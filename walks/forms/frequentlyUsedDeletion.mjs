import { asListed } from '../compare.mjs'

/** Something that is booked often is taken off the member's list. */
export default {
  member: ['traveller', 'sales'],
  open: [random => `/pages/index3.0/offenUsed/index?productType=${random.of([1, 5, 6, 7])}`, /^常用管理$/],
  page: 'pages/index3.0/offenUsed/index',
  submit: /^删除$/,
  inRows: true,
  sends: 'frequently/used/business/delete',
  orders: 2,
  taps: [[3, /常用管理|^去|酒店|机票|高铁|用车/]],
  compare: ({ row }, sent, context) => asListed(row, context, 'id', sent.mainId, 'productName'),
}
