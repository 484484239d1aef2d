import { change, days, namesIn, same, stands, trainNo } from '../compare.mjs'
import { textOf } from '../page.mjs'

/** A ticket for a train is changed to another one. */
export default {
  member: ['owner'],
  open: [
    random => `/pages/order3.0/train/detail?orderNo=${random.of(['T20260401', 'T20260405'])}`,
    /^改签$/, /^查询改签车次$/, /^[GDK]\d+次/, /^改签$/,
  ],
  page: 'pages/order3.0/train/modifyInfo/index',
  submit: /^提交申请$/,
  sends: 'ChangeTrainOrder',
  taps: [[3, /原因/]],
  look: (_, page) => ({ payer: textOf(page.querySelector('[aria-pressed=true]')) }),
  compare: (shown, sent, world) => [
    same('train', / 车次 (\w+)/.exec(shown.text)?.[1], trainNo(sent.TrainId)),
    days(shown, sent.DepDate.slice(0, 10)),
    stands('time', shown, sent.DepDate.slice(11)),
    stands('passenger', shown, ...namesIn(sent.OrderSerialNo, sent.ChangePassengerOverReasonList.map(one => one.ChangePassengerId), world)),
    stands('reason', shown, sent.ChangeReason),
    stands('reason for the excess', shown, ...sent.ChangePassengerOverReasonList.map(one => one.OverReason)),
    change(shown, sent, world),
  ],
}
