import newest from './hotelNewest.mjs'

/** The first generation's hotel form. */
export default {
  ...newest,
  open: [random => newest.open[0](random).replace('product3.0/', ''), /取消规则/, /^预订( |$)/],
  page: 'pages/hotel/writeOrder/writeOrder',
  submit: /^(支付|提交|担保)$/,
}
