/*
 * Answers three read calls and one revocation for an order, looking it up through the world and
 * turning its records into the service's field names. Lookups go by order number and member, and
 * the lookup chosen decides who gets an answer: visibleOrder admits those concerned,
 * colleaguesOrder also admits colleagues to a business order. The approval flow is searched among
 * the approvals instead, since its handler needs no order.
 */
import { GetBusinessOrders } from '../../../src/common/endpoints/applications/applications'
import { type ApprovalLevel, GetApprovalAuditorList } from '../../../src/common/endpoints/approval/flow'
import { RevokeOrder } from '../../../src/common/endpoints/approval/orders'
import { getOrderTravelBusinessInfo } from '../../../src/common/endpoints/orders/detail'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { applicationWithId, asTravelApplication } from '../applications/applications'
import { type Approval, approvalsOf, openLevelOf } from './approvals'
import { dropChange } from './changes'
import { revokeOrder } from './life'
import { colleaguesOrder, noSuchOrder, visibleOrder } from './orders'
import { applicantsOf, brokenRulesOf, timeText } from './views'

answer(RevokeOrder, ({ OrderSerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo)
  // A pending change is dropped before revokeOrder is tried, because that one refuses any order
  // which is no longer approving. Anybody but the booker falls through and gets the refusal from
  // there.
  if (order?.change && order.booker === member) {
    dropChange(order)
    return ok()
  }
  const refusal = order ? revokeOrder(world, member, order) : noSuchOrder
  return refusal ? refuse(refusal) : ok()
})

answer(getOrderTravelBusinessInfo, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo)
  if (!order) return refuse(noSuchOrder)
  // A private order can still get this far, for its own booker for example, so it needs a refusal
  // of its own.
  if (!order.business) return refuse('因私订单没有差旅信息')
  // A traveller without reasons yields an empty array, which flatMap removes, so the list may be
  // shorter than the travellers.
  const RefundChangeList = order.travellers.flatMap(({ name, reasons }) => reasons ? { ...reasons, PassengerName: name } : [])
  const { department, reason, costCenters, overStandard, ownProject } = order.business
  return ok({
    BusinessOrderPassengerNames: applicantsOf(order),
    BookingReason: { BookingMsg: reason },
    BelongInfo: { Department: department, OrderCostCenterList: costCenters },
    BreakInfo: overStandard && { BreakRuleMsg: overStandard.reason, BreakRuleList: brokenRulesOf(order) },
    FeeMainstay: ownProject
      && { IsCustomerPaid: ownProject.isCustomerPaid, SubjectName: ownProject.subject, CostCenterName: ownProject.project },
    RefundChangeInfo: { RefundChangeList },
    IsShowApprovalList: !!order.approval,
  })
})

answer(GetBusinessOrders, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo)
  if (!order) return refuse(noSuchOrder)
  // An id without an application is left out, and a private order gives an empty list rather than
  // a refusal.
  const applications = (order.business?.applicationIds ?? []).flatMap(id => applicationWithId(world, id) ?? [])
  return okFields({ ProcessInstanceList: applications.map(application => asTravelApplication(application, order.booker)) })
})

/** How the service may write that there is none yet. */
const noTime = '0001-01-01 00:00:00'
/**
 * Indexed by AuditorStatus, so the order of the words must match the numbers that flowOf computes.
 */
const auditorStates = ['待审批', '已拒绝', '已同意', '未审批']

const flowOf = (world: World, approval: Approval) => approval.levels.map((level, index): ApprovalLevel => {
  const { approver, copiedTo = [], decision } = level
  // A refusal gives 1 + 0 = 1 and an agreement 1 + 1 = 2. Without a decision, the level now open
  // gets 0 and the others 3. The open level is recognised by identity, so copies of the levels
  // would not match.
  const AuditorStatus = decision ? 1 + Number(decision.isAgreed) : level === openLevelOf(approval) ? 0 : 3
  return {
    AuditLevel: index + 1,
    AuditorName: approver.name,
    AuditorPhone: approver.phone,
    AuditTime: decision ? timeText(decision.at) : world.has('approval: decided in the year 1', approval.no) ? noTime : undefined,
    AuditorStatus,
    AuditorStatusDesc: auditorStates[AuditorStatus],
    ...copiedTo.length && {
      TravelNotifiers: [{ Notifiers: copiedTo.map(({ name }) => ({ AuditorName: name })) }],
      NotifierTime: timeText(approval.createdAt),
      NotifierStatus: 2,
      NotifierStatusDesc: '已抄送',
    },
  }
})

answer(GetApprovalAuditorList, ({ OrderSerialNo }, { world, member }) => {
  // The enterprise is compared too, so a number from another enterprise finds nothing and gets the
  // same empty list as an unknown one.
  const approval = approvalsOf(world).find(({ no, submitter }) => no === OrderSerialNo && submitter.enterprise === member.enterprise)
  return ok({ AuditorNotifierList: approval ? flowOf(world, approval) : [] })
})
