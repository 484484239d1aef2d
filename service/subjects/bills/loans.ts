import type { CollectionAccount, PayAccount, PayingUnit } from '../../../src/common/endpoints/bills/accounts'
import {
  GetLoanApplyBillDetail,
  GetLoanExpenseDetail,
  GetRepaymentBillDetail,
  GetRepaymentExpenseDetail,
} from '../../../src/common/endpoints/bills/details'
import type { World } from '../../machinery/world'
import { asOffered } from '../billAccounts/accounts'
import type { Member } from '../members/members'
import { billsOf, ownBills } from './bills'
import { type Bill, defineBill, stands } from './record'
import { answerClassicDetail, answerNewDetail } from './views'

declare module './record' {
  interface BillDetails {
    3: {
      loanDate: string
      repaymentDate: string
      account: CollectionAccount
      payer: PayingUnit
      /** What repayments and claims have taken off it; only those that stand count. */
      writeOffs?: { by: Bill, fen: number }[]
    }
    /** The classic module names no account. */
    9: { date: string, account?: PayAccount }
  }
}
export type Loan = Bill<3>

const inFen = (yuan: number) => Math.round(yuan * 100)

function fenTakenOff({ details }: Loan, counts: (by: Bill) => boolean = () => true) {
  return (details.writeOffs ?? []).filter(({ by }) => stands(by) && counts(by)).reduce((sum, { fen }) => sum + fen, 0)
}
export const remainderOf = (loan: Loan) => (inFen(loan.amount) - fenTakenOff(loan)) / 100
const repaidOf = (loan: Loan) => fenTakenOff(loan, ({ type }) => type === 9) / 100
const claimedOf = (loan: Loan) => fenTakenOff(loan, ({ type }) => type !== 9) / 100

const paidLoansOf = (world: World, member: Member) => ownBills(world, member, 3).filter(({ state }) => state === 'approved')

/** Paid out and not wholly written off, the oldest first. */
export const openLoansOf = (world: World, member: Member) => paidLoansOf(world, member).filter(remainderOf).reverse()

/** The name under which the finance system knows a loan. */
export const batchNumberOf = ({ no }: Loan) => no.replace('JK', 'PC')

/** Lowers the loans in order, by `yuan` in all. That is undone by itself when `by` is rejected or revoked. */
export function writeOff(by: Bill, loans: Loan[], yuan: number) {
  let left = inFen(yuan)
  for (const loan of loans) {
    const fen = Math.min(left, inFen(remainderOf(loan)))
    if (fen > 0) (loan.details.writeOffs ??= []).push({ by, fen })
    left -= fen
  }
}

/** What a repayment or a claim took off which loan, also after it was undone. */
export const writeOffsOf = (world: World, bill: Bill) => billsOf(world).toReversed().flatMap(loan => loan.type === 3
  ? (loan.details.writeOffs ?? []).filter(({ by }) => by === bill).map(({ fen }) => ({ loan, amount: fen / 100 }))
  : [])

export function loanTotalsOf(world: World, member: Member) {
  const total = (fenOf: (loan: Loan) => number) => paidLoansOf(world, member).reduce((sum, loan) => sum + fenOf(loan), 0) / 100
  const NotWriteOffAmount = total(loan => inFen(remainderOf(loan)))
  return { MyLoanAmount: NotWriteOffAmount, NotWriteOffAmount, WriteOffAmount: total(fenTakenOff) }
}

const sharedFields = (loan: Loan) => ({
  LoanAmount: loan.amount,
  LoanDate: loan.details.loanDate,
  RepaymentAmount: repaidOf(loan),
  NotWriteOffAmount: remainderOf(loan),
  PayEnterpriseName: loan.details.payer.CETNCompanyName,
})

defineBill(3, {
  name: '借款申请单',
  prefix: 'JK',
  group: 3,
  row: loan => ({ ...sharedFields(loan), WriteOffAmount: claimedOf(loan), BankNo: loan.details.account.BankAccount }),
  approvedStatus(loan) {
    if (!fenTakenOff(loan)) return { Key: 6, Value: '已付款' }
    return remainderOf(loan) ? { Key: 7, Value: '部分核销' } : { Key: 5, Value: '已核销' }
  },
})

function loanFields(loan: Loan) {
  const { repaymentDate, payer } = loan.details
  return { ...sharedFields(loan), RepaymentDate: repaymentDate, PayEnterpriseId: payer.Id, PayEnterpriseTaxNo: payer.CETNComapnyTaxNum }
}

// The classic page has no line for what was paid back, so that counts as written off.
answerClassicDetail(GetLoanApplyBillDetail, [3], loan =>
  ({ ...loanFields(loan), AlreadyWriteOffAmount: fenTakenOff(loan) / 100, Collection: loan.details.account }))

answerNewDetail(GetLoanExpenseDetail, [3], loan => ({
  ...loanFields(loan),
  AlreadyWriteOffAmount: claimedOf(loan),
  AccountDetial: loan.details.account,
  Collection: asOffered(loan.details.account),
}))

defineBill(9, { name: '还款申请单', prefix: 'HK', row: ({ amount }) => ({ RepaymentAmount: amount }) })

answerClassicDetail(GetRepaymentBillDetail, [9], (bill, world) => ({
  RepaymentAmount: bill.amount,
  RepaymentDate: bill.details.date,
  LoanBatchList: writeOffsOf(world, bill).map(({ loan, amount }) => ({ BatchNumber: batchNumberOf(loan), Amount: amount })),
}), 'UpdateTime')

answerNewDetail(GetRepaymentExpenseDetail, [9], (bill, world) => ({
  RepaymentAmount: bill.amount,
  RepaymentDate: bill.details.date,
  RepaymentAccountInfo: bill.details.account,
  WriteOffItems: writeOffsOf(world, bill).map(({ loan, amount }) => ({ BillSerialNo: loan.no, WriteOffAmount: amount })),
}), 'UpdateTime')
