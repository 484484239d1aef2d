import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onLoad, redirectTo, usePage } from '@/kit/page'
import type { MadeCost } from '@/common/endpoints/bills/costs'
import { type Invoice, invoiceErrors } from '@/common/endpoints/bills/invoices'
import { refusalText } from '@/common/refusals'
import type { AccountBookCost } from '@/common/travel/reimbursementDraft'
import { uploadedPictures } from '@/common/upload'
import { sumYuan } from '@/common/utils/money'
import { claimBelow } from '@/mixins/accountBook/draftCost'
import { nothingRecognised } from '@/mixins/accountBook/invoiceForm'
import { followCorrections } from '@/mixins/accountBook/invoiceHandOver'
import { membersCostModule } from '@/mixins/accountBook/modules'
import { tell } from '@/mixins/accountBook/questions'
import { creationMixin } from '@/mixins/common/creation'
import { isOrderUnderWay } from '@/mixins/orderForm/underWay'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'

const groupTitles = [
  [invoiceErrors.none, '可生成发票'],
  [invoiceErrors.wrong, '错误的发票'],
  [invoiceErrors.unreadable, '识别失败的发票'],
  [invoiceErrors.tooOld, '不符查验时间的发票'],
  [invoiceErrors.used, '无法导入的发票'],
  [invoiceErrors.void, '作废的发票'],
] as const

/** As the account book will have it: what the reply leaves out, its invoices tell. */
function asListed(cost: MadeCost, invoices: Invoice[]): AccountBookCost {
  const [invoice] = invoices
  return {
    ...cost,
    // It has no type yet, which a record with only the id doesn't tell.
    NeedPerfect: cost.NeedPerfect || !cost.CostType,
    PayAmount: cost.PayAmount || sumYuan(...invoices.map(({ TotalAmount }) => TotalAmount)),
    PayDate: cost.PayDate || invoice?.InvoiceDate,
    InvoiceDesc: cost.InvoiceDesc || invoice?.InvoiceTypeDesc,
    InvoiceDetailName: cost.InvoiceDetailName || invoice?.DetailName,
    InvoiceCount: cost.InvoiceCount || invoices.length,
  }
}

export function BillInvoiceIdentifyPage() {
  const page = usePage()
  const { from, useInvoice } = page.query
  const module = membersCostModule()
  const state = reactive({ failure: '', isLost: false, invoices: [] as Invoice[] })
  const withError = (type: number) => state.invoices.filter(({ ErrorType }) => ErrorType === type)
  const usable = computed(() => withError(invoiceErrors.none))
  const wantsInvoices = from === 'edit-cost'
  const kind = 'photographedCost'
  /** The last one may have been made: he decides whether there is to be another. */
  const isInDoubt = isOrderUnderWay(kind)
  const { submit } = creationMixin({ kind, thing: '费用', list: module.pages.book })
  const putInClaim = from === 'bill' ? claimBelow() : undefined
  const { choose } = chooseMixin(takeAskedRow<Invoice[]>().answer)

  const [ImageUrl] = uploadedPictures.take() ?? []
  state.invoices = draft('recognition', () => state.invoices)() ?? []

  async function giveUp(reason?: string) {
    if (currentPage() !== page) return
    state.failure = reason || nothingRecognised
    await tell(state.failure)
    if (currentPage() === page) navigateBack()
  }

  async function recognise() {
    if (!ImageUrl) return giveUp('需要识别的图片不存在')
    state.isLost = false
    try {
      state.invoices = await module.addInvoice({ ImageUrl })
    }
    catch (error) {
      // The photograph is there for another try.
      if (error === null) return void (state.isLost = true)
      return giveUp(refusalText(error ?? null, nothingRecognised))
    }
    if (!state.invoices.length) return giveUp()
    const isOneUsable = state.invoices.length === 1 && usable.value.length === 1
    if (isOneUsable && !isInDoubt && useInvoice !== '1' && !wantsInvoices && currentPage() === page) await saveCostEvent()
  }
  onLoad(() => state.invoices.length ? undefined : recognise())

  followCorrections(correct => (state.invoices = correct(state.invoices)))

  async function saveCostEvent() {
    const invoices = usable.value
    const params = { PayAmount: 0, InvoiceId: invoices.map(({ InvoiceId }) => InvoiceId), InvoiceSource: 0 }
    let costs: MadeCost[] = []
    const isHere = await submit(async () => (costs = (await module.save(params)).CostList ?? []), '生成中...')
    // Each invoice becomes a cost, or several become one.
    costs.forEach((cost, at) => putInClaim?.(asListed(cost, invoices.slice(at, at + 1 < costs.length ? at + 1 : undefined))))
    if (!isHere) return
    if (from === 'bill') return navigateBack()
    if (useInvoice === '1') return
    if (costs.length === 1) redirectTo(module.pages.editor, { costId: costs[0]!.CostId, source: 1, from: 'costBook' })
    else redirectTo(module.pages.book)
  }

  return reactive({
    ...toRefs(state),
    isInIdentify: computed(() => !state.invoices.length && !state.failure),
    groups: computed(() => groupTitles.map(([type, title]) => ({ title, invoices: withError(type) }))),
    usable,
    wantsInvoices,
    recognise,
    saveCostEvent,
    saveCostInvoice: () => choose(usable.value),
  })
}
