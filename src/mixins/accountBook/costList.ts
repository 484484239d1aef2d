import type { CostListParams, CostRow } from '@/common/endpoints/bills/costs'
import { pageListMixin } from '@/mixins/lists/pageList'
import type { CostModule } from './modules'

const Size = 15

type Filter = Omit<CostListParams, 'Page'>

export async function fetchCostPage(module: CostModule, filter: Filter, Index: number) {
  const { List, PageInfo } = await module.fetchCosts({ ...filter, Page: { Index, Size } })
  const [rows, total] = [List ?? [], PageInfo?.DataCount ?? 0]
  return { rows, total, isLast: !rows.length || (Index - 1) * Size + rows.length >= total }
}

export const costListMixin = (module: CostModule, filter: () => Filter) =>
  pageListMixin<CostRow>('CostId', index => fetchCostPage(module, filter(), index))

type Belonging = Pick<CostRow, 'ApplySerialNo'>

/** The application of the first cost that has one. */
export const anchorOf = (costs: Belonging[]) => costs.find(({ ApplySerialNo }) => ApplySerialNo)?.ApplySerialNo || ''

/** Costs of one application go together with those of none. */
export const fits = ({ ApplySerialNo }: Belonging, anchor: string) => !anchor || !ApplySerialNo || ApplySerialNo === anchor
