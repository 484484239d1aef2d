import type { ChargedCenter, TravellerCostCenters } from '@/common/endpoints/bills/create'
import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import { removeFormatStr } from '@/common/utils/text'

export const equar = (one: unknown[], other: unknown[]) => one.length === other.length && one.every((value, at) => value === other[at])

/** Whether both lists hold the same values under the key, in the same order. */
export const checkQquar = <Entry>(one: Entry[] = [], other: Entry[] = [], key: keyof Entry) =>
  equar(one.map(entry => entry[key]), other.map(entry => entry[key]))

/** By either id. Employees without a traveller's record all have the `Id` 0, which says nothing. */
export const isSameTraveller = (one: NamedTraveller) => (other: NamedTraveller) =>
  (!!one.CustomerId && one.CustomerId === other.CustomerId)
  || (!!one.Id && one.Id === other.Id)
  || (![one, other].some(({ Id, CustomerId }) => Id || CustomerId) && !!one.Name && one.Name === other.Name)

// ---- over the standard

/** What the travel standard says of one passenger or one room, with the reasons given for it. */
export interface OverRecord extends CheckedTraveller {
  /** An empty one marks a person from outside the enterprise. */
  CustomerIds: string[]
  CustomerNames: string
  /** As typed, and as it goes with the order. */
  writeOverReason?: string
  overReasonInfo?: string
  /** The same for the flight back. */
  backWriteOverReason?: string
  backOverReasonInfo?: string
}

export const passengerRecord = (passenger: CheckedTraveller): OverRecord =>
  ({ ...passenger, CustomerIds: [passenger.CustomerId ?? ''], CustomerNames: passenger.Name ?? '' })

/** A reason survives a new check while its leg is still over the standard. */
export const withReasonsOf = (record: OverRecord, earlier?: OverRecord): OverRecord => ({
  ...record,
  writeOverReason: (record.IsOver && earlier?.writeOverReason) || '',
  backWriteOverReason: (record.IsBackOver && earlier?.backWriteOverReason) || '',
})

export const withCleanReasons = (record: OverRecord): OverRecord => ({
  ...record,
  overReasonInfo: removeFormatStr(record.writeOverReason).trim(),
  backOverReasonInfo: removeFormatStr(record.backWriteOverReason).trim(),
})

const reasonOf = ({ IsOver, overReasonInfo, IsBackOver, backOverReasonInfo }: OverRecord) =>
  (IsOver && overReasonInfo) || (IsBackOver && backOverReasonInfo) || ''

/** The first reason; with `needsAll` none while somebody who is over the standard has given none. */
export function summaryOf(records: OverRecord[], needsAll: boolean) {
  const reasons = records.filter(({ IsOver, IsBackOver }) => IsOver || IsBackOver).map(reasonOf)
  return needsAll && reasons.includes('') ? '' : reasons.find(Boolean) ?? ''
}

// ---- cost centres

export interface TravelCostCenter extends Required<ChargedCenter> {
  CustomerName: string
  CustomerId: string
  Id: number
  isSelect: boolean
  isCanSelect: boolean
}

export type CostBearer = NamedTraveller & { CustomerName?: string }

/** The enterprise has fixed it for the passenger. */
const fixedCenter = 4
export const noCostCenter = '请选择成本中心'

/** One entry for each passenger: a fixed centre, else what he had, else the service's first. */
export function validateCost(passengers: CostBearer[], offered: TravellerCostCenters[], earlier: TravelCostCenter[]) {
  return passengers.map(({ Name, CustomerName, CustomerId, Id }): TravelCostCenter => {
    const isHis = isSameTraveller({ Id, CustomerId })
    const offer = offered.find(({ CustomerId, PassengerId }) => isHis({ CustomerId, Id: PassengerId }))
    const { CostCenterId = 0, CostCenterType = 0, CostCenterName = noCostCenter } = offer?.CostCenterList?.[0] ?? {}
    const before = earlier.find(isHis)
    if (offer && before?.isSelect && ![before.CostCenterType, CostCenterType].includes(fixedCenter)) return before
    return {
      CustomerName: Name || CustomerName || '',
      CustomerId: CustomerId ?? '',
      Id: Id ?? 0,
      isSelect: !!offer?.CostCenterList?.length,
      isCanSelect: CostCenterType !== fixedCenter,
      CostCenterId,
      CostCenterType,
      CostCenterName,
    }
  })
}
