import { asListed } from '../compare.mjs'

/** A traveller whom the member keeps is deleted. */
export default {
  member: ['traveller', 'voyager', 'consultant', 'pointsSaver'],
  open: ['/pages/common2.0/passenger/index?productType=0', /^(外部人员|个人随行)/],
  page: 'pages/common2.0/passenger/index',
  submit: /^删除/,
  inRows: true,
  sends: 'Passenger/DeletePassenger',
  orders: 2,
  taps: [[3, /^(外部人员|个人随行)/]],
  compare: ({ row }, sent, context) => sent.PassengerIds.flatMap(id => asListed(row, context, 'Id', id, 'Name')),
}
