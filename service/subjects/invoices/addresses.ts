/*
 * Keeps the mailing addresses of each member and answers the endpoints that list, read, save and
 * delete them. All go through `addressesOf`, whose map is changed in place, so a saved address
 * appears in the next list. The accountant starts with the office, other members with nothing.
 */
import {
  DelMailInfo,
  GetMailInfo,
  GetMailList,
  type MailInfo,
  SubmitMailInfo,
} from '../../../src/common/endpoints/invoices/mail'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { regionWithIds } from '../cities/districts'
import { memberPart } from '../members/members'
import { people } from '../members/people'
import { newId } from './titles'

export const officeAddress: MailInfo = {
  ...regionWithIds(201, 20105)!,
  ContactName: people.accountant.name,
  ContactPhone: people.accountant.phone,
  Address: '世纪大道100号18层',
}

/** By their `Mid`. */
export const addressesOf = memberPart((_, { person }) => new Map(person === people.accountant ? [['1', officeAddress]] : []))

/**
 * Names the province only if it differs from the city, so that a city that is its own province is
 * not written twice.
 */
export const fullAddress = ({ ProvinceName, CityName, DisAreaName = '', Address }: MailInfo) =>
  (ProvinceName === CityName ? '' : ProvinceName) + CityName + DisAreaName + Address

export const noSuchAddress = '配送地址不存在'

answer(GetMailList, ({ Page }, { world, member }) => okFields({
  MailList: [...addressesOf(world, member)]
    .slice(0, Page.Size)
    .map(([Mid, mail]) => ({ Mid, Contact: mail.ContactName, Address: fullAddress(mail) })),
}))

answer(GetMailInfo, ({ Mid }, { world, member }) => {
  const MailInfo = addressesOf(world, member).get(Mid)
  return MailInfo ? okFields({ MailInfo }) : refuse(noSuchAddress)
})

answer(SubmitMailInfo, ({ Mid, ContactName, ContactPhone, CityId, DisAreaId, Address }, { world, member }) => {
  const addresses = addressesOf(world, member)
  const region = regionWithIds(CityId, DisAreaId)
  // An empty `Mid` asks for a new address, while an unknown one is refused rather than created.
  // All checks precede the change, so a refusal leaves the map as it was.
  if (Mid && !addresses.has(Mid)) return refuse(noSuchAddress)
  if (!region) return refuse('所在地区有误')
  // Blanks alone do not count as a name or address, though the texts are stored untrimmed. The
  // phone must be a 1 and ten more digits.
  if (!ContactName.trim() || !Address.trim() || !/^1\d{10}$/.test(ContactPhone)) return refuse('请填写完整的收件信息')
  // Saving under an existing key keeps its place in the list; a new address goes to the end.
  addresses.set(Mid || String(newId(world)), { ...region, ContactName, ContactPhone, Address })
  return ok()
})

answer(DelMailInfo, ({ Mid }, { world, member }) => addressesOf(world, member).delete(Mid) ? ok() : refuse(noSuchAddress))
