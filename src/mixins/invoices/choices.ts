import { DelMailInfo, GetMailList } from '@/common/endpoints/invoices/mail'
import { DelInvoiceTitleInfo, GetInvoiceTitleList } from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { changeSettings, shownSettings } from '@/common/settings'
import type { ChoiceKind } from './choiceList'
import { keepTitle } from './handOver'

export const titleChoices: ChoiceKind = {
  noun: '发票抬头',
  emptyText: '暂无常用发票信息',
  editor: '/pages/invoice/title/addTitle',
  idKey: 'tid',
  chosenId: () => shownSettings.value.invoiceTitle?.Tid,
  async fetch(Page) {
    const { TitleList } = await $request({ apiName: GetInvoiceTitleList, params: { Page } })
    return (TitleList ?? []).map((title) => {
      const { Tid, Title, Type, No = '' } = title
      return { id: Tid, name: Title, note: Type ? `税号 ${No}` : '', keep: () => keepTitle(title) }
    })
  },
  remove: Tid => $request({ apiName: DelInvoiceTitleInfo, params: { Tid } }),
}

export const addressChoices: ChoiceKind = {
  noun: '配送地址',
  emptyText: '暂无常用配送地址',
  editor: '/pages/invoice/address/addAddress',
  idKey: 'mid',
  chosenId: () => shownSettings.value.invoiceAddress?.Mid,
  async fetch(Page) {
    const { MailList } = await $request({ apiName: GetMailList, params: { Page } })
    return (MailList ?? []).map(({ Mid, Contact, Address }) =>
      ({ id: Mid, name: Contact, note: Address, keep: () => changeSettings({ invoiceAddress: { Mid, Contact, Address } }) }))
  },
  remove: Mid => $request({ apiName: DelMailInfo, params: { Mid } }),
}
