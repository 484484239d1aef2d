import { change, days, namesIn, stands } from '../compare.mjs'
import { textOf } from '../page.mjs'

/** Tickets of a flight are changed to another one. */
export default {
  member: ['owner'],
  open: [
    '/pages/order3.0/flight/detail?orderNo=F20260401', /^改签$/, /航班\/日期变更/, /^(沈青|张敏)$/, /改签原因类型/, /因航班延误或取消/, /^确定$/,
    /^查看可改签航班$/, /\d\d:\d\d .*￥/, /^改签$/,
  ],
  page: 'pages/order3.0/flight/rebook/modifyApply',
  submit: /^提交申请$/,
  sends: 'ChangeFlightOrder',
  look: (_, page) => ({ payer: textOf(page.querySelector('[aria-pressed=true]')) }),
  compare: (shown, sent, world) => [
    days(shown, sent.FlightInfoKey.slice(-10)),
    stands('flight', shown, sent.FlightNo),
    stands('passenger', shown, ...namesIn(sent.OrderSerialNo, sent.ChangePassengerList.map(one => one.ChangePassengerId), world)),
    stands('reason for the excess', shown, ...sent.ChangePassengerList.map(one => one.OverReason)),
    change(shown, sent, world),
  ],
}
