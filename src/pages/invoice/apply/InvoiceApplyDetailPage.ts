import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { emitEvent } from '@/kit/events'
import { onShow, redirectTo } from '@/kit/page'
import { AddCustomerInvoice, GetInvoiceSubmitInfo, type InvoiceSubmitInfo, invoiceTypes } from '@/common/endpoints/invoices/invoices'
import type { ListedMail } from '@/common/endpoints/invoices/mail'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { promise } from '@/mixins/common/commitment'
import { creationMixin } from '@/mixins/common/creation'
import { submitMixin } from '@/mixins/common/pageRequests'
import { choiceNow } from '@/mixins/invoices/choiceList'
import { addressChoices, titleChoices } from '@/mixins/invoices/choices'
import { type ChosenTitle, ordersOnPaper } from '@/mixins/invoices/handOver'
import { amountFacts } from '@/mixins/invoices/paper'
import { invoiceFee } from '@/mixins/payment/paidOrder'
import { pickerPage } from '@/mixins/pickers/picker'

/** The request for a paper invoice. Its delivery is paid at the cashier. */
export function InvoiceApplyDetailPage() {
  const { OrderSerialNoList, InvoiceType } = ordersOnPaper.take() ?? { OrderSerialNoList: [], InvoiceType: invoiceTypes.company }
  const state = reactive({ detailData: undefined as InvoiceSubmitInfo | undefined, failure: undefined as string | undefined })
  const held = reactive({ invoiceTitle: undefined as ChosenTitle | undefined, invoiceAddress: undefined as ListedMail | undefined })
  Object.assign(held, draft('held', () => held)())
  const openTitles = pickerPage<ChosenTitle, string>('/pages/invoice/title/title', 'title', title => (held.invoiceTitle = title))
  const openAddresses = pickerPage<ListedMail, string>('/pages/invoice/address/address', 'address', mail => (held.invoiceAddress = mail))

  async function getDetail() {
    state.failure = undefined
    const params = { OrderSerialNoList, InvoiceType }
    try {
      state.detailData = (await covering(() => $request({ apiName: GetInvoiceSubmitInfo, params }))).Result
      state.failure = undefined
    }
    catch (error) {
      state.failure = failureText(error)
      throw error
    }
  }
  onShow(getDetail)

  const amounts = computed(() => {
    const info = state.detailData
    return amountFacts(
      [info?.HotelTotelPrice, info?.HotelServicePrice],
      [info?.FlightTotelPrice, info?.FlightServicePrice],
      [info?.CarTotelPrice, info?.CarServicePrice],
    )
  })

  const sending = creationMixin({ kind: 'paperInvoice', thing: '开票申请', list: '/pages/invoice/history/history' })
  const reading = submitMixin()
  async function submit() {
    const isKept = promise(() => ({
      发票抬头: held.invoiceTitle?.Title,
      税号: held.invoiceTitle?.No,
      收件人: held.invoiceAddress?.Contact,
      配送地址: held.invoiceAddress?.Address,
    }))
    const { Tid: InvoiceId } = held.invoiceTitle ?? {}
    const { Mid: AddressId } = held.invoiceAddress ?? {}
    if (!InvoiceId) return Toast('请选择发票抬头')
    if (!AddressId) return Toast('请选择配送地址')
    const isRead = await reading.submit(async () => {
      const [invoiceTitle, invoiceAddress] = await Promise.all([choiceNow(titleChoices, InvoiceId), choiceNow(addressChoices, AddressId)])
      Object.assign(held, { invoiceTitle, invoiceAddress })
    }, '提交中...')
    if (!isRead || !await isKept()) return
    const params = { InvoiceOrders: OrderSerialNoList, InvoiceId, AddressId, InvoiceType }
    let serialNo = 0
    async function send() {
      serialNo = (await $request({ apiName: AddCustomerInvoice, params })).Result.Id
      emitEvent('invoiceRequested')
    }
    if (await sending.submit(send, '提交中...')) redirectTo('/pages/payment/pay/pay', { serialNo, productType: invoiceFee })
  }

  return reactive({
    ...toRefs(state),
    ...toRefs(held),
    amounts,
    getDetail,
    toTitles: () => openTitles(held.invoiceTitle?.Tid),
    toAddresses: () => openAddresses(held.invoiceAddress?.Mid),
    submit,
  })
}
