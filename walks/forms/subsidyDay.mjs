import { same } from '../compare.mjs'

const shownIn = (text, title) => new RegExp(`${title} (?!请选择)(\\S+)`).exec(text)?.[1] ?? ''

/** A day of a month's report for subsidies is added or changed, in a popup. */
export default {
  member: ['clerk'],
  open: ['/pages/bill/subsidy-v3/subsidy-list', /\d{4}-\d\d/, /^新增$/],
  page: 'pages/bill/subsidy-v3/journey-list',
  popup: /(新增|编辑)行程/,
  submit: /^保存$/,
  patience: 15,
  sends: 'handleTravelSubsidy',
  but: /^删除$/,
  taps: [[3, /日期|报备项目|扣除项目|城市/]],
  compare({ text }, sent) {
    const [month, date] = sent.travelDate.split('-').slice(1)
    return [
      same('day', shownIn(text, '日期'), `${month}月${date}日`),
      same('project', shownIn(text, '报备项目'), sent.reportProjectName),
      same('deductions', shownIn(text, '扣除项目'), sent.deductTypeName),
      same('city', shownIn(text, '城市'), sent.city),
    ].flat()
  },
}
