import { globalData } from '@/common/globalData'
import {
  type AccountBookCost,
  addReimbursementApplyBillCost,
  getCurrentReimbursementApplyBill,
  getReimbursementApplyBillIndex,
} from '@/common/reimbursementDraft'

/** Puts a saved cost into the current group of the claim that is being written; without one it waits for the next claim. */
export function cacheHandle(cost: AccountBookCost) {
  const group = getCurrentReimbursementApplyBill()
  if (!group) return void (globalData.reimbursementCostList = [cost])
  const costs: AccountBookCost[] = [...group.CostList]
  const place = costs.findIndex(({ CostId }) => String(CostId) === String(cost.CostId))
  costs[place < 0 ? costs.length : place] = cost
  addReimbursementApplyBillCost(getReimbursementApplyBillIndex(), costs)
}
