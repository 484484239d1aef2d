import { GetResultState, isSameId } from '@/common/endpoint'
import { isUsable } from '@/common/endpoints/travellers/identity'
import type { IdentityInfo, Passenger, PassengerListReply, PassengerRecord } from '@/common/endpoints/travellers/passengers'

type Named = Partial<Pick<PassengerRecord, 'Id' | 'CustomerId' | 'CustomerName' | 'Name'>>

/** With another code than success, only a reply with a list is one. */
export const isList = (reply?: PassengerListReply): reply is PassengerListReply =>
  !!reply && (GetResultState(reply) || (reply.Code === '0001' && !!reply.Data))

/** An employee keeps his `CustomerId` when his record is made, or made anew. A name alone doesn't tell which employee is meant. */
export function isSameTraveller(one: Named, other: Named) {
  if (one.CustomerId && other.CustomerId) return isSameId(one.CustomerId, other.CustomerId)
  if (one.Id || other.Id) return isSameId(one.Id, other.Id)
  return !one.CustomerId && !other.CustomerId && (one.CustomerName || one.Name) === (other.CustomerName || other.Name)
}

/** The place of the first certificate that the booking takes. */
const usableIn = (certificates: IdentityInfo[]) => Math.max(0, certificates.findIndex(isUsable))

/** It has all that may have been emptied since an earlier copy was made, over which it is laid. */
export function asRecord({ EFirstName = '', ElastName = '', Phone = '', IdentityInfos = [], ...entry }: Passenger): PassengerRecord {
  const { Id, CustomerName } = entry
  const englishName = EFirstName && ElastName ? `${EFirstName}/${ElastName}` : ''
  const own = { Name: CustomerName, IdentityIndex: usableIn(IdentityInfos), ...((englishName || Id) && { englishName }) }
  return { ...entry, EFirstName, ElastName, Phone, IdentityInfos, ...own }
}

/** Those on the booking's travel application first. */
export const asRows = (entries: Passenger[] = []) =>
  entries.map(asRecord).sort((one, other) => Number(!!other.IsExternalPassenger) - Number(!!one.IsExternalPassenger))

/** Until he has been in the picker, only its id tells which one it is. */
export const certificateOf = ({ IdentityInfos, IdentityIndex, IdentityId }: PassengerRecord) =>
  IdentityInfos?.find((one, index) => IdentityIndex === undefined ? isSameId(one.IdentityId, IdentityId) : index === IdentityIndex)
  ?? IdentityInfos?.[0]

/** With the fields of the certificate that he books on. */
export function withCertificate(record: PassengerRecord): PassengerRecord {
  const certificate = certificateOf(record)
  if (!certificate) return record
  const { IdentityId, IdentityType, IdentityName, IdentityNo } = certificate
  return { ...record, IdentityId, IdentityType, IdentityName, IdentityNo }
}

/** A chosen traveller as the service knows him now, on the same certificate for as long as he has it and the booking takes it. */
export function refreshed(chosen: PassengerRecord, fresh: PassengerRecord): PassengerRecord {
  const { IdentityId, IdentityType, IdentityName, IdentityNo, ...withoutCertificate } = chosen
  const held = chosen.IdentityIndex === undefined ? { IdentityId, IdentityType } : certificateOf(chosen)
  const certificates = fresh.IdentityInfos ?? []
  const placeBy = (field: 'IdentityId' | 'IdentityType') =>
    certificates.findIndex(one => held?.[field] && isSameId(one[field], held[field]) && isUsable(one))
  // He has one of each type; one that the editor has just added had no id yet.
  const IdentityIndex = [placeBy('IdentityId'), placeBy('IdentityType')].find(place => place >= 0) ?? usableIn(certificates)
  return { ...(hasCertificates(chosen) ? withoutCertificate : chosen), Message: '', ...fresh, IdentityIndex }
}

/** Whoever a form has of its last order bears his certificates under another name. */
type Chosen = PassengerRecord & { IdentityList?: unknown }

/** Not who comes from the booker's own rail account: he is booked as the railway knows him. */
export const hasCertificates = ({ IdentityInfos, IdentityList }: Chosen) => !!(IdentityInfos || IdentityList)

/** A chosen traveller with his newest record, all of which is sent, and with what the checks have said of him. */
export function corrected(chosen: Chosen, fresh: PassengerRecord): Chosen {
  const { Usable, Message, Pop, NeedTravelForm, IsExternalPassenger, ...record } = fresh
  // He was asked for without the booking: which types it takes is known from the picker.
  const known = chosen.IdentityInfos ?? []
  const IdentityInfos = record.IdentityInfos?.map(one =>
    ({ ...one, IsOptional: known.find(({ IdentityType }) => isSameId(IdentityType, one.IdentityType))?.IsOptional }))
  const now = refreshed(chosen, { ...record, IdentityInfos })
  const certificate = certificateOf(now)
  // The last one that the booking takes may have been deleted.
  const isLost = !certificate || (!isUsable(certificate) && (known.some(isUsable) || !chosen.IdentityNo))
  const { IdentityId, IdentityType, IdentityName, IdentityNo }: Partial<IdentityInfo> = isLost ? {} : certificate
  return { ...now, IdentityId, IdentityType, IdentityName, IdentityNo, IdentityList: undefined, Message: chosen.Message }
}

export function isInOtherRoom(row: PassengerRecord, guests: PassengerRecord[]) {
  if (!row.CustomerName && !(row.EFirstName && row.ElastName)) return false
  return guests.some((guest) => {
    if (row.CustomerId && guest.CustomerId) return isSameTraveller(row, guest)
    if (row.Id) return isSameId(guest.Id, row.Id)
    return !!guest.EFirstName && (['EFirstName', 'ElastName', 'CustomerName'] as const).every(field => guest[field] === row[field])
  })
}
