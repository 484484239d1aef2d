import dayjs from 'dayjs'
import type { PayAccount } from '../../../src/common/endpoints/bills/accounts'
import {
  CreateLoanApplyBill,
  CreateLoanExpense,
  CreatePaymentBill,
  CreateRepaymentBill,
  CreateRepaymentExpense,
  type NewLoan,
  type NewRepayment,
} from '../../../src/common/endpoints/bills/create'
import { answer, refuse } from '../../machinery/answer'
import { accountWithId, payAccountsOf, payingUnitsOf } from '../billAccounts/accounts'
import { batchNumberOf, type Loan, openLoansOf, remainderOf, writeOff } from '../bills/loans'
import { purposes, urgencies } from './offers'
import { type Caller, classicReply, isAmount, newReply, type Outcome, submitBill, wrongAmount } from './submit'

const isSum = (amount: string) => isAmount(amount) && Number(amount) > 0
const isNoDate = (date: string) => date.startsWith('1900')

/** Who gets the money and who pays it, as the bill keeps them; or which of them is unknown. */
export function partiesOf({ world, member }: Caller, accountId: number, payerId: number) {
  const account = accountWithId(world, member, accountId)
  const payer = payingUnitsOf(member.enterprise).find(({ Id }) => Id === payerId)
  if (!account) return '收款账号不存在'
  return payer ? { account: { ...account }, payer } : '付款单位不存在'
}

function lend(loan: NewLoan, caller: Caller): Outcome<3> {
  const { LoanAmount, LoanDate: loanDate, RepaymentDate: repaymentDate } = loan
  const parties = partiesOf(caller, loan.CollectionInfoId, loan.PayEnterpriseTaxNumId)
  if (typeof parties === 'string') return parties
  if (!isSum(LoanAmount)) return wrongAmount
  if (isNoDate(loanDate) || repaymentDate < loanDate) return '还款日期不能早于借款日期'
  return submitBill(caller, loan, { type: 3, amount: Number(LoanAmount), details: { ...parties, loanDate, repaymentDate } })
}
answer(CreateLoanApplyBill, (loan, caller) => classicReply(lend(loan, caller)))
answer(CreateLoanExpense, (loan, caller) => newReply(lend(loan, caller)))

answer(CreatePaymentBill, (payment, caller) => {
  const { PayAmount, PayTime, OtherImages: images } = payment
  const parties = partiesOf(caller, payment.CollectionId, payment.PayEnterpriseId)
  const purpose = purposes.find(({ OptionId }) => OptionId === payment.PaymentPurpose)
  const urgency = urgencies.find(({ OptionId }) => OptionId === payment.Urgency)
  if (typeof parties === 'string') return refuse(parties)
  if (!isSum(PayAmount)) return refuse(wrongAmount)
  if (!purpose) return refuse('付款用途不存在')
  const payTime = isNoDate(PayTime) ? PayTime : dayjs(PayTime).format('YYYY-MM-DD HH:mm')
  const details = { ...parties, payTime, purpose, urgency }
  return classicReply(submitBill(caller, payment, { type: 7, amount: Number(PayAmount), images, details }))
})

function repay(repayment: NewRepayment, caller: Caller, isNamed: (loan: Loan) => boolean, account?: PayAccount): Outcome<9> {
  const { RepaymentAmount, RepaymentDate: date, OtherImages: images } = repayment
  const amount = Number(RepaymentAmount)
  const loans = openLoansOf(caller.world, caller.member).filter(isNamed)
  if (!isSum(RepaymentAmount)) return wrongAmount
  if (isNoDate(date)) return '还款日期不正确'
  if (loans.reduce((fen, loan) => fen + Math.round(remainderOf(loan) * 100), 0) < Math.round(amount * 100)) return '还款金额超过所选借款的未核销金额'
  const bill = submitBill(caller, repayment, { type: 9, amount, images, details: { date, account } })
  if (typeof bill !== 'string') writeOff(bill, loans, amount)
  return bill
}

answer(CreateRepaymentBill, (repayment, caller) =>
  classicReply(repay(repayment, caller, loan => repayment.LoanBatchList.some(({ BatchNumber }) => BatchNumber === batchNumberOf(loan)))))

answer(CreateRepaymentExpense, (repayment, caller) => {
  const account = payAccountsOf(caller.member.enterprise).find(({ Id }) => Id === repayment.RepaymentAccountId)
  if (!account) return refuse('还款账户不存在')
  return newReply(repay(repayment, caller, ({ no }) => repayment.VerificationRecordList.includes(no), account))
})
