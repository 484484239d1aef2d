import type { BillRow } from '@/common/endpoints/bills/bills'

export type Line = [label: string, text: string]
type Figure = [label: string, field: keyof BillRow, unit: string]

const reimbursed: Figure = ['报销金额', 'ReimbursementAmount', '元']
const subsidyReport = 10

/** By bill type: the word before its description, and its figures. */
const layouts: Partial<Record<number, [label: string, ...figures: Figure[]]>> = {
  1: ['出差事由', ['出差天数', 'TravelDays', '天']],
  2: ['申请事由', ['消费金额', 'ConsumptionAmount', '元']],
  3: ['借款描述', ['借款金额', 'LoanAmount', '元']],
  4: ['报销描述', reimbursed],
  5: ['报销描述', reimbursed],
  7: ['付款描述', ['付款金额', 'LoanAmount', '元']],
  8: ['申请描述'],
  9: ['还款描述', ['还款金额', 'RepaymentAmount', '元']],
  [subsidyReport]: ['', ['报备月份', 'ReportMonth', '月'], reimbursed],
}

const figureOf = (bill: BillRow, [label, field, unit]: Figure): Line => [label, `${bill[field] ?? 0}${unit}`]

/** `labels` are a list's own words before the description. */
export function billLines(bill: BillRow, labels: Partial<Record<number, string>> = {}): Line[] {
  const { Key } = bill.BillType
  const [label, ...figures] = layouts[Key] ?? ['']
  const description: Line[] = Key === subsidyReport ? [] : [[labels[Key] ?? label, bill.Remark ?? '']]
  return [...description, ...figures.map(figure => figureOf(bill, figure))]
}

const partlyWrittenOff = 7

export function loanLines(loan: BillRow, isWrittenOff: boolean): Line[] {
  const writtenOff: Figure[] = Number(loan.Stauts?.Key) === partlyWrittenOff ? [['核销金额', 'WriteOffAmount', '元']] : []
  const figures: Figure[] = isWrittenOff ? [...writtenOff, ['借款金额', 'LoanAmount', '元']] : [['剩余金额', 'NotWriteOffAmount', '元']]
  return [['借款描述', loan.Remark ?? ''], ...figures.map(figure => figureOf(loan, figure))]
}
