import { type CostRow, costStates } from '@/common/endpoints/bills/costs'
import type { AccountBookCost, DraftCost } from '@/common/travel/reimbursementDraft'
import { fetchCostPage } from '@/mixins/accountBook/costList'
import { type CostModule, membersCostModule } from '@/mixins/accountBook/modules'

const gone: number[] = [costStates.removed, costStates.deleted]
const shownFields = ['PayAmount', 'PayDate', 'Remark', 'InvoiceCount', 'NeedPerfect'] as const

/** It may leave that claim again. */
const inClaim = { Value: '已在报销单中' }
const marked = (held: DraftCost) => ({ ...held, InvoiceComplianceErrorList: [...held.InvoiceComplianceErrorList, inClaim] })
const isMarked = (held: DraftCost) => held.InvoiceComplianceErrorList.some(({ Value }) => Value === inClaim.Value)

/** A list may write an amount as text, and leave out what is empty or false. */
const told = (value: unknown) => Number(value) || value || ''
const isSame = (held: DraftCost, row: CostRow) => !isMarked(held) && shownFields.every(field => told(held[field]) === told(row[field]))

/** `isWanted` is asked before each call: it would end the same call of a page that has been opened meanwhile. */
async function* rowsOf(module: CostModule, Type: number, isWanted: () => boolean) {
  for (let index = 1, isLast = false; !isLast && isWanted(); index++) {
    const page = await fetchCostPage(module, { Type }, index)
    yield* page.rows
    isLast = page.isLast
  }
}

/** Whether a cost that is in no list has been removed. Otherwise it is claimed. */
async function isGone(module: CostModule, id: number) {
  try {
    const cost = await module.fetchCost(module.keyOf(id))
    return !cost || gone.includes(Number(cost.Status?.Key))
  }
  catch (refusal) {
    // A deleted cost is refused.
    if (refusal && !(refusal instanceof Error)) return true
    throw refusal
  }
}

/** Those of the costs that are otherwise in the account book now, each as it stands there, or without a row when it was removed. */
export async function changedCosts(held: DraftCost[], isWanted: () => boolean) {
  const module = membersCostModule()
  const missing = new Map(held.map(cost => [String(cost.CostId), cost]))
  const changed: { id: number, row?: AccountBookCost }[] = []
  if (!missing.size) return changed
  /** Takes out of the missing ones those that are in the account book in this state. */
  async function find(state: number, take: (held: DraftCost, row: CostRow) => unknown) {
    if (!missing.size) return
    for await (const row of rowsOf(module, state, isWanted)) {
      const cost = missing.get(String(row.CostId))
      if (cost) take(cost, row)
      missing.delete(String(row.CostId))
      if (!missing.size) break
    }
  }
  const claim = (cost: DraftCost) => isMarked(cost) || changed.push({ id: cost.CostId, row: marked(cost) })
  await find(costStates.open, (cost, row) => isSame(cost, row) || changed.push({ id: row.CostId, row }))
  await find(costStates.claiming, claim)
  for (const cost of missing.values()) {
    if (!isWanted()) break
    if (await isGone(module, cost.CostId)) changed.push({ id: cost.CostId })
    else claim(cost)
  }
  return changed
}
