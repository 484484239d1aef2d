import type { PageRequest } from '../../../src/common/endpoints/invoices/settlement'
import {
  deleteMemberInvoiceApi,
  type MemberInvoiceTitle,
  pageMemberInvoiceApi,
  saveMemberInvoiceApi,
  titleKinds,
} from '../../../src/common/endpoints/invoices/titles'
import { answer, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { memberPart } from '../members/members'
import { people } from '../members/people'
import { isTaxNumber, newId, noSuchTitle } from './titles'

export const resultsOf = <Row>(rows: Row[], { pageIndex, pageSize }: PageRequest) =>
  ({ total: rows.length, pages: Math.ceil(rows.length / pageSize), results: pageOf(rows, pageIndex, pageSize) })

/** The titles for electronic invoices that a member keeps in one enterprise, by their id. */
export const memberTitlesOf = memberPart((_, { person, enterprise }) => {
  const email = 'finance@example.com'
  const company = {
    invoiceTitle: enterprise.index.EnterpriseName,
    invoiceTax: `91310000MA1K00${enterprise.index.EnterpriseId}`,
    companyAddress: '上海市静安区南京西路966号',
    companyPhone: person.phone,
    companyBankName: '招商银行静安支行',
  }
  const titles: MemberInvoiceTitle[] = person === people.treasurer
    ? [{ id: 1, type: titleKinds.person, invoiceTitle: person.name, email }, { id: 2, type: titleKinds.company, email, ...company }]
    : []
  return new Map(titles.map(title => [title.id, title]))
})

answer(pageMemberInvoiceApi, (params, { world, member }) =>
  ok(resultsOf([...memberTitlesOf(world, member).values()].filter(({ type }) => !params.type || type === params.type).reverse(), params)))

answer(saveMemberInvoiceApi, (params, { world, member }) => {
  const { type, invoiceTitle, email, invoiceTax, companyAddress, companyPhone, companyBankName } = params
  const titles = memberTitlesOf(world, member)
  if (params.id && !titles.has(params.id)) return refuse(noSuchTitle)
  if (!invoiceTitle.trim()) return refuse('发票抬头不能为空')
  if (type === titleKinds.company && !isTaxNumber(invoiceTax)) return refuse('请输入正确的税号')
  const id = params.id || newId(world)
  titles.set(id, { id, type, invoiceTitle, email, invoiceTax, companyAddress, companyPhone, companyBankName })
  return ok()
})

answer(deleteMemberInvoiceApi, ({ id }, { world, member }) => memberTitlesOf(world, member).delete(id) ? ok() : refuse(noSuchTitle))
