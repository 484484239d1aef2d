import dayjs from 'dayjs'
import type { NewBill } from '../../../src/common/endpoints/bills/create'
import {
  AddReimbursementBill,
  claimTypes,
  type CostValidation,
  type CostVerdict,
  CreateCorporateReimbursementBill,
  type GroupProject,
  type NewClaim,
  type NewGroup,
  SaveExpenseInfo,
  ValidateTravelReimbursementBill,
  ValidateTravelReimbursementExpense,
} from '../../../src/common/endpoints/bills/reimbursements'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { type Cost, ownCost, sumOf } from '../accountBook/store'
import { accountWithId } from '../billAccounts/accounts'
import { partiesOf } from '../billForms/money'
import { asKept, type Caller, classicReply, isAmount, type Outcome, submitBill, wrongAmount } from '../billForms/submit'
import { advanceLeft } from '../bills/applications'
import { ownBill } from '../bills/bills'
import { openLoansOf, remainderOf, writeOff } from '../bills/loans'
import type { Bill } from '../bills/record'
import './claims'
import { employeesOf, fellowMembers } from './employees'

/** Why a cost cannot be claimed under this trip. */
function misfitOf({ world, member }: Caller, applicationNo: string, cost?: Cost) {
  const trips = ownBill(world, member, applicationNo, 1)?.details.trips
  if (!cost || !trips) return
  if (cost.applicationNo && cost.applicationNo !== applicationNo) return `费用属于出差单${cost.applicationNo}`
  // What was granted under the trip needs no date within it.
  if (cost.source && cost.applicationNo) return
  const days = trips.flatMap(({ StartDate, EndDate }) => [StartDate, EndDate]).map(time => dayjs(time).format('YYYY-MM-DD')).sort()
  if (cost.payDate < days[0]! || cost.payDate > days.at(-1)!) return '费用日期不在出差单日期范围内'
}

/** Every group is named, so that the form drops what it was told before. */
const verdictOf = ({ ApplyBillList }: CostValidation, caller: Caller): CostVerdict => ({
  NotValidApplyBillList: ApplyBillList.map(({ ApplyBillSerialNo, CostList }) => ({
    ApplyBillSerialNo,
    NotValidCostInvoiceList: CostList.flatMap((CostId) => {
      const ErrorMsg = misfitOf(caller, ApplyBillSerialNo, ownCost(caller.world, caller.member, CostId))
      return ErrorMsg ? [{ CostId, ErrorMsg }] : []
    }),
  })),
})
answer(ValidateTravelReimbursementBill, (costs, caller) => okFields({ Result: verdictOf(costs, caller) }))
answer(ValidateTravelReimbursementExpense, (costs, caller) => ok(verdictOf(costs, caller)))

/** The costs with these ids, or why they cannot be claimed for this amount. */
function claimable({ world, member }: Caller, ids: number[], amount: string): Cost[] | string {
  const costs = ids.flatMap(id => ownCost(world, member, id) ?? [])
  if (!ids.length || costs.length < ids.length) return '费用不存在'
  if (new Set(costs).size < costs.length) return '同一笔费用不能重复报销'
  if (costs.some(({ state }) => state !== 'open')) return '费用已被移除或已在其他报销单中'
  if (costs.some(({ category }) => !category)) return '请完善费用信息'
  return sumOf(costs.map(cost => cost.amount)) === Number(amount) ? costs : '报销金额与费用合计不符'
}

interface Written extends NewClaim, NewBill {
  billType: string
  amount: string
  loanNos: string[]
  payerId: number
  accountId: number
  groups: (NewGroup & { applicationNo?: string, project?: GroupProject })[]
}

function groupRefusal(caller: Caller, type: 4 | 5, { applicationNo, CostCenter, CostList }: Written['groups'][number]) {
  const { world, member } = caller
  if (!CostCenter.CostCenterId) return '请选择成本中心'
  if (!applicationNo) return type === claimTypes.travel ? '差旅报销须关联出差申请单' : undefined
  if (ownBill(world, member, applicationNo, 1, 2)?.state !== 'approved') return '关联的申请单不可用'
  if (type !== claimTypes.travel) return
  return CostList.map(id => misfitOf(caller, applicationNo, ownCost(world, member, id))).find(Boolean)
}

function submitClaim(claim: Written, caller: Caller): Outcome<4 | 5> {
  const { WriteOffAmount, EnterprisePayAmount, OtherImages: images } = claim
  const type = Number(claim.billType)
  if (type !== claimTypes.travel && type !== claimTypes.daily) return '单据类型不正确'
  const claimant = employeesOf(caller).find(({ Id }) => Id === claim.ReimbursementMemberId)
  if (!claimant) return '报销人不存在'
  const parties = partiesOf(caller, claim.accountId, claim.payerId)
  if (typeof parties === 'string') return parties
  const costs = claimable(caller, claim.groups.flatMap(({ CostList }) => CostList), claim.amount)
  if (typeof costs === 'string') return costs
  const refusal = claim.groups.map(group => groupRefusal(caller, type, group)).find(Boolean)
  if (refusal) return refusal

  const amount = Number(claim.amount)
  const shares = [WriteOffAmount, EnterprisePayAmount]
  if (!isAmount(WriteOffAmount) || !isAmount(EnterprisePayAmount, amount < 0) || sumOf(shares) !== amount) return wrongAmount
  const borrower = fellowMembers(caller).find(({ MemberId }) => MemberId === claimant.Id)
  const open = borrower ? openLoansOf(caller.world, borrower).filter(({ details }) => details.payer.Id === claim.payerId) : []
  const loans = claim.loanNos.flatMap(loanNo => open.find(({ no }) => no === loanNo) ?? [])
  const applications = [...new Set(claim.groups.map(group => ownBill(caller.world, caller.member, group.applicationNo ?? '', 1, 2)))]
    .filter(application => !!application)
  if (sumOf([...applications.map(advanceLeft), ...loans.map(remainderOf)]) < Number(WriteOffAmount)) return '核销金额超过借款的未核销金额'

  const groups = claim.groups.map(({ applicationNo, project, CostCenter, CostList }) =>
    ({ applicationNo, project, costCenter: asKept(CostCenter), costs: costs.filter(({ id }) => CostList.includes(id)) }))
  const bill = submitBill(caller, claim, { type, amount, images, details: { ...parties, claimant, groups } })
  if (typeof bill === 'string') return bill
  let left = Number(WriteOffAmount)
  for (const application of applications) {
    const yuan = Math.min(left, advanceLeft(application))
    application.details.advance?.writeOffs.push({ by: bill as Bill, yuan })
    left = sumOf([left, -yuan])
  }
  writeOff(bill, loans, left)
  return bill
}

answer(AddReimbursementBill, (claim, caller) => classicReply(submitClaim({
  ...claim,
  billType: claim.BillType,
  DepartmentId: claim.ReimbursementDepartmentId,
  amount: claim.ReimbursementAmount,
  loanNos: claim.LoanBillList,
  payerId: claim.PayEnterpriseTaxNumId,
  accountId: claim.CollectionInfoId,
  groups: claim.ReimbursementBillDetailList.map(group => ({ ...group, applicationNo: group.ApplyBillSerialNo })),
}, caller)))

answer(SaveExpenseInfo, (claim, caller) => {
  const bill = submitClaim({
    ...claim,
    billType: claim.ExpenseOrderType,
    DepartmentId: claim.ExpenseDepartmentId,
    amount: claim.ExpenseAmount,
    loanNos: claim.LoanExpenseList,
    payerId: claim.PayerAccountId,
    accountId: claim.ReceiptAccountId,
    groups: claim.ExpenseDetailList.map(({ CostCenter, CostList, ApplyExpenseSerialNo, ...project }) =>
      ({ CostCenter, CostList, applicationNo: ApplyExpenseSerialNo || '', project })),
  }, caller)
  return typeof bill === 'string' ? refuse(bill) : ok({ ExpenseSerialNo: bill.no })
})

answer(CreateCorporateReimbursementBill, (claim, caller) => {
  const costs = claimable(caller, claim.CostList, claim.PayAmount)
  const account = accountWithId(caller.world, caller.member, claim.CollectionId)
  if (typeof costs === 'string') return refuse(costs)
  if (!account) return refuse('收款账号不存在')
  const details = { groups: [{ costs }], account: { ...account } }
  const bill = submitBill(caller, claim, { type: 8, amount: Number(claim.PayAmount), images: claim.OtherImages, details })
  // The finance office decides it on the desk, so it stands in nobody's inbox.
  if (typeof bill !== 'string') delete bill.approval
  return classicReply(bill)
})
