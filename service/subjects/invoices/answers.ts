import { GetInvoiceTitleInfo, SubmitInvoiceTitleInfo } from '../../../src/common/endpoints/invoices/titles'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { invoiceTitlesOf } from './titles'

const findTitle = (world: World, { person }: Member, Tid: string) =>
  invoiceTitlesOf(world).find(kept => kept.Tid === Tid && kept.phone === person.phone)

answer(GetInvoiceTitleInfo, ({ Tid }, { world, member }) => {
  const kept = findTitle(world, member, Tid)
  return kept ? okFields({ TitleInfo: kept.title }) : refuse('发票抬头不存在')
})

answer(SubmitInvoiceTitleInfo, (params, { world, member }) => {
  const { Tid, Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum } = params
  if (!Title || (Type === 2 && !(RegisterAddress && CompanyTel && RegisterBank && BankNum))) return refuse('请填写完整的发票抬头')
  if (Type > 0 && !/^[0-9A-Z]{15,20}$/.test(No ?? '')) return refuse('请输入正确的税号')

  const title = { Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum }
  if (!Tid) invoiceTitlesOf(world).push({ Tid: String(invoiceTitlesOf(world).length + 1), phone: member.person.phone, title })
  else {
    const kept = findTitle(world, member, Tid)
    if (!kept) return refuse('发票抬头不存在')
    kept.title = title
  }
  return ok()
})
