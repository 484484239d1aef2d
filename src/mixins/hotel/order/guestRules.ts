import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { personKey } from '@/mixins/travellers/person'

export interface Guest extends PassengerRecord {
  IsCanBook?: boolean
  /** What the check of the travel standard objects to, if anything. */
  BookMsg?: string
}

export interface GuestRoom {
  /** Its place, from 1. */
  roomId: number
  personList: Guest[]
}

export const nameOf = ({ Name, EFirstName, ElastName }: Guest) => Name || (EFirstName && ElastName ? `${EFirstName}/${ElastName}` : '')

export const isSamePerson = (one: NamedTraveller) => (other: NamedTraveller) => personKey(one) === personKey(other)

export const isSameParty = (before: Guest[], after: Guest[]) =>
  before.length === after.length && after.every(guest => before.some(isSamePerson(guest)))

/** A guest as the traveller picker takes him. */
export function forPicker(guest: Guest): PassengerRecord {
  const { Id, CustomerId, Name, EFirstName = '', ElastName = '', IdentityInfos } = guest
  const { IdentityName = '', IdentityNo = '', IdentityId = 0, IdentityType = 0, IdentityIndex, _asOf } = guest
  const identity = { IdentityInfos, IdentityName, IdentityNo, IdentityId, IdentityType, IdentityIndex }
  const englishName = EFirstName && ElastName && `${EFirstName}/${ElastName}`
  return { Id: Id || 0, CustomerId, Name, CustomerName: Name, EFirstName, ElastName, englishName, ...identity, _asOf }
}
