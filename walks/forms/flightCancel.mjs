import { same, stands } from '../compare.mjs'

/** An order is given up before it is paid, or its approval is withdrawn, on its own page. */
export const givenUp = (product, numbers, button, sends) => ({
  member: ['owner'],
  open: [random => `/pages/order3.0/${product}/detail?orderNo=${random.of(numbers)}`],
  page: `pages/order3.0/${product}/detail`,
  submit: button,
  sends,
  but: /^去支付|分享/,
  compare(shown, sent) {
    const number = sent.OrderSerialNo ?? sent.SerialNo
    return [stands('order', shown, number), same('order', true, numbers.includes(number))].flat()
  },
})

export default givenUp('flight', ['F20260404'], /^取消订单$/, 'CancelFlightOrder')
