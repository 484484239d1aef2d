import { DelMailInfo, GetMailList, type ListedMail } from '@/common/endpoints/invoices/mail'
import { DelInvoiceTitleInfo, GetInvoiceTitleList } from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import type { ChoiceKind } from './choiceList'
import { asChosen, type ChosenTitle } from './handOver'

export const titleChoices: ChoiceKind<ChosenTitle> = {
  noun: '发票抬头',
  emptyText: '暂无常用发票信息',
  editor: '/pages/invoice/title/addTitle',
  idKey: 'tid',
  async fetch(Page) {
    const { TitleList } = await $request({ apiName: GetInvoiceTitleList, params: { Page } })
    return (TitleList ?? []).map((title) => {
      const value = asChosen(title)
      return { id: value.Tid, name: value.Title, note: title.Type ? `税号 ${value.No}` : '', value }
    })
  },
  remove: Tid => $request({ apiName: DelInvoiceTitleInfo, params: { Tid } }),
}

export const addressChoices: ChoiceKind<ListedMail> = {
  noun: '配送地址',
  emptyText: '暂无常用配送地址',
  editor: '/pages/invoice/address/addAddress',
  idKey: 'mid',
  async fetch(Page) {
    const { MailList } = await $request({ apiName: GetMailList, params: { Page } })
    return (MailList ?? []).map(({ Mid, Contact, Address }) =>
      ({ id: Mid, name: Contact, note: Address, value: { Mid, Contact, Address } }))
  },
  remove: Mid => $request({ apiName: DelMailInfo, params: { Mid } }),
}
