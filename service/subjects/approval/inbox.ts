/*
 * Lists the approvals that concern a member and counts those that wait for the member's decision.
 * The tab and the bill types are checked on the approval itself, the other filters on the finished
 * row, since they need its texts.
 */
import { GetApproveOrderList, GetToDoApproveListSummary } from '../../../src/common/endpoints/approval/lists'
import { answer, ok, refuse } from '../../machinery/answer'
import { approvalsOf, isCopiedTo, waitsFor, wasDecidedBy } from '../orders/approvals'
import { itemOf } from './items'

/** By `IsApproved`. */
const tabs = [waitsFor, wasDecidedBy, isCopiedTo]

answer(GetToDoApproveListSummary, (_, { world, member }) =>
  ok({ DataCount: approvalsOf(world).filter(approval => waitsFor(member, approval)).length }))

answer(GetApproveOrderList, ({ IsApproved, ApprovalOrderType, ProductType, FilterStr, EliminateBillTypeList, Page }, { world, member }) => {
  // 0, 1 and 2 pick a tab; any other number finds none and is refused.
  const isOnTab = tabs[IsApproved]
  if (!isOnTab) return refuse('审批状态有误')
  // A blank keyword is contained in every text and so keeps all rows.
  const keyword = FilterStr.trim().toUpperCase()
  const items = approvalsOf(world)
    .filter(approval => isOnTab(member, approval) && !(approval.kind === 'bill' && EliminateBillTypeList?.includes(approval.type)))
    .map(approval => itemOf(world, approval))
    .filter(item => [0, item.ApprovalOrderType].includes(ApprovalOrderType) && [0, item.ProductType].includes(ProductType))
    .filter(item => [item.BookUserName, item.ProductName, item.ProductDesc, item.OrderSerialNo]
      .some(text => text?.toUpperCase().includes(keyword)))
  // `RowNums` counts the rows before the cut. Page 2 of size 10 takes the rows at 10 to 19.
  return ok({
    OrderList: items.slice((Page.Index - 1) * Page.Size, Page.Index * Page.Size),
    PageInfo: { RowNums: items.length, ...Page },
  })
})
