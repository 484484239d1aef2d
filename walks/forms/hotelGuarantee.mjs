import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

const words = { 信用卡号: '6222520000000034', CVV2码: '123', 持卡人: '许安', 证件号码: '31010119900101103X' }
const certificates = ['身份证', '护照', '其他']

/** A credit card guarantees a room that is paid at the hotel. */
export default {
  member: ['finance'],
  open: ['/pages/order/hotelOrderDetail/hotelOrderDetail?orderNo=H20260024', /^去支付$/],
  page: 'pages/hotel/creditCard/creditCard',
  submit: /^担保$/,
  patience: 15,
  sends: 'SubmitCreditCard',
  but: /说明$/,
  taps: [[3, /所属银行|证件类型|更换/]],
  more: [[20, (hand, random) => {
    const input = random.of(inputsIn(hand.page()))
    const label = Object.keys(words).find(label => input?.closest('label')?.textContent.includes(label))
    return label && hand.type(input, random.is(0.8) ? words[label] : words[label].replace(/\d$/, '8'))
  }]],
  look: (_, page) => ({ isSaved: !!page.querySelector('[role=switch][aria-checked=true]') }),
  compare: ({ text, fields, isSaved }, sent) => [
    same('order', 'H20260024', sent.OrderSerialNo),
    same('bank', /所属银行 (\S+)/.exec(text)?.[1], sent.Id ? undefined : sent.BelongBank),
    same('card', fields.信用卡号 ?? /(\d+\*+\d+)/.exec(text)?.[1], sent.CreditNumber),
    same('valid until', /卡有效期 (\S+)/.exec(text)?.[1], sent.ValidDate),
    same('code', fields.CVV2码, sent.VeryfyCode),
    same('holder', fields.持卡人, sent.HolderName),
    same('certificate', /证件类型 (\S+)/.exec(text)?.[1], certificates[sent.IdType]),
    same('its number', fields.证件号码, sent.IdNumber),
    same('is saved', isSaved, sent.IsOften),
  ].flat(),
}
