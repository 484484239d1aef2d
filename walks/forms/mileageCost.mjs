import { same } from '../compare.mjs'
import cost from './cost.mjs'

/** Ways in one's own car become a cost. */
export default {
  ...cost,
  member: ['traveller'],
  open: ['/pages/scgy/list', /^批量生成费用$/, /^\d+年\d+月\d+日 ￥/, /^生成费用/],
  page: 'pages/bill/travel-subsidy/edit-cost',
  taps: [[3, /日期|费用类别|选择里程/]],
  // From the list of costs he may have opened another one.
  compare: (shown, sent, world) => !sent.MileageAllowanceIds
    ? []
    : [
        cost.compare(shown, sent, world),
        same('number of ways', Number(/共(\d+)条/.exec(shown.text)?.[1]), sent.MileageAllowanceIds.length),
      ].flat(),
}
