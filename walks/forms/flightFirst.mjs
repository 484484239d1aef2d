import newest from './flightNewest.mjs'

/** The first generation's flight form, one way. */
export default {
  ...newest,
  open: ['/pages/flight/list/list?lineType=0', /\d\d:\d\d .*￥/, /^预订/],
  page: 'pages/flight/writeOrderDc/writeOrder',
  submit: /^支付$/,
}
