import { gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import { type AllowanceRecord, costSourceTypes } from '@/common/endpoints/bills/costs'

export const allowanceEditor = '/pages/bill/travel-subsidy/edit-cost'
export const isAllowance = ({ SourceType }: { SourceType?: number }) =>
  SourceType === costSourceTypes.subsidy || SourceType === costSourceTypes.mileage

/** With which a new cost begins: records of a subsidy (`type` 1) or mileage (2). */
export const chosenAllowances = gift<{ list: AllowanceRecord[], type: number }>('allowances')

/** What an editor tells the list that it opens as its picker. The records that a cost has on the service are not among those listed. */
export interface WantedAllowances {
  /** Chosen, but not saved yet. */
  idList: AllowanceRecord['id'][]
  costId: number | null
  travelBillNo: number | string
}

/** Opens the editor with a new cost of these records. */
export const createCostFrom = (type: number, list: AllowanceRecord[], open = navigateTo) =>
  chosenAllowances.give({ list, type }, () => open(allowanceEditor, { from: 'detail', resourceType: type }))
