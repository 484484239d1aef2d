import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, usePage } from '@/kit/page'
import { HotelInvoiceApply } from '@/common/endpoints/hotel/order'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { checkPhone } from '@/common/utils/text'
import { promise } from '@/mixins/common/commitment'
import { submitMixin } from '@/mixins/common/pageRequests'
import { choiceNow } from '@/mixins/invoices/choiceList'
import { titleChoices } from '@/mixins/invoices/choices'
import type { ChosenTitle } from '@/mixins/invoices/handOver'
import { pickerPage, takeAskedRow } from '@/mixins/pickers/picker'

declare module '@/common/settings' {
  interface Settings {
    /** Chosen last for a stay's invoice. */
    invoiceTitle?: ChosenTitle
    /** Saved last with such a title for an order form. */
    invoiceTitlePhone?: string
  }
}

/** The title and mobile number for a stay's invoice: kept for the order form, or sent at once for an order that exists. */
export function HotelInvoiceInfoPage() {
  const { source, serialNo = '' } = usePage().query
  const { current, answer } = takeAskedRow<ChosenTitle>()
  const last = GetSettings()
  const state = reactive({ invoiceDetail: current ?? last.invoiceTitle, phone: current?.Mobile ?? last.invoiceTitlePhone ?? '' })
  Object.assign(state, draft('title', () => state)())
  const openTitles = pickerPage<ChosenTitle, string>('/pages/invoice/title/title', 'title', (invoiceTitle) => {
    state.invoiceDetail = invoiceTitle
    changeSettings({ invoiceTitle })
  })

  async function apply({ Tid: InvoiceTitleId, Title: InvoiceTitle, No: InvoiceTaxNum }: ChosenTitle, Mobile: string) {
    const params = { OrderSerialNos: [serialNo], InvoiceTitleId, InvoiceTitle, InvoiceTaxNum, Mobile }
    const reply = await $request({ apiName: HotelInvoiceApply, params })
    if (!reply.Data?.IsApplySuccess) throw reply
  }

  const { submit } = submitMixin()
  async function save() {
    const isKept = promise(() => ({ 发票抬头: state.invoiceDetail?.Title, 税号: state.invoiceDetail?.No }))
    const { invoiceDetail: title, phone: Mobile } = state
    if (!title?.Tid) return Toast('请选择发票抬头')
    if (!Mobile) return Toast('请输入手机号')
    if (!checkPhone(Mobile)) return Toast('请输入正确的手机号')
    // It may have been chosen long ago.
    if (!await submit(async () => (state.invoiceDetail = await choiceNow(titleChoices, title.Tid))) || !await isKept()) return
    if (source !== 'orderDetail') {
      changeSettings({ invoiceTitle: state.invoiceDetail, invoiceTitlePhone: Mobile })
      answer({ ...state.invoiceDetail!, Mobile })
    }
    else if (await submit(() => apply(state.invoiceDetail!, Mobile))) Toast('申请成功')
    else return
    navigateBack()
  }

  return reactive({ ...toRefs(state), toInvoiceTitle: () => openTitles(state.invoiceDetail?.Tid), save })
}
