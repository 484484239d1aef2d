import { dayIn } from '../clock.mjs'
import { applications, same } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

/** What the enterprise wants to know of a payment by business card, before Alipay opens. */
export default {
  member: ['privileged', 'applicant'],
  /** He pays today, and may need an application for that. */
  prepare: (subject, world) => subject('applications/applications').applicationsOf(world)
    .filter(({ state }) => state === 'approved').forEach(({ trips: [trip] }) => (trip.start = dayIn(0))),
  open: ['/pages/index/controlInformation'],
  page: 'pages/index/controlInformation',
  submit: /^去支付$/,
  more: [fillsIn],
  patience: 10,
  sends: 'createPayReasonInfo',
  taps: [[3, /消费类型|出差申请|添加图片/]],
  compare(shown, sent, world) {
    const { text, rows, pictures } = shown
    const application = /出差申请 (?!\(选填\)|请选择)(.*?) (?:展开剩余行程|消费凭证|去支付)/.exec(text)?.[1] ?? ''
    const { financeReasons } = world.subject('costs/records')
    return [
      same('type', rows.消费类型, financeReasons.find(({ id }) => id === sent.consumeReason)?.reason),
      same('description', rows.消费描述, sent.reasonDesc),
      same('customer', rows.客户名称, sent.customerEnterpriseName),
      same('pictures', pictures, sent.consumeImageUrlList),
      applications({ ...shown, rows: { 出差申请: application } }, sent.travelOrderNo ? [sent.travelOrderNo] : [], world),
    ].flat()
  },
}
