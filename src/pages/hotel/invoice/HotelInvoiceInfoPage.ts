import { computed, reactive, ref, type Ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, navigateTo, usePage } from '@/kit/page'
import { HotelInvoiceApply } from '@/common/endpoints/hotel/order'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { checkPhone } from '@/common/utils/text'
import { promise } from '@/mixins/common/commitment'
import { submitMixin } from '@/mixins/common/pageRequests'
import { renewChoice } from '@/mixins/invoices/choiceList'
import { titleChoices } from '@/mixins/invoices/choices'
import type { ChosenTitle } from '@/mixins/invoices/handOver'

/** The title and mobile number for a stay's invoice: kept for the order form, or sent at once for an order that exists. */
export function HotelInvoiceInfoPage() {
  const { source, serialNo = '' } = usePage().query
  const invoiceDetail = computed(() => shownSettings.value.invoiceTitle)
  const phone: Ref<string> = ref(draft('phone', () => phone.value)() ?? GetSettings().invoiceTitlePhone ?? '')

  async function apply({ Tid: InvoiceTitleId, Title: InvoiceTitle, No: InvoiceTaxNum }: ChosenTitle, Mobile: string) {
    const params = { OrderSerialNos: [serialNo], InvoiceTitleId, InvoiceTitle, InvoiceTaxNum, Mobile }
    const reply = await $request({ apiName: HotelInvoiceApply, params })
    if (!reply.Data?.IsApplySuccess) throw reply
  }

  const { submit } = submitMixin()
  async function save() {
    const isKept = promise(() => ({ 发票抬头: invoiceDetail.value?.Title, 税号: invoiceDetail.value?.No }))
    const title = invoiceDetail.value
    const Mobile = phone.value
    if (!title?.Tid) return Toast('请选择发票抬头')
    if (!Mobile) return Toast('请输入手机号')
    if (!checkPhone(Mobile)) return Toast('请输入正确的手机号')
    if (source !== 'orderDetail') changeSettings({ invoiceTitle: { ...title, Mobile }, invoiceTitlePhone: Mobile })
    else if (!await submit(() => renewChoice(titleChoices)) || !await isKept()) return
    else if (await submit(() => apply(invoiceDetail.value!, Mobile))) Toast('申请成功')
    else return
    navigateBack()
  }

  return reactive({ invoiceDetail, phone, toInvoiceTitle: () => navigateTo('/pages/invoice/title/title'), save })
}
