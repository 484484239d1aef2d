import { dayIn } from '../clock.mjs'
import newest from './flightNewest.mjs'

/** The newest flight form for a way out and back. */
export default {
  ...newest,
  settings: () => ({ ...newest.settings(), backDepartDateFlightJson: { fulldate: dayIn(5) } }),
  open: ['/pages/product3.0/flight/list?lineType=1', /\d\d:\d\d .*￥/, /^(订|设为)/, /\d\d:\d\d .*￥/, /^(订|设为)/],
  sends: 'Flight/CreateReturnFlightOrder',
}
