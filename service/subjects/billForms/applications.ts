import { CreateDailyApplyBill, CreateTrevalApplyBill, type NewTrip } from '../../../src/common/endpoints/bills/create'
import type { BillTrip } from '../../../src/common/endpoints/bills/details'
import { answer, refuse } from '../../machinery/answer'
import { projectsOf } from '../costs/records'
import { departmentsOf } from '../members/departments'
import { staffOf } from '../travellers/travellers'
import { costTypes, switchesOf } from './offers'
import { asKept, classicReply, isAmount, submitBill, wrongAmount } from './submit'

function asKeptTrip({ LeaveCity, LeaveDate, ArriveDate, DepartCityCode = '', ArriveCityCode = '', ...trip }: NewTrip): BillTrip {
  const codes = { DepartCityCode: String(DepartCityCode), ArriveCityCode: String(ArriveCityCode) }
  return { ...trip, ...codes, DepartCity: LeaveCity, StartDate: LeaveDate, EndDate: ArriveDate }
}

answer(CreateTrevalApplyBill, (bill, caller) => {
  const { world, member } = caller
  const { IsShowProject, IsShowBudgetDepartment } = switchesOf(world, member)
  const project = projectsOf(world, member.enterprise).find(({ ProjectId }) => ProjectId === bill.ProjectId)
  const budgetDepartment = departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === bill.BudgetDepartmentId)
  if (!bill.Trevals.length) return refuse('请填写行程')
  if (bill.Trevals.some(({ LeaveDate, ArriveDate }) => ArriveDate < LeaveDate)) return refuse('行程的结束时间不能早于开始时间')
  if (IsShowProject && !project) return refuse('项目不存在')
  if (IsShowBudgetDepartment && !budgetDepartment) return refuse('费用部门不存在')

  const peers = bill.PeerList.flatMap(({ PeerId }) => staffOf(world, member.enterprise)
    .filter(({ CustomerId }) => CustomerId === PeerId && CustomerId !== member.MemberId)
    .map(({ CustomerName, departments }) => ({ PeerId, PeerName: CustomerName, DepartmentName: departments[0]?.DepartmentName })))
  const details = {
    trips: bill.Trevals.map(asKeptTrip),
    peers,
    costCenter: asKept(bill.CostCenter),
    project,
    invoiceTitle: bill.InvoiceTitle,
    budgetDepartment: IsShowBudgetDepartment ? budgetDepartment : undefined,
  }
  return classicReply(submitBill(caller, bill, { type: 1, details }))
})

answer(CreateDailyApplyBill, (bill, caller) => {
  const lines = bill.DailyDetails.map(({ FeeType, FeeAmount }) => ({
    ConsumptionId: FeeType,
    ConsumptionTypeName: costTypes.find(({ CostTypeId }) => CostTypeId === FeeType)?.CostTypeName ?? '',
    ConsumptionAmount: Number(FeeAmount),
  }))
  const amount = lines.reduce((fen, { ConsumptionAmount }) => fen + Math.round(ConsumptionAmount * 100), 0) / 100
  if (!lines.length || lines.some(({ ConsumptionTypeName }) => !ConsumptionTypeName)) return refuse('消费类别不存在')
  if (!bill.DailyDetails.every(({ FeeAmount }) => isAmount(FeeAmount))) return refuse(wrongAmount)
  if (amount !== Number(bill.TotalAmount)) return refuse('消费总额与明细不符')
  return classicReply(submitBill(caller, bill, { type: 2, amount, details: { lines, costCenter: asKept(bill.CostCenter) } }))
})
