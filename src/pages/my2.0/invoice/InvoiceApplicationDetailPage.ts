import { computed, reactive, ref } from 'vue'
import { navigateBack, navigateTo, onLoad, onShow } from '@/kit/page'
import { applySettlementOrderApi, previewSettlementOrderApi } from '@/common/endpoints/invoices/settlement'
import type { MemberInvoiceTitle } from '@/common/endpoints/invoices/titles'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { isValidEmail } from '@/common/utils/text'
import { promise } from '@/mixins/common/commitment'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { chosenTitle, memberTitleNow, ordersToInvoice, selectionOf } from '@/mixins/invoices/handOver'

/** The request for electronic invoices: its title, and the invoices into which the service splits the orders. */
export function InvoiceApplicationDetailPage() {
  const choice = ordersToInvoice.take()
  const { content: preview, failure, load } = openingMixin(async () =>
    choice && (await $request({ apiName: previewSettlementOrderApi, params: selectionOf(choice) })).data)
  const items = computed(() => preview.value?.invoiceItems ?? [])

  const title = ref<MemberInvoiceTitle>()
  const entries = useEntries()
  entries.keepAs('title', () => title.value, kept => (title.value = kept))
  onLoad(entries.resume)
  /** It may have been corrected or deleted since it was chosen, here or in another tab. */
  async function readTitle() {
    const held = title.value
    const now = held && await memberTitleNow(held.id, choice?.payCategory)
    if (title.value === held) title.value = now
  }
  let isNew = false
  chosenTitle.onGiven((chosen) => {
    title.value = chosen
    isNew = true
  })
  onShow(() => {
    // Whoever submits reads it again.
    if (!isNew) void readTitle().catch(() => {})
    isNew = false
  })

  const sending = creationMixin({ kind: 'invoice', thing: '开票申请', list: '/pages/my2.0/invoice/history' })
  const reading = submitMixin()
  async function submit() {
    const isKept = promise(() => ({ 发票抬头: title.value?.invoiceTitle, 税号: title.value?.invoiceTax, 邮箱: title.value?.email }))
    if (title.value && !await reading.submit(readTitle)) return
    if (!title.value) return Toast('请选择发票抬头')
    if (!await isKept()) return
    const { id, invoiceTitle, invoiceTax, email, companyAddress, companyPhone, companyBankName } = title.value
    if (email && !isValidEmail(email)) return Toast('请输入正确的邮箱地址')
    const buyer = { baseInvoiceId: id, invoiceTitle, invoiceTax, email, companyAddress, companyPhone, companyBankName }
    const params = { ...buyer, ...selectionOf(choice!), orderInvoiceId: preview.value?.orderInvoiceId ?? 0 }
    if (!await sending.submit(() => $request({ apiName: applySettlementOrderApi, params }))) return
    Toast('申请成功')
    navigateBack(2)
  }

  return reactive({
    /** None when the page is opened by its address. */
    orderCount: choice?.totalCount,
    title,
    items,
    failure,
    load,
    total: computed(() => sumYuan(...items.value.map(({ invoiceAmount }) => invoiceAmount)).toFixed(2)),
    goSelectInvoiceTitle: () => navigateTo('/pages/my2.0/invoice/titleList', { isCheckTitle: 1, payType: choice?.payCategory }),
    goPreviewOrders: () => ordersToInvoice.give(choice, () => navigateTo('/pages/my2.0/invoice/application', { isPreview: 1 })),
    submit,
  })
}
