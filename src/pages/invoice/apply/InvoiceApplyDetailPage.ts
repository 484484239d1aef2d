import { computed, reactive, toRefs } from 'vue'
import { emitEvent } from '@/kit/events'
import { onShow, redirectTo } from '@/kit/page'
import { AddCustomerInvoice, GetInvoiceSubmitInfo, type InvoiceSubmitInfo, invoiceTypes } from '@/common/endpoints/invoices/invoices'
import { Loading, Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { promise } from '@/mixins/common/commitment'
import { creationMixin } from '@/mixins/common/creation'
import { loadingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { renewChoice } from '@/mixins/invoices/choiceList'
import { addressChoices, titleChoices } from '@/mixins/invoices/choices'
import { amountFacts } from '@/mixins/invoices/paper'
import { invoiceFee } from '@/mixins/payment/paidOrder'

/** The request for a paper invoice. Its delivery is paid at the cashier. */
export function InvoiceApplyDetailPage() {
  const { OrderSerialNoList = [], InvoiceType = invoiceTypes.company } = GetSettings()
  const state = reactive({ detailData: undefined as InvoiceSubmitInfo | undefined, failure: undefined as string | undefined })
  const invoiceTitle = computed(() => shownSettings.value.invoiceTitle)
  const invoiceAddress = computed(() => shownSettings.value.invoiceAddress)

  const { hideLoading } = loadingMixin()
  async function getDetail() {
    state.failure = undefined
    Loading()
    try {
      state.detailData = (await $request({ apiName: GetInvoiceSubmitInfo, params: { OrderSerialNoList, InvoiceType } })).Result
      state.failure = undefined
      hideLoading()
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
      发票抬头: invoiceTitle.value?.Title,
      税号: invoiceTitle.value?.No,
      收件人: invoiceAddress.value?.Contact,
      配送地址: invoiceAddress.value?.Address,
    }))
    if (!invoiceTitle.value?.Tid) return Toast('请选择发票抬头')
    if (!invoiceAddress.value?.Mid) return Toast('请选择配送地址')
    const isRead = await reading.submit(() => Promise.all([titleChoices, addressChoices].map(renewChoice)), '提交中...')
    if (!isRead || !await isKept()) return
    const params = { InvoiceOrders: OrderSerialNoList, InvoiceId: invoiceTitle.value.Tid, AddressId: invoiceAddress.value.Mid, InvoiceType }
    let serialNo = 0
    async function send() {
      serialNo = (await $request({ apiName: AddCustomerInvoice, params })).Result.Id
      emitEvent('invoiceRequested')
    }
    if (await sending.submit(send, '提交中...')) redirectTo('/pages/payment/pay/pay', { serialNo, productType: invoiceFee })
  }

  return reactive({ ...toRefs(state), invoiceTitle, invoiceAddress, amounts, getDetail, submit })
}
