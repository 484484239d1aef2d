import { emitEvent, onEvent } from '@/kit/events'
import { globalData } from '@/common/globalData'
import {
  type AccountBookCost,
  type DraftGroup,
  getCurrentReimbursementApplyBill,
  getReimbursementApplyBill,
  putCosts,
  renewCost,
} from '@/common/travel/reimbursementDraft'

declare module '@/kit/events' {
  interface PageEvents {
    costChanged: CostChange
  }
}

/** Puts a saved cost into the current group of the claim that is being written; without one it waits for the next claim. */
export function cacheHandle(cost: AccountBookCost, group: DraftGroup | undefined = getCurrentReimbursementApplyBill()) {
  if (!group) return void (globalData.reimbursementCostList = [cost])
  const costs: AccountBookCost[] = [...group.CostList]
  const place = costs.findIndex(({ CostId }) => String(CostId) === String(cost.CostId))
  costs[place < 0 ? costs.length : place] = cost
  putCosts(group, costs)
}

interface CostChange {
  id: number
  /** None when it was removed. */
  cost?: AccountBookCost
}

/** The service has the cost as it is now, and would refuse a claim with the former one. Every open claim hears of it. */
export function tellCostChanged(id: number, cost?: AccountBookCost) {
  renewCost(getReimbursementApplyBill(), id, cost)
  emitEvent('costChanged', { id, cost })
}
export const onCostChanged = (listener: (change: CostChange) => void) => onEvent('costChanged', listener)
