import { namesIn, refund, same, stands } from '../compare.mjs'

const flights = ['F20260401', 'F20260402']

/** Tickets of a flight are given back. */
export default {
  member: ['owner'],
  open: [random => `/pages/order3.0/flight/detail?orderNo=${random.of(flights)}`, /^退票$/],
  page: 'pages/order3.0/flight/refund/index',
  submit: /^提交申请$/,
  sends: 'ApplyFlightOrderRefund',
  taps: [[3, /原因/]],
  compare: (shown, sent, world) => [
    same('passengers', shown.ticked.sort(), namesIn(sent.OrderSerialNo, sent.PassengerList, world).sort()),
    stands('reason', shown, sent.RefundReason),
    stands('kind of reason', shown, world.subject('flightOrders/reasons').reasonTypeOf('refund', sent.RefundReasonCode).Description),
    refund(shown, sent, world),
  ],
}
