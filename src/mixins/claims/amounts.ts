import { type Amount, toFen } from '@/common/utils/money'

interface Group {
  CostList: { PayAmount: Amount }[]
  /** Its application, and what is left of the advance on that. */
  BillSerialNo?: string
  NotWriteOffAmount?: Amount
}

interface OpenLoan {
  PayEnterpriseName?: string
  NotWriteOffAmount?: Amount
}

const sum = (amounts: Amount[]) => amounts.reduce<number>((fen, amount) => fen + toFen(amount), 0)
const asText = (fen: number) => (fen / 100).toFixed(2)

/**
 * What is claimed, how much of it settles advances, and what is left for the enterprise to pay. The applications' advances
 * come first, then the paying unit's loans in order; its first loan is listed even when nothing is left for it.
 */
export function getAmount<Loan extends OpenLoan>(groups: Group[], loans: Loan[] = [], payerName?: string) {
  const claimed = sum(groups.flatMap(({ CostList }) => CostList.map(({ PayAmount }) => PayAmount)))
  // Several groups may name one application.
  let advanced = sum([...new Map(groups.map(group => [group.BillSerialNo || group, group.NotWriteOffAmount])).values()])
  const loanBillList: Loan[] = []
  for (const loan of loans.filter(({ PayEnterpriseName }) => PayEnterpriseName === payerName)) {
    loanBillList.push(loan)
    advanced += toFen(loan.NotWriteOffAmount)
    if (advanced >= claimed) break
  }
  const writtenOff = Math.max(Math.min(advanced, claimed), 0)
  return { costAmount: asText(claimed), writeOffAmount: asText(writtenOff), enterpriseAmount: asText(claimed - writtenOff), loanBillList }
}
