import { isSameId } from '@/common/endpoint'
import type { ChargedCenter, TravellerCostCenters } from '@/common/endpoints/bills/create'
import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { IdentityInfo } from '@/common/endpoints/travellers/identity'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { removeFormatStr } from '@/common/utils/text'
import { personKey, type PersonKey } from '@/mixins/travellers/person'

/** Whom a picker has left, and whether they are others. The same people keep what the checks have said of them, but no certificate. */
export function taken<Person extends NamedTraveller & Partial<IdentityInfo> & Pick<PassengerRecord, '_asOf'>>(
  chosen: Person[],
  held: Person[],
) {
  const areOthers = chosen.map(personKey).join() !== held.map(personKey).join()
  const known = held.map(({ IdentityId, IdentityType, IdentityName, IdentityNo, _asOf, ...known }) => known)
  return { areOthers, people: areOthers ? chosen : chosen.map((one, place) => ({ ...known[place], ...one })) }
}

/** Whom a reply means: it may name an employee by either id. Without a traveller's record he has the `Id` 0, which says nothing. */
export const isSameTraveller = (one: NamedTraveller) => (other: NamedTraveller) =>
  (!!one.CustomerId && isSameId(one.CustomerId, other.CustomerId))
  || (!!one.Id && isSameId(one.Id, other.Id))
  || (![one, other].some(({ Id, CustomerId }) => Id || CustomerId) && !!one.Name && one.Name === other.Name)

// ---- over the standard

/** What the travel standard says of one passenger or one room, with the reasons given for it. */
export interface OverRecord extends CheckedTraveller {
  /** Whom it judges. */
  people: PersonKey[]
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

export const passengerRecord = (verdict: CheckedTraveller, passengers: NamedTraveller[]): OverRecord => ({
  ...verdict,
  people: [personKey(passengers.find(isSameTraveller(verdict)) ?? verdict)],
  CustomerIds: [verdict.CustomerId ?? ''],
  CustomerNames: verdict.Name ?? '',
})

/** A reason survives a new check while the same people are still over the standard, with the same leg or in the same room. */
export function withReasons(record: OverRecord, earlier: OverRecord[]): OverRecord {
  const same = earlier.find(({ RoomId, people }) => isSameId(RoomId, record.RoomId) && String(people) === String(record.people))
  return {
    ...record,
    writeOverReason: (record.IsOver && same?.writeOverReason) || '',
    backWriteOverReason: (record.IsBackOver && same?.backWriteOverReason) || '',
  }
}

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

type CostBearer = NamedTraveller & { CustomerName?: string }

/** What the user has chosen, by traveller. */
export type OwnCenters = Partial<Record<PersonKey, ChargedCenter>>

/** The enterprise has fixed it for the traveller. */
const fixedCenter = 4
export const noCostCenter = '请选择成本中心'

/** One entry for each traveller: a fixed centre, else his own choice, else the service's first. */
export const chargedCenters = (travellers: CostBearer[], offered: TravellerCostCenters[], own: OwnCenters, none = noCostCenter) =>
  travellers.map((traveller): TravelCostCenter => {
    const isHis = isSameTraveller(traveller)
    const [proposed] = offered.find(({ CustomerId, PassengerId }) => isHis({ CustomerId, Id: PassengerId }))?.CostCenterList ?? []
    const isFixed = proposed?.CostCenterType === fixedCenter
    const center = isFixed ? proposed : own[personKey(traveller)] ?? proposed
    return {
      CustomerName: traveller.Name || traveller.CustomerName || '',
      CustomerId: traveller.CustomerId ?? '',
      Id: traveller.Id ?? 0,
      isSelect: !!center,
      isCanSelect: !isFixed,
      CostCenterId: center?.CostCenterId ?? 0,
      CostCenterType: center?.CostCenterType ?? 0,
      CostCenterName: center?.CostCenterName ?? none,
    }
  })
