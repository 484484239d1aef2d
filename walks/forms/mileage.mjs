import { costs, same } from '../compare.mjs'

/** A trip in a private car begins. */
export default {
  member: ['traveller', 'applicant', 'clerk', 'voyager', 'commuter', 'marketer'],
  open: ['/pages/scgy/record'],
  page: 'pages/scgy/record',
  submit: /^开始行程$/,
  sends: 'mileage/startMileage',
  but: /使用协议|我的里程/,
  taps: [[4, /出差申请|成本中心|项目中心|客户/]],
  compare(shown, sent) {
    // The row is not there before the page knows whether it is needed.
    const [hasRow, application = ''] = /出差申请 (?:(?:\(选填\))?请选择出差申请单|(\S+))/.exec(shown.text) ?? []
    return [hasRow ? same('application', application, sent.tripApplyName) : [], costs(shown, sent.costCenterListV2)]
  },
}
