import newest from './hotelNewest.mjs'

/** The second generation's hotel form. */
export default {
  ...newest,
  open: [random => newest.open[0](random).replace('3.0', '2.0'), /^(大床|双床|景观大床|家庭)房$/, /预订/],
  page: 'pages/product2.0/hotel/writeOrder/writeOrder',
}
