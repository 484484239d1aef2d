import dayjs from 'dayjs'
import {
  cancelTravelSubsidyAuditApi,
  dayOperations,
  GetReportSummaryBillDetail,
  getTravelSubsidyProjectConfigRelationApi,
  handleTravelSubsidyApi,
  projectTypes,
  queryNoSelectDateListApi,
  queryTravelSubsidyDayDetailsApi,
  queryTravelSubsidyMonthRecordApi,
  submitTravelSubsidyAuditApi,
  updateTravelSubsidyDayByApproverApi,
} from '../../../src/common/endpoints/subsidies/reports'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { addBill, billsOf, moveBill, visibleBill } from '../bills/bills'
import { buttonsOf, noSuchBill } from '../bills/views'
import type { Member } from '../members/members'
import { waitsFor } from '../orders/approvals'
import { deductionItems, isEditable, monthRecordOf, newDay, reportItems, reportsOf, termsOf, totalOf } from './reports'

interface Call { world: World, member: Member }

const noSuchReport = '没有该月份的报备表'
const overdue = '已超过报备期限，不能提交'
const reportFor = ({ world, member }: Call, month = '') => reportsOf(world, member).find(report => report.month === month.slice(0, 7))
const today = (world: World) => world.clock.now().format('YYYY-MM-DD')

answer(queryTravelSubsidyMonthRecordApi, (_, { world, member }) =>
  ok({ records: reportsOf(world, member).map(report => monthRecordOf(world, report)) }))

answer(queryTravelSubsidyDayDetailsApi, ({ subsidyMonth }, call) => {
  const report = reportFor(call, subsidyMonth)
  if (!report) return refuse(noSuchReport)
  const { auditStatus, travelSubsidyAmount } = monthRecordOf(call.world, report)
  const { discount, isOverdue } = termsOf(call.world, report)
  return ok({
    detailList: { records: report.days },
    auditStatus,
    totalAmount: travelSubsidyAmount,
    canClick: Number(isEditable(report) && !isOverdue),
    canSubmit: Number(!isOverdue),
    submitNote: isOverdue ? overdue : '',
    notes: isOverdue ? '' : '实际金额以审批结果为准',
    discountNote: discount < 1 && !isOverdue ? '逾期报备按80%计发' : '',
    rejectReason: report.bill?.state === 'rejected' ? report.bill.reason : '',
    discount,
  })
})

answer(getTravelSubsidyProjectConfigRelationApi, ({ projectType }) =>
  ok(projectType === projectTypes.deduction ? deductionItems : reportItems.map(({ id, projectName }) => ({ id, projectName }))))

answer(queryNoSelectDateListApi, ({ date: month }, call) => {
  const report = reportFor(call, month)
  if (!report) return refuse(noSuchReport)
  return ok(Array.from({ length: dayjs(`${report.month}-01`).daysInMonth() }, (_, index) => {
    const day = `${report.month}-${String(index + 1).padStart(2, '0')}`
    const isTaken = report.days.some(({ subsidyDate }) => subsidyDate === day)
    return { date: day.slice(5), canSelect: Number(day <= today(call.world) && !isTaken) }
  }))
})

answer(handleTravelSubsidyApi, ({ id, operateType, city, travelDate = '', reportProjectCode, deductTypeCode }, call) => {
  const isNew = operateType === dayOperations.add
  const isIt = (day: { id: number }) => day.id === Number(id)
  const report = isNew ? reportFor(call, travelDate) : reportsOf(call.world, call.member).find(({ days }) => days.some(isIt))
  if (!report) return refuse(isNew ? noSuchReport : '行程不存在')
  if (!isEditable(report) || termsOf(call.world, report).isOverdue) return refuse('当前状态的报备表不能修改')
  const old = report.days.find(isIt)
  const others = report.days.filter(day => day !== old)
  if (operateType === dayOperations.delete) {
    if (old?.canDelete === 0) return refuse('该行程不能删除')
    report.days = others
    return ok()
  }
  const item = reportItems.find(item => item.id === reportProjectCode)
  if (!item || !city || !travelDate.startsWith(`${report.month}-`)) return refuse('行程信息不完整')
  if (travelDate > today(call.world)) return refuse('不能报备未来的日期')
  if (others.some(({ subsidyDate }) => subsidyDate === travelDate)) return refuse('该日期已有行程')
  if (old?.canDelete === 0 && (old.subsidyDate !== travelDate || old.reportProjectCode !== item.id)) return refuse('该行程的日期和报备项目不能修改')
  const day = { ...newDay(call.world, travelDate, city, item, deductTypeCode), ...old && { id: old.id, canDelete: old.canDelete } }
  report.days = [...others, day].sort((one, other) => one.subsidyDate.localeCompare(other.subsidyDate))
  return ok()
})

answer(submitTravelSubsidyAuditApi, ({ subsidyMonth: month }, { world, member }) => {
  const report = reportFor({ world, member }, month)
  if (!report?.days.length) return refuse('请先添加行程')
  if (!isEditable(report)) return refuse('该报备表已提交')
  const { discount, isOverdue } = termsOf(world, report)
  if (isOverdue) return refuse(overdue)
  const flow = approvalLevelsFor(world, member, {})
  if ('refusal' in flow) return refuse(flow.refusal)
  const details = { month, days: structuredClone(report.days), discount }
  const amount = totalOf(report.days, discount)
  report.bill = addBill(world, { type: 10, owner: member, remark: `${month}差补报备`, amount, levels: flow.levels, details })
  return ok()
})

answer(cancelTravelSubsidyAuditApi, ({ subsidyMonth }, call) => {
  const bill = reportFor(call, subsidyMonth)?.bill
  if (bill?.state !== 'approving') return refuse('当前状态的单据不能撤销')
  moveBill(call.world, bill, 'revoked')
  return ok()
})

answer(GetReportSummaryBillDetail, ({ serialNo, createMemberId, pageIndex, pageSize }, { world, member }) => {
  const bill = visibleBill(world, member, serialNo, 10)
  if (bill?.owner.MemberId !== createMemberId) return refuse(noSuchBill)
  const { month, days } = bill.details
  const record = monthRecordOf(world, { ...reportFor({ world, member: bill.owner }, month)!, bill })
  const subsidyMonthRecord = { ...record, travelSubsidyAmount: bill.amount, billSerialNo: bill.no, memberName: bill.owner.person.name }
  return okFields({
    Result: { detailList: { records: pageOf(days, pageIndex, pageSize) }, auditStatus: record.auditStatus, subsidyMonthRecord },
    ButtonList: buttonsOf(bill, member),
  })
})

answer(updateTravelSubsidyDayByApproverApi, ({ id, subsidyAmount }, { world, member }) => {
  const bill = billsOf(world)
    .filter(bill => bill.type === 10)
    .find(({ approval, details }) => approval && waitsFor(member, approval) && details.days.some(day => day.id === id))
  if (!bill) return refuse('您不是当前审批人')
  const { month, days, discount } = bill.details
  const amount = Number(subsidyAmount)
  if (!(amount >= 0 && amount <= days.find(day => day.id === id)!.cityAmount!)) return refuse('修改金额不能超过城市标准')
  for (const day of [...days, ...reportFor({ world, member: bill.owner }, month)!.days]) {
    if (day.id === id) Object.assign(day, { subsidyAmount: amount, isModify: 1 })
  }
  bill.amount = totalOf(days, discount)
  return ok()
})
