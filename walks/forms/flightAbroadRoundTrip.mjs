import { dayIn } from '../clock.mjs'
import oneWay from './flightAbroad.mjs'

/** The form for flights abroad, out and back under one price. */
export default {
  ...oneWay,
  settings: () => ({ ...oneWay.settings(), backDepartDateFlightJson: { fulldate: dayIn(6) } }),
  open: ['/pages/product2.0/national_flight/list/list_go_back', /\d\d:\d\d .*￥/, /^(预订|订)/],
}
