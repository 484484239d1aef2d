import { same, stands } from '../compare.mjs'
import { isJustDearer, makeDearer } from './hotelApproval.mjs'

const names = { 1: '支付宝', 2: '微信支付', 97: '企业账户', 100: '积分支付' }
const numbers = ['H20269001', 'H20269002', 'H20269003']

/** An order is paid. */
export default {
  member: ['applicant', 'marketer', 'pointsSaver', 'owner'],
  prepare(subject, world, booker) {
    const { createOrder } = subject('orders/orders')
    const { fixedStay } = subject('hotelOrders/fixed')
    const business = { department: '产品部', reason: '客户拜访' }
    const drafts = [{ business, price: 688 }, { price: 99.9 }, { business, price: 930, selfPaid: 130.5 }]
    for (const { price, ...own } of drafts) createOrder(world, { booker, ...own, ...fixedStay(world, 321001, 3, 2, { price }) })
  },
  open: [random => `/pages/payment/pay/pay?serialNo=${random.of(numbers)}&productType=1`],
  page: 'pages/payment/pay/pay',
  submit: /^确认支付$/,
  sends: 'GetPayInfoByPayType',
  taps: [[4, /支付/]],
  onCall({ path, params, result }, subject, world, random) {
    if (path.endsWith('GetOrderPayInfo') && result.fields) makeDearer(params.SerialNo, subject, world, random)
  },
  compare(shown, sent, { world, member, subject }) {
    const payable = subject('payment/payables').payableWith(sent, { world, member })
    const way = subject('payment/ways').waysToPay(payable, { world, member }).find(({ Type }) => Type === sent.Type)
    return [
      same('way to pay', names[sent.Type], shown.chosen.支付方式?.split(' ')[0]),
      // A payment app shows its sum again.
      sent.Type < 90 || isJustDearer(subject('orders/orders').orderWithNo(world, sent.SerialNo), world)
        ? []
        : same('sum', Number(/支付金额 ￥ ?([\d.]+)/.exec(shown.text)?.[1]), (payable.amount * 100 - (way.CouponsAmount ?? 0) * 100) / 100),
      stands('what is paid', shown, payable.title),
    ].flat()
  },
}
