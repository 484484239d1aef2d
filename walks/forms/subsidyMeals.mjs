import { amount, same } from '../compare.mjs'
import { textOf } from '../page.mjs'

const meals = { 1: '早', 2: '中', 3: '晚' }
const namesOf = codes => (codes ?? []).map(code => meals[code]).sort()

/** The meals that were paid for on a trip are taken off its subsidy. */
export default {
  member: ['traveller', 'marketer'],
  open: ['/pages/bill/travel-subsidy/my-travel-subsidy', /SQ\d+.*￥/],
  page: 'pages/bill/travel-subsidy/detail',
  submit: /^仅保存$/,
  sends: 'updateBatchTravelSubsidyDetail',
  but: /生成费用/,
  look: (_, page) => ({
    days: [...page.querySelectorAll('[role=group][aria-label]')].map(day => ({
      date: day.getAttribute('aria-label'),
      amount: /￥([\d.]+)/.exec(textOf(day))?.[1],
      meals: [...day.querySelectorAll('[aria-pressed=true]')].map(meal => textOf(meal)).sort(),
    })),
  }),
  compare: ({ days, text }, { travelSubsidyDetailDTOS: sent }) => [
    same('days', days.map(({ date }) => date), sent.map(({ subsidyDate }) => subsidyDate.slice(0, 10))),
    sent.flatMap((day, index) => [
      amount('amount', days[index]?.amount, day.subsidyAmount),
      same('meals', days[index]?.meals, namesOf(day.deductTypes)),
    ].flat()),
    amount('total', /总差补\D*([\d.]+)/.exec(text)?.[1], sent.reduce((sum, day) => sum + day.subsidyAmount * 100, 0) / 100),
  ],
}
