import { navigateTo } from '@/kit/page'
import { type AllowanceRecord, costSourceTypes } from '@/common/endpoints/bills/costs'
import { handOver } from '@/common/handOver'

export const allowanceEditor = '/pages/bill/travel-subsidy/edit-cost'
export const isAllowance = ({ SourceType }: { SourceType?: number }) =>
  SourceType === costSourceTypes.subsidy || SourceType === costSourceTypes.mileage

/** For the editor of a subsidy (`type` 1) or mileage (2) cost, which takes it when it shows: the records of its cost. */
export const getTravelSubsidy = handOver<{ list: AllowanceRecord[], type: number }>()

/** From that editor, for the list that it opens as its picker. The records that a cost has on the service are not among those listed. */
export const getCurrentTravelSubsidy = handOver<{
  /** Chosen, but not saved yet. */
  idList: AllowanceRecord['id'][]
  from: 'edit-cost'
  costId: number | null
  travelBillNo: number | string
}>()

/** Opens the editor with a new cost of these records. */
export function createCostFrom(type: number, list: AllowanceRecord[], open = navigateTo) {
  getTravelSubsidy.put({ list, type })
  open(allowanceEditor, { from: 'detail', resourceType: type })
}
