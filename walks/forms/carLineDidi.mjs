import own from './carLine.mjs'

/** The line index's form for a car of DiDi's. */
export default {
  ...own,
  member: ['traveller', 'applicant', 'marketer', 'commuter'],
  open: [own.open[0], /^滴滴企业版/],
  sends: 'order/SubmitOrder',
  but: /^极速打车|酒店|机票|火车票|师生认证/,
}
