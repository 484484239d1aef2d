import { navigateTo } from '@/kit/page'
import type { CostItem } from '@/common/endpoints/costs/costModules'
import type { FinanceReason } from '@/common/endpoints/costs/financeReasons'

declare module '@/kit/events' {
  interface PageEvents {
    /** The cost picker's answer. */
    handleSelectedBack: CostChoice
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

export const asSelection = (items: CostItem[]): CostItem[] =>
  items.map(({ id, selectCode, selectName }) => ({ id: id ?? 0, selectCode: selectCode ?? '', selectName: selectName ?? '' }))

/** The choice comes back in the settings record's `FinanceReason`. */
export const chooseFinanceReason = (productType: number, checkReasonId = 0) =>
  navigateTo('/components/financeWriteOrder/checkFinanceReason', { productType, checkReasonId })
