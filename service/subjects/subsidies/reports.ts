import { reportStates, type SubsidyDayRecord, type SubsidyMonthRecord } from '../../../src/common/endpoints/subsidies/reports'
import { type World, worldPart } from '../../machinery/world'
import { sumOf } from '../accountBook/store'
import { fixedBills, ownBills } from '../bills/bills'
import { type BillOf, defineBill, stands } from '../bills/record'
import { type Member, memberPart } from '../members/members'
import { fixing } from '../orders/fixing'
import { memberNamed } from '../orders/orders'
import { cityAmountOf, meals, toCents, withoutMeals } from './standards'

declare module '../bills/record' {
  interface BillDetails {
    /** The days are a copy, made at submission. */
    10: { month: string, days: SubsidyDayRecord[], discount: number, isSettled?: boolean }
  }
}

defineBill(10, {
  name: '差补报备表',
  prefix: 'CB',
  group: 2,
  row: ({ amount, details }) => ({ ReimbursementAmount: amount, ReportMonth: details.month }),
})

export interface Report {
  id: number
  month: string
  days: SubsidyDayRecord[]
  /** Its latest submission. */
  bill?: BillOf<10>
}

export const reportItems = [
  { id: '11', projectName: '客户拜访', share: 1 },
  { id: '12', projectName: '项目驻场', share: 1 },
  { id: '13', projectName: '培训会议', share: 0.5 },
]
export const deductionItems = meals.map(({ code, name }) => ({ id: String(code), projectName: name }))

const idsOf = worldPart(() => ({ day: 90000 }))

/** `deductTypeCode` "0" is no deduction. */
export function newDay(world: World, subsidyDate: string, subsidyCity: string, item = reportItems[0]!, deductTypeCode = '0') {
  const codes = deductTypeCode.split(',')
  const cityAmount = cityAmountOf(subsidyCity)
  const day: SubsidyDayRecord = {
    id: ++idsOf(world).day,
    subsidyDate,
    subsidyCity,
    reportProjectCode: item.id,
    reportProjectName: item.projectName,
    deductTypeCode,
    deductTypeName: deductionItems.filter(({ id }) => codes.includes(id)).map(({ projectName }) => projectName).join() || '无',
    cityAmount,
    subsidyAmount: withoutMeals(cityAmount * item.share, codes),
    isModify: 0,
    canDelete: 1,
  }
  return day
}

export const totalOf = (days: SubsidyDayRecord[], discount: number) => toCents(sumOf(days.map(day => day.subsidyAmount)) * discount)

const monthAgo = (world: World, months: number) => world.clock.now().subtract(months, 'month').format('YYYY-MM')

/** The first day comes from a booked trip. On the first of this month the second is still to come. */
const someDays = (world: World, month: string) => [
  { ...newDay(world, `${month}-01`, '北京'), canDelete: 0 },
  newDay(world, `${month}-02`, '杭州', reportItems[1], '1,2'),
].filter(({ subsidyDate = '' }) => subsidyDate <= world.clock.now().format('YYYY-MM-DD'))

fixedBills('subsidyReports', (fix, world) => {
  const { now, level } = fixing(world)
  const states = ['approving', 'rejected', 'revoked', 'approved', 'approved'] as const
  states.forEach((state, index) => {
    const month = monthAgo(world, index + 1)
    const createdAt = now.subtract(index, 'month').subtract(1, 'day')
    const days = someDays(world, month)
    const isAgreed = { approved: true, rejected: false, approving: undefined, revoked: undefined }[state]
    fix(`CB2026030${index + 1}`, {
      type: 10,
      owner: memberNamed(world, 'clerk'),
      remark: `${month}差补报备`,
      amount: totalOf(days, 1),
      state,
      reason: state === 'rejected' ? '2日的行程与出差申请不符，请核对' : undefined,
      createdAt,
      levels: [level('bookkeeper', isAgreed, createdAt.add(2, 'hour'))],
      details: { month, days, discount: 1, isSettled: index === 4 },
    })
  })
})

/** This month and the seven before it. */
export const reportsOf = memberPart((world, member: Member) => Array.from({ length: 8 }, (_, ago): Report => {
  const month = monthAgo(world, ago)
  const bill = ownBills(world, member, 10).find(({ details }) => details.month === month)
  return { id: 600 + ago, month, bill, days: structuredClone(bill?.details.days) ?? (ago === 7 ? [] : someDays(world, month)) }
}))

export const isEditable = ({ bill }: Report) => !bill || !stands(bill)

/** What is reported late is paid in part, and what is older than half a year not at all. */
export function termsOf(world: World, report: Report) {
  if (!isEditable(report)) return { discount: report.bill!.details.discount, isOverdue: false }
  return { discount: report.month < monthAgo(world, 2) ? 0.8 : 1, isOverdue: report.month <= monthAgo(world, 6) }
}

const stateNames = { open: '待提交', approving: '审批中', settled: '已核销', approved: '审批通过', rejected: '已驳回', revoked: '已撤销' }

export function monthRecordOf(world: World, report: Report): SubsidyMonthRecord {
  const { id, month, bill, days } = report
  const state = bill?.details.isSettled ? 'settled' : bill?.state ?? 'open'
  return {
    id,
    subsidyMonth: month,
    auditStatus: reportStates[state],
    auditStatusName: stateNames[state],
    travelSubsidyAmount: totalOf(days, termsOf(world, report).discount),
  }
}
