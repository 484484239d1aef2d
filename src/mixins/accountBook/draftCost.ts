import { gift } from '@/kit/draft'
import { emitEvent, onEvent } from '@/kit/events'
import { type OpenPage, pages, usePage } from '@/kit/page'
import { type AccountBookCost, type DraftGroup, putCost } from '@/common/travel/reimbursementDraft'
import { chosenFor, onAnswer } from '@/mixins/pickers/picker'

declare module '@/kit/events' {
  interface PageEvents {
    costChanged: CostChange
  }
}

/** The cost as the list has it from which its editor is opened. Only there its application is told in full. */
export const listedCost = gift<AccountBookCost>('listedCost')

/** The loaded claim forms, each with the group on which the member works. */
export const openClaims = new WeakMap<OpenPage, () => DraftGroup>()
const row = 'madeCosts'
/** Hears of the costs for which the form was not loaded in time. */
export const onMadeCosts = (take: (costs: AccountBookCost[]) => unknown) => onAnswer(row, take, { isAtOnce: true })

/** Takes the costs that are made on the calling page, also after it was left, into the group from which it was opened. */
export function claimBelow() {
  const opener = pages[pages.indexOf(usePage()) - 1]
  const group = opener && openClaims.get(opener)?.()
  const made: AccountBookCost[] = []
  return (cost: AccountBookCost) => {
    if (group) return putCost(group, cost)
    if (!opener || !pages.includes(opener)) return
    made.push(cost)
    chosenFor(row).give(made, opener)
    emitEvent('answered', opener)
  }
}

interface CostChange {
  id: number
  /** None when it was removed. */
  cost?: AccountBookCost
}

/** The service has the cost as it is now, and would refuse a claim with the former one. Every open claim hears of it. */
export const tellCostChanged = (id: number, cost?: AccountBookCost) => emitEvent('costChanged', { id, cost })
export const onCostChanged = (listener: (change: CostChange) => void) => onEvent('costChanged', listener)
