import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { answer, ok, okFields, refuse } from './answer'
import type { Member, World } from './world'

const findTitle = (world: World, { person }: Member, Tid: string) =>
  world.invoiceTitles.find(kept => kept.Tid === Tid && kept.phone === person.phone)

answer(b2bEndpoints.GetInvoiceTitleInfo, ({ Tid }, { world, member }) => {
  const kept = findTitle(world, member, Tid)
  return kept ? okFields({ TitleInfo: kept.title }) : refuse('发票抬头不存在')
})

answer(b2bEndpoints.SubmitInvoiceTitleInfo, ({ Tid, Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum }, { world, member }) => {
  if (!Title || (Type === 2 && !(RegisterAddress && CompanyTel && RegisterBank && BankNum))) return refuse('请填写完整的发票抬头')
  if (Type > 0 && !/^[0-9A-Z]{15,20}$/.test(No ?? '')) return refuse('请输入正确的税号')

  const title = { Type, Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum }
  if (!Tid) world.invoiceTitles.push({ Tid: String(world.invoiceTitles.length + 1), phone: member.person.phone, title })
  else {
    const kept = findTitle(world, member, Tid)
    if (!kept) return refuse('发票抬头不存在')
    kept.title = title
  }
  return ok()
})
