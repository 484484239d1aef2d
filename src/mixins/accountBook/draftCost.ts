import { emitEvent } from '@/kit/events'
import { globalData } from '@/common/globalData'
import {
  type AccountBookCost,
  addReimbursementApplyBillCost,
  getCurrentReimbursementApplyBill,
  getReimbursementApplyBill,
  getReimbursementApplyBillIndex,
} from '@/common/travel/reimbursementDraft'

/** Puts a saved cost into the current group of the claim that is being written; without one it waits for the next claim. */
export function cacheHandle(cost: AccountBookCost, index = getReimbursementApplyBillIndex()) {
  const group = getReimbursementApplyBill()[index]
  if (!group) return void (globalData.reimbursementCostList = [cost])
  const costs: AccountBookCost[] = [...group.CostList]
  const place = costs.findIndex(({ CostId }) => String(CostId) === String(cost.CostId))
  costs[place < 0 ? costs.length : place] = cost
  addReimbursementApplyBillCost(index, costs)
}

export const draftChanged = 'claimDraftChanged'

/** A way to change the current group later, when its form may show again; once the group is gone, it changes nothing. */
export function holdGroup() {
  const group = getCurrentReimbursementApplyBill()
  return (change: (index: number) => void) => {
    const index = group ? getReimbursementApplyBill().indexOf(group) : -1
    if (index < 0) return
    change(index)
    emitEvent<void>(draftChanged)
  }
}
