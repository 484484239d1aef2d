import { same } from '../compare.mjs'

const noDay = '1900-01-01'

/** Guests leave a hotel earlier than booked. */
export default {
  member: ['traveller'],
  open: ['/pages/order3.0/hotel/detail?orderNo=H20260005', /^提前离店$/],
  page: 'pages/order3.0/hotel/earlyDeparture',
  submit: /^提交申请$/,
  sends: 'HotelOrderRefundApply',
  compare(shown, sent) {
    const days = [...shown.text.matchAll(/离店日期 (?:(\d{4}-\d\d-\d\d)|请选择)/g)].map(([, day = noDay]) => day)
    return [same('days', days, sent.hotelOrderRefundApplyInfos.map(({ CheckOutDate }) => CheckOutDate))]
  },
}
