import {
  type CostListParams,
  costStates,
  DeleteCustomerCost,
  GetCustomerCostDetail,
  GetCustomerCostList,
  UpdateCustomerCostStuatus,
} from '../../../src/common/endpoints/bills/costs'
import {
  GetCostTypeList,
  GetExpenseCostDetail,
  GetExpenseCostList,
  UpdateExpenseCostStatus,
} from '../../../src/common/endpoints/expenseControl/costs'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { type Member, readableMembers } from '../members/members'
import { type CostState, moveCosts, ownCost, ownCosts } from './store'
import { costCategories } from './types'
import { costDetail, costRow } from './views'

const noSuchCost = '费用不存在'

function costPage(world: World, member: Member, { Type, Page: { Index, Size } }: CostListParams) {
  const costs = ownCosts(world, member).filter(({ state }) => costStates[state] === Type)
  return {
    List: pageOf(costs, Index, Size).map(cost => costRow(world, cost)),
    PageInfo: { PageIndex: Index, PageSize: Size, DataCount: costs.length },
  }
}

answer(GetCustomerCostList, (params, { world, member }) => okFields({ Result: costPage(world, member, params) }))
answer(GetExpenseCostList, (params, { world, member }) => ok(costPage(world, member, params)))

/** An approver also reads the costs that claims show him; he cannot change them. */
function detailFor(world: World, member: Member, id?: number) {
  const [cost] = readableMembers(world, member).flatMap(owner => ownCost(world, owner, id) ?? [])
  return cost && { ...costDetail(world, cost), ...cost.owner !== member && { Buttons: [] } }
}

answer(GetCustomerCostDetail, ({ CostId }, { world, member }) => {
  const Result = detailFor(world, member, CostId)
  return Result ? okFields({ Result }) : refuse(noSuchCost)
})

answer(GetExpenseCostDetail, ({ Id }, { world, member }) => {
  const detail = detailFor(world, member, Id)
  return detail ? ok({ ...detail, ApplySerialNo: undefined }) : refuse(noSuchCost)
})

/** Gives the refusal, if there is one. Only a claim moves a cost into or out of the other states. */
function move(world: World, member: Member, ids: (number | undefined)[], status: number) {
  const ownStates: CostState[] = ['open', 'removed', 'deleted']
  const costs = ids.flatMap(id => ownCost(world, member, id) ?? [])
  const state = ownStates.find(state => costStates[state] === status)
  if (costs.length < ids.length) return refuse(noSuchCost)
  if (!state || costs.some(cost => !ownStates.includes(cost.state))) return refuse('当前状态的费用不能修改')
  moveCosts(costs, state)
}

answer(UpdateCustomerCostStuatus, ({ CostId, Status }, { world, member }) =>
  move(world, member, [CostId], Status) ?? okFields({ Result: { CostId: CostId! } }))
answer(UpdateExpenseCostStatus, ({ Id, Status }, { world, member }) => move(world, member, [Id], Status) ?? ok())
answer(DeleteCustomerCost, ({ CostIds }, { world, member }) => move(world, member, CostIds, costStates.deleted) ?? ok())

answer(GetCostTypeList, ({ Page, Name = '', CostId }, { world, member }) => {
  const cost = ownCost(world, member, CostId)
  const types = costCategories.filter(type => type.Name.includes(Name) && (!cost || type.SourceType === cost.source))
  return ok({ List: Page ? pageOf(types, Page.Index, Page.Size) : types })
})
