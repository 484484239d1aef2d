import { ride } from '../compare.mjs'
import own from './carHome.mjs'

/** The second home's tab for a car of DiDi's. */
export default {
  ...own,
  member: ['traveller', 'applicant', 'marketer', 'commuter'],
  open: [...own.open, /^极速打车/, /^滴滴企业版/],
  submit: /^查询$/,
  sends: 'order/SubmitOrder',
  handedOver: undefined,
  compare: ride,
}
