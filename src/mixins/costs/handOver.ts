import type { CostItem } from '@/common/endpoints/costs/costModules'

/** What one traveller has in one cost field. */
export interface CostChoice {
  modelCode: string
  memberId: string
  memberName?: string
  selected: CostItem[]
}

export const asSelection = (items: CostItem[]): CostItem[] =>
  items.map(({ id, selectCode, selectName }) => ({ id: id ?? 0, selectCode: selectCode ?? '', selectName: selectName ?? '' }))
