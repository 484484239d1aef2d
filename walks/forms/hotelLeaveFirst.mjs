import { same } from '../compare.mjs'
import newest from './hotelLeave.mjs'

/** The first generation's application to leave a hotel earlier, with a reason for each room. */
export default {
  ...newest,
  open: ['/pages/hotel/rebate/rebate?OrderSerialNo=H20260005'],
  page: 'pages/hotel/rebate/rebate',
  patience: 10,
  taps: [[4, /离店日期/]],
  look: (_, page) => ({ reasons: [...page.querySelectorAll('textarea')].map(({ value }) => value) }),
  compare({ text, reasons }, { hotelOrderRefundApplyInfos: rooms }) {
    const days = [...text.matchAll(/ 离店时间： (\S+).*?提前离店时间： (\S+)/g)].map(([, booked, day]) => /^\d/.test(day) ? day : booked)
    return [
      same('days', days, rooms.map(({ CheckOutDate }) => CheckOutDate)),
      same('reasons', reasons, rooms.map(({ Reason }) => Reason).filter(Boolean)),
    ].flat()
  },
}
