import first from './trainFirst.mjs'
import { dayIn } from '../clock.mjs'

/** The first generation's form for a train that is sold out. */
export default {
  ...first,
  open: [() => `/pages/train/detail/detail?trainid=K2&departId=SHA&arriveId=BJS&departTime=${dayIn(3)}`, /^抢票/],
  page: 'pages/train/grabbWriteOrder/grabbWriteOrder',
}
