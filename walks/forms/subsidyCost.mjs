import { amount, same } from '../compare.mjs'
import cost from './cost.mjs'

/** Subsidies of a trip become a cost. */
export default {
  ...cost,
  member: ['traveller'],
  open: ['/pages/bill/travel-subsidy/my-travel-subsidy', /^批量选择$/, /SQ20260101/, /^生成费用/],
  page: 'pages/bill/travel-subsidy/edit-cost',
  taps: [[3, /日期|费用类别|选择差补/]],
  compare(shown, sent, world) {
    // An invoice that he has photographed in the account book is a cost too.
    if (!sent.MissionAllowanceIds) return []
    const records = world.subject('accountBook/store').recordsWithIds(world.world, world.member, 1, sent.MissionAllowanceIds)
    return [
      cost.compare(shown, sent, world),
      same('number of records', Number(/共(\d+)条/.exec(shown.text)?.[1]), sent.MissionAllowanceIds.length),
      amount('their sum', shown.rows.金额, records.reduce((sum, one) => sum + one.travelSubsidyAmount, 0)),
    ].flat()
  },
}
