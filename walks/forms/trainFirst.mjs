import { dayIn } from '../clock.mjs'
import newest from './trainNewest.mjs'

/** The first generation's train form, from a train's page. */
export default {
  ...newest,
  open: [
    random => `/pages/train/detail/detail?trainid=${random.of(['G2', 'G6'])}&departId=SHA&arriveId=BJS&departTime=${dayIn(3)}`,
    /^预订$/, /^买票$/,
  ],
  page: 'pages/train/writeOrder/writeOrder',
  submit: /^提交$/,
}
