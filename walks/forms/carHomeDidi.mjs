import { ride } from '../compare.mjs'
import own from './carHome.mjs'
import { offerDidi } from './carLineDidi.mjs'

/** The second home's tab for a car of DiDi's. */
export default {
  ...own,
  prepare: offerDidi,
  member: ['traveller', 'applicant', 'marketer', 'commuter'],
  open: [...own.open, /^极速打车/, /^滴滴企业版/],
  but: new RegExp(own.but.source.replace('滴滴|', '')),
  submit: /^查询$/,
  sends: 'order/SubmitOrder',
  handedOver: undefined,
  compare: ride,
}
