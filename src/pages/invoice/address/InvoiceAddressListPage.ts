import { DelMailInfo, GetMailList } from '@/common/endpoints/invoices/mail'
import { $request } from '@/common/request'
import { changeSettings, shownSettings } from '@/common/settings'
import { choiceListMixin } from '@/mixins/invoices/choiceList'

export const InvoiceAddressListPage = () => choiceListMixin({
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
})
