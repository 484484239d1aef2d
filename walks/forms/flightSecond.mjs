import newest from './flightNewest.mjs'

/** The second generation's flight form. */
export default {
  ...newest,
  open: ['/pages/product2.0/flight/list/list?lineType=0', /\d\d:\d\d .*￥/, /^(预订|订|设为|选)/],
  page: 'pages/product2.0/flight/writeOrder/writeOrder',
}
