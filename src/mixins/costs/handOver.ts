import { navigateTo } from '@/kit/page'
import type { CostItem } from '@/common/endpoints/costs/costModules'
import type { FinanceReason } from '@/common/endpoints/costs/financeReasons'
import { handOver } from '@/common/handOver'

declare module '@/kit/events' {
  interface PageEvents {
    /** The cost picker has left its answer. */
    handleSelectedBack: void
  }
}

declare module '@/common/settings' {
  interface Settings {
    /** What the line holds for which the cost picker opens. */
    costModuleSelect?: CostItem[]
    FinanceReason?: Partial<FinanceReason> | null
  }
}

/** What one traveller has in one cost field. */
export interface CostChoice {
  modelCode: string
  memberId: string
  selected: CostItem[]
}

/** The cost picker's answer. A form that was reloaded under it takes it when it shows. */
export const chosenCost = handOver<CostChoice>()

export const asSelection = (items: CostItem[]): CostItem[] =>
  items.map(({ id, selectCode, selectName }) => ({ id: id ?? 0, selectCode: selectCode ?? '', selectName: selectName ?? '' }))

/** The choice comes back in the settings record's `FinanceReason`. */
export const chooseFinanceReason = (productType: number, checkReasonId = 0) =>
  navigateTo('/components/financeWriteOrder/checkFinanceReason', { productType, checkReasonId })
