import { namesIn, refund, stands } from '../compare.mjs'

/** A ticket for a train is given back. */
export default {
  member: ['owner'],
  open: [random => `/pages/order3.0/train/detail?orderNo=${random.of(['T20260401', 'T20260405'])}`, /^退票$/],
  page: 'pages/order3.0/train/returnTicket/index',
  submit: /^提交申请$/,
  sends: 'ApplyTrainOrderRefund',
  taps: [[3, /原因/]],
  compare: (shown, sent, world) => [
    stands('passenger', shown, ...namesIn(sent.OrderSerialNo, sent.PassengerIdList, world)),
    stands('reason', shown, sent.RefundReason),
    refund(shown, sent, world),
  ],
}
