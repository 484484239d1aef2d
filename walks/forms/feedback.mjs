import { same, stands } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

/** A complaint, about an order or in general. */
export default {
  member: ['traveller', 'pointsSaver'],
  open: [random => `/pages/my2.0/feedback/edit${random.of(['', '?productType=1&orderNo=H20260301'])}`],
  page: 'pages/my2.0/feedback/edit',
  submit: /^提交反馈$/,
  sends: 'dmm/feedback/save',
  taps: [[3, /服务异议|功能改进|添加附件|申诉/]],
  more: [fillsIn],
  look: (_, page) => ({
    content: page.querySelector('textarea').value, phone: page.querySelector('input[inputmode=numeric]').value,
    hasOrder: !!page.querySelector('[role=checkbox][aria-checked=true]'),
  }),
  compare: (shown, sent) => [
    same('content', shown.content, sent.content),
    same('phone', shown.phone, sent.contactPhone),
    same('order', shown.hasOrder ? shown.form.query.orderNo : '', sent.orderSerialNo),
    same('pictures', shown.pictures, sent.annexes),
    stands('type', shown, sent.categoryFiveDesc),
  ].flat(),
}
