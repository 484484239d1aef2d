/*
 * Lists, reads, saves and deletes invoice titles. The titles of all members share one array in the
 * world, so the list filters by the member's phone and the others look a title up through
 * `findTitle` with the member.
 */
import {
  DelInvoiceTitleInfo,
  GetInvoiceTitleInfo,
  GetInvoiceTitleList,
  SubmitInvoiceTitleInfo,
} from '../../../src/common/endpoints/invoices/titles'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { findTitle, invoiceTitlesOf, isTaxNumber, newId, noSuchTitle } from './titles'

answer(GetInvoiceTitleList, ({ Page }, { world, member }) => okFields({
  TitleList: invoiceTitlesOf(world)
    .filter(({ phone }) => phone === member.person.phone)
    .slice(0, Page.Size)
    .map(({ Tid, title }) => ({ Tid, ...title })),
}))

answer(DelInvoiceTitleInfo, ({ Tid }, { world, member }) => {
  const kept = findTitle(world, member, Tid)
  if (!kept) return refuse(noSuchTitle)
  // Removal is by identity, so `findTitle` must return the very object in the array. For a copy
  // `indexOf` would give -1 and `splice` would remove the last title instead.
  invoiceTitlesOf(world).splice(invoiceTitlesOf(world).indexOf(kept), 1)
  return ok()
})

answer(GetInvoiceTitleInfo, ({ Tid }, { world, member }) => {
  const kept = findTitle(world, member, Tid)
  return kept ? okFields({ TitleInfo: kept.title }) : refuse(noSuchTitle)
})

answer(SubmitInvoiceTitleInfo, (params, { world, member }) => {
  const { Tid, Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum } = params
  // Type 2 needs the address, telephone, bank and account as well; other types may leave them
  // empty.
  if (!Title || (Type === 2 && !(RegisterAddress && CompanyTel && RegisterBank && BankNum))) return refuse('请填写完整的发票抬头')
  // Type 0 passes without a tax number.
  if (Type > 0 && !isTaxNumber(No)) return refuse('请输入正确的税号')

  const title = { Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum }
  if (!Tid) invoiceTitlesOf(world).push({ Tid: String(newId(world)), phone: member.person.phone, title })
  else {
    // Replaces the whole title, so fields left out are not kept from before, while `Tid` and the
    // owner's phone stay.
    const kept = findTitle(world, member, Tid)
    if (!kept) return refuse(noSuchTitle)
    kept.title = title
  }
  return ok()
})
