import { DelInvoiceTitleInfo, GetInvoiceTitleList } from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { changeSettings, shownSettings } from '@/common/settings'
import { choiceListMixin } from '@/mixins/invoices/choiceList'

export const InvoiceTitleListPage = () => choiceListMixin({
  noun: '发票抬头',
  emptyText: '暂无常用发票信息',
  editor: '/pages/invoice/title/addTitle',
  idKey: 'tid',
  chosenId: () => shownSettings.value.invoiceTitle?.Tid,
  async fetch(Page) {
    const { TitleList } = await $request({ apiName: GetInvoiceTitleList, params: { Page } })
    return (TitleList ?? []).map(({ Tid, Title, Type, No = '' }) => ({
      id: Tid,
      name: Title,
      note: Type ? `税号 ${No}` : '',
      keep: () => changeSettings({ invoiceTitle: { Tid, Title, No: Type ? No : '' } }),
    }))
  },
  remove: Tid => $request({ apiName: DelInvoiceTitleInfo, params: { Tid } }),
})
