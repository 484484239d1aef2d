import {
  ApprovalBill,
  ApprovalRevoke,
  type BillDecision,
  type BillListParams,
  type BillPage,
  type BillRow,
  GetBillList,
} from '../../../src/common/endpoints/bills/bills'
import { ApprovalExpense, ApprovalRevoke as RevokeExpense, GetExpenseList } from '../../../src/common/endpoints/expenseControl/expenses'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { listApprovals } from '../approval/items'
import { type Member, membersOf } from '../members/members'
import { decide } from '../orders/approvals'
import { billsOf, moveBill, ownBill, ownBills, visibleBill } from './bills'
import { isUnfinished, kindOf, statusOf } from './record'
import { noSuchBill, rowOf } from './views'

interface Call { world: World, member: Member }

interface BillSearch extends BillListParams {
  group?: number
  types?: number[]
  statuses?: number[]
  keyword?: string
}

function listBills(search: BillSearch, { world, member }: Call): BillPage {
  const { group, types, statuses, keyword = '', CompleteStatus, OrderBy, ReimbursementMemberId, Page: { Index, Size } } = search
  const owner = ReimbursementMemberId
    ? membersOf(world).all.find(({ MemberId, enterprise }) => MemberId === ReimbursementMemberId && enterprise === member.enterprise)
    : member
  // The types come as texts where a page takes them from its address.
  const isAmong = (code: number, codes?: number[]) => !codes?.length || codes.map(Number).includes(code)
  const found = (owner ? ownBills(world, owner) : [])
    .filter(bill => (!group || kindOf(bill.type).group === group) && isAmong(bill.type, types) && isAmong(statusOf(bill).Key, statuses))
    .filter(bill => !CompleteStatus || CompleteStatus === (isUnfinished(bill) ? 1 : 2))
    .filter(({ no, remark }) => [no, remark].some(text => text.toUpperCase().includes(keyword.trim().toUpperCase())))
  if (OrderBy === 'ASC') found.reverse()
  return {
    List: found.slice((Index - 1) * Size, Index * Size).map(rowOf),
    PageInfo: { PageIndex: Index, PageSize: Size, DataCount: found.length, PageCount: Math.ceil(found.length / Size) },
  }
}

/** As on a loan's classic page, what was paid back counts as written off. */
const withRepaidWrittenOff = (row: BillRow): BillRow => row.BillType.Key === 3
  ? { ...row, WriteOffAmount: Math.round((Number(row.WriteOffAmount) + Number(row.RepaymentAmount)) * 100) / 100 }
  : row

answer(GetBillList, ({ BigBillType: group, BillTypes: types, BillStatus: statuses, BillSerialNo: keyword, ...shared }, call) => {
  const page = listBills({ ...shared, group, types, statuses, keyword }, call)
  return okFields({ Result: { ...page, List: page.List?.map(withRepaidWrittenOff) } })
})

answer(GetExpenseList, (params, call) => {
  const page = listBills({
    ...params,
    Page: params.Page ?? { Index: 1, Size: billsOf(call.world).length },
    CompleteStatus: params.CompleteStatus ?? params.completeStatus,
    group: params.BigExpenseType ?? params.bigExpenseType,
    types: params.ExpenseTypes ?? params.expenseTypes,
    statuses: params.ExpenseStatus ?? params.expenseStatus,
    keyword: params.SerialNo,
  }, call)
  return ok({ ...page, List: page.List?.map(row => ({ ...row, SerialNo: row.BillSerialNo })) })
})

function takeDecision({ BillSerialNo, AdoptType, RejectReason }: BillDecision, { world, member }: Call) {
  const bill = visibleBill(world, member, BillSerialNo)
  if (!bill?.approval) return refuse(noSuchBill)
  const refusal = decide(world, member, bill.approval, AdoptType === 1)
  if (refusal) return refuse(refusal)
  if (bill.state === 'rejected') bill.reason = RejectReason
  return ok()
}
answer(ApprovalBill, takeDecision)
answer(ApprovalExpense, takeDecision)

function revoke({ BillSerialNo, RevokeReason }: { BillSerialNo: string, RevokeReason?: string }, { world, member }: Call) {
  const bill = ownBill(world, member, BillSerialNo)
  if (!bill) return refuse(noSuchBill)
  const refusal = isUnfinished(bill) ? kindOf(bill.type).revokeRefusal?.(bill, RevokeReason) : '当前状态的单据不能撤销'
  if (refusal) return refuse(refusal)
  bill.reason = RevokeReason
  moveBill(world, bill, 'revoked')
  return ok()
}
answer(ApprovalRevoke, revoke)
answer(RevokeExpense, revoke)

listApprovals('bill', (world, approval) => {
  const bill = billsOf(world).find(bill => bill.approval === approval)!
  const { BillType, TravelDays, ConsumptionAmount, LoanAmount, ReimbursementAmount, RepaymentAmount, ReportMonth } = rowOf(bill)
  return {
    ProductName: BillType.Value,
    ProductDesc: bill.remark,
    DepartmentName: bill.department.DepartmentName,
    TotalPrice: bill.amount,
    ...{ TravelDays, ConsumptionAmount, LoanAmount, ReimbursementAmount, RepaymentAmount, ReportMonth },
  }
})
