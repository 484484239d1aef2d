import type { CheckedTraveller, NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'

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

/** Employees without a traveller's record all have the `Id` 0, and so have guests who were typed in. */
export const keyOf = ({ Id, CustomerId, Name }: NamedTraveller) => CustomerId || String(Id || Name)

export const isSamePerson = (one: NamedTraveller) => (other: NamedTraveller) => keyOf(one) === keyOf(other)

export const isSameParty = (before: Guest[], after: Guest[]) =>
  before.length === after.length && after.every(guest => before.some(isSamePerson(guest)))

/** The guest with what the check of the travel standard says of him now. What others have said stays. */
export function withVerdict(guest: Guest, verdicts: CheckedTraveller[]): Guest {
  const saidByOthers = guest.Message !== guest.BookMsg && guest.Message
  const { NeedTravelForm = 0, IsCanBook, BookMsg = '' } = verdicts.find(({ CustomerId }) => CustomerId && CustomerId === guest.CustomerId)
    ?? { IsCanBook: true }
  return { ...guest, NeedTravelForm, IsCanBook, BookMsg, Message: saidByOthers || BookMsg }
}

/** A guest as the traveller picker takes him. */
export function forPicker(guest: Guest): PassengerRecord {
  const { Id, CustomerId, Name, EFirstName = '', ElastName = '', IdentityInfos } = guest
  const { IdentityName = '', IdentityNo = '', IdentityId = 0, IdentityType = 0, IdentityIndex } = guest
  const identity = { IdentityInfos, IdentityName, IdentityNo, IdentityId, IdentityType, IdentityIndex }
  return { Id: Id || 0, CustomerId, Name, CustomerName: Name, englishName: `${EFirstName}/${ElastName}`, ...identity }
}
