import newest from './flightRoundTrip.mjs'

/** The first generation's round trip, which only those who come through the promotion page see. */
export default {
  ...newest,
  open: ['/pages/flight/list/list?lineType=1&RefId=160', /\d\d:\d\d .*￥/, /^(预订|设为|选)/, /\d\d:\d\d .*￥/, /^(预订|设为|选)/],
  page: 'pages/flight/writeOrderWf/writeOrder',
  submit: /^支付$/,
}
