import own, { finishRides } from './carLine.mjs'

export function offerDidi(subject, world, { enterprise: { configs } }) {
  finishRides(subject, world)
  if (configs[19] !== '3,2') configs[19] = '2,3'
}

/** The line index's form for a car of DiDi's. */
export default {
  ...own,
  prepare: offerDidi,
  member: ['traveller', 'applicant', 'marketer', 'commuter'],
  open: [own.open[0], /^滴滴企业版/],
  sends: 'order/SubmitOrder',
  but: /^极速打车|酒店|机票|火车票|师生认证/,
}
