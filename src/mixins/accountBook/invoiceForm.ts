import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, usePage } from '@/kit/page'
import { type Invoice, invoiceErrors } from '@/common/endpoints/bills/invoices'
import { certificateNo } from '@/common/utils/text'
import { amountNow } from '@/mixins/bills/fields/amount'
import { isChosenDate, noDate } from '@/mixins/bills/form/noDate'
import { submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import type { Coded } from '@/common/endpoints/bills/bills'
import { pickerPage, takeAskedRow } from '@/mixins/pickers/picker'
import type { Correction } from './invoiceHandOver'
import { classicInvoiceForm, invoiceRuleOf, newInvoiceForm } from './invoiceRules'
import type { CostModule } from './modules'
import { explainRefusal, tell } from './questions'

export const nothingRecognised = '未识别出图片信息，请确认发票是否拍摄正确'

/** Corrects an invoice that recognition got wrong, in either module. */
export function EditInvoicePage(module: CostModule) {
  const page = usePage()
  const { query } = page
  const form = module.isNew ? newInvoiceForm : classicInvoiceForm
  const invoiceId = Number(query.invoiceId) || 0
  const state = reactive({
    invoiceType: query.invoiceType ?? '' as string | number,
    invoiceTypeDesc: query.invoiceTypeDesc ?? '',
    invoiceCode: query.invoiceCode ?? '',
    invoiceNumber: query.invoiceNumber ?? '',
    invoiceDate: query.invoiceDate || noDate,
    invoiceAmount: query.invoiceAmount ?? '',
    checkCode: query.checkCode === '0' ? '' : query.checkCode ?? '',
  })
  const rule = computed(() => invoiceRuleOf(form, state.invoiceType))
  const { submit } = submitMixin()

  const { current: old, answer } = takeAskedRow<Correction, Invoice>()
  Object.assign(state, draft('invoice', () => state)())
  const openTypes = pickerPage<Coded>('/pages/bill/invoiceIdentify/checkInvoiceType', 'type', ({ Key, Value }) =>
    Object.assign(state, { invoiceType: Key, invoiceTypeDesc: Value }))

  function check() {
    const { onlySave, code, needCheckCode, amount } = rule.value
    const read = amountNow(state.invoiceAmount, query.invoiceAmount)
    // One that can't be read is not left out.
    const hasAmount = amount === 'hidden' || (amount === 'required' ? Number(read) : read || !state.invoiceAmount)
    return passes(Number(state.invoiceType), '请选择发票类型', '发票类型')
      && passes(code !== 'required' || state.invoiceCode, '请填写发票代码', '发票代码')
      && passes(onlySave || state.invoiceNumber, '请填写发票号码', '发票号码')
      && passes(onlySave || isChosenDate(state.invoiceDate), form.dateMessage, '开票日期')
      && passes(!needCheckCode || state.checkCode, '请填写核验码后6位', '校验码')
      && passes(hasAmount, '请填写正确的发票金额', '发票金额')
  }

  /** Without what was typed for another type and has no line now. */
  const typed = () => ({
    InvoiceType: state.invoiceType,
    InvoiceCode: rule.value.code === 'hidden' ? '' : certificateNo(state.invoiceCode),
    InvoiceNumber: certificateNo(state.invoiceNumber),
    InvoiceDate: state.invoiceDate,
    CheckCode: (rule.value.needCheckCode && state.checkCode) || 0 as const,
  })

  async function handBack(invoice: Invoice) {
    const { onlySave } = rule.value
    const { invoiceAmount: TotalAmount, invoiceTypeDesc: InvoiceTypeDesc } = state
    // One that was not stored before is so now.
    const own = { ...typed(), TotalAmount, InvoiceTypeDesc, InvoiceId: invoiceId || invoice.InvoiceId }
    if (old) answer({ old, invoice: onlySave ? own : invoice, isVerified: !onlySave })
    if (!onlySave && currentPage() === page) await tell(invoice.ErrorType === invoiceErrors.none ? '验真成功' : invoice.ErrorMsg)
    if (currentPage() === page) navigateBack()
  }

  async function identifyInvoice() {
    if (!check()) return
    state.invoiceAmount = amountNow(state.invoiceAmount, query.invoiceAmount)
    // Recognition's own goes out although its line is hidden, and what was typed for another type doesn't.
    const InvoiceAmount = rule.value.amount === 'hidden' ? query.invoiceAmount ?? '' : state.invoiceAmount
    const params = { ...typed(), InvoiceId: invoiceId, InvoiceAmount, ImageUrl: old?.InvoiceImageUrl ?? '' }
    let invoice = undefined as Invoice | undefined
    let isHere = false
    try {
      isHere = await submit(async () => ([invoice] = await module.addInvoice({ IsSingleIdentify: true, ...params })))
    }
    catch (error) {
      return currentPage() === page ? explainRefusal(error) : undefined
    }
    if (invoice && invoice.ErrorType !== invoiceErrors.wrong) await handBack(invoice)
    else if (isHere) await tell(invoice?.ErrorMsg || nothingRecognised)
  }

  return reactive({
    ...toRefs(state),
    rule,
    numberHint: form.numberHint,
    checkInvoiceType: () => openTypes(),
    identifyInvoice,
  })
}
