import newest from './flightRoundTrip.mjs'

/** The second generation's round trip. */
export default {
  ...newest,
  open: ['/pages/product2.0/flight/list/list?lineType=1', /\d\d:\d\d .*￥/, /^(预订|订|设为|选)/, /\d\d:\d\d .*￥/, /^(预订|订|设为|选)/],
  page: 'pages/product2.0/flight/writeOrder/writeOrder',
}
