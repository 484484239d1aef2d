import { DelInvoiceTitleInfo, GetInvoiceTitleList } from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { choiceListMixin } from '@/mixins/invoices/choiceList'
import { keepTitle } from '@/mixins/invoices/handOver'

export const InvoiceTitleListPage = () => choiceListMixin({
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
})
