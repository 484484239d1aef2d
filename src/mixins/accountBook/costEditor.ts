import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, navigateTo, onShow, redirectTo, usePage } from '@/kit/page'
import { filled, isSameId } from '@/common/endpoint'
import { type CostDetail, type CostKey, costStates, type SaveCostParams, type SavedCost } from '@/common/endpoints/bills/costs'
import type { Invoice } from '@/common/endpoints/bills/invoices'
import { Toast } from '@/common/feedback'
import { setMemberId } from '@/common/members/login'
import { refusalText } from '@/common/refusals'
import type { AccountBookCost } from '@/common/travel/reimbursementDraft'
import { pick } from '@/common/utils/pick'
import { amountNow } from '@/mixins/bills/fields/amount'
import { answerMixin } from '@/mixins/common/answer'
import { type Commitment, promise } from '@/mixins/common/commitment'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { claimBelow, listedCost, onCostChanged, tellCostChanged } from './draftCost'
import { followCorrections } from './invoiceHandOver'
import type { CostCategory, CostModule } from './modules'
import { isConfirmed } from './questions'

export type CostAction = 'againCost' | 'deleteCost' | 'saveToReimbursement' | 'saveCost'
type Buttons = Partial<Record<string, CostAction[]>>

/** The buttons of an ordinary cost, by the page that has opened its editor. */
const savedButtons: Buttons = {
  index: ['saveCost'],
  costBook: ['deleteCost', 'saveToReimbursement', 'saveCost'],
  bill: ['deleteCost', 'saveCost'],
}
const newButtons: Buttons = {
  index: ['againCost', 'saveToReimbursement', 'saveCost'],
  costBook: ['againCost', 'saveToReimbursement', 'saveCost'],
  bill: ['againCost', 'saveCost'],
}

/** What one of the three editors adds to their shared part. */
export interface CostEditorHost {
  module: CostModule
  /** It offers the categories on its own page. */
  loadsCategories?: boolean
  /** What it asks for beside the cost, and once more before it is saved. */
  beside?(): Promise<unknown>
  /** Instead of the module's own name for a cost. */
  keyOf?(id: number): CostKey
  /** Instead of those of an ordinary cost. */
  actions?: CostAction[]
  /** A cost that came from this page leaves the editor for the account book, not for a claim. */
  replacedByBookFrom?: string
  /** Its own fields of the loaded cost. */
  take(cost: CostDetail): void
  /** Tells the user of the first thing that is missing. */
  check(): boolean
  /** What a tap commits him to beyond the amount. */
  commitment?(): Commitment
  /** Before it is saved: reads anew what its amount is made of. Rejects as `$request` does. */
  renew?(): Promise<unknown>
  params(): Partial<SaveCostParams>
  /** Its own fields of the cost in a claim. */
  entry?(saved: SavedCost): Partial<AccountBookCost>
  /** What "再记一笔" empties beside amount, date and invoices. */
  clear?(): void
}

export const noCategory = '请选择费用类别'
/** What a cost brings into a claim from the application to which it belongs. */
const applicationFields = [
  'ApplySerialNo', 'ApplyBillType', 'NotWriteOffAmount', 'ApplyCostCenter', 'CostCenter', 'CostCenterId', 'CostCenterType',
] satisfies (keyof CostDetail)[]
const noPayDates = ['1900-01-01', '1950-01-01']

export function costEditorMixin(host: CostEditorHost) {
  const page = usePage()
  const { from = '', source } = page.query
  const { module, keyOf = module.keyOf } = host
  const state = reactive({
    costId: Number(page.query.costId) || 0,
    /** As it was loaded. */
    formData: undefined as CostDetail | undefined,
    PayAmount: '',
    PayDate: '',
    Remark: '',
    InvoiceCount: 1 as number | '',
    CostSource: { Key: source === '1' ? 0 : 1 },
    CostType: 0,
    CostTypeName: '',
    identifyList: [] as Invoice[],
    isChoosingBill: false,
    /** With which a claim is to begin. */
    claimed: [] as AccountBookCost[],
  })
  // A new one that was saved is no new one after a reload.
  state.costId = draft('costId', () => state.costId)() ?? state.costId
  const waiting = submitMixin()
  const { submit } = submitMixin()
  const creating = creationMixin({ kind: 'cost', thing: '费用', list: module.pages.book })
  const entries = useEntries()
  entries.keep(state, 'PayAmount', 'PayDate', 'Remark', 'InvoiceCount', 'CostSource', 'CostType', 'CostTypeName', 'identifyList')
  const putInClaim = from === 'bill' ? claimBelow() : undefined
  const listed = listedCost.take()
  page.title = state.costId ? '编辑费用' : '新建费用'

  function take(cost: CostDetail) {
    const application = Object.fromEntries(applicationFields.map(field => [field, filled(cost[field]) ?? listed?.[field]]))
    Object.assign(state, {
      formData: { ...cost, ...application },
      PayAmount: String(cost.PayAmount || ''),
      PayDate: noPayDates.includes(cost.PayDate) ? '' : cost.PayDate ?? '',
      Remark: cost.Remark ?? '',
      InvoiceCount: cost.InvoiceCount || 1,
      CostType: (cost.CostTypeName && (module.isNew ? cost.CostTypeId : cost.CostType)) || 0,
      CostTypeName: cost.CostTypeName ?? '',
      identifyList: cost.Invoices ?? [],
    })
    host.take(cost)
  }

  const categories = answerMixin(() => host.loadsCategories ? 0 : undefined, async () => {
    const offered = await module.fetchCategories().catch((refusal) => {
      if (refusal) Toast(refusalText(refusal, ''))
      throw refusal
    })
    if (!offered.length) Toast('贵公司暂未设置费用类型，请与管理员联系设置')
    return offered
  }, { row: '费用类别', neededIf: () => true })
  const beside = answerMixin(() => host.beside ? 0 : undefined, () => host.beside!())

  const { content: isLoaded, failure, load } = openingMixin(async () => {
    const cost = state.costId ? await module.fetchCost(setMemberId(keyOf(state.costId), page.query.enterpriseId ?? '')) : null
    if (cost) take(cost)
    await entries.resume()
    return true
  })

  followCorrections(correct => (state.identifyList = correct(state.identifyList)))

  /** It was corrected in the claim that has been begun from here. */
  let isOld = false
  onCostChanged(({ id }) => (isOld ||= isSameId(id, state.costId) && currentPage() !== page))
  onShow(() => {
    if (!isOld) return
    isOld = false
    return load()
  })

  const chooseCategory = ({ Id, Name }: CostCategory) => void Object.assign(state, { CostType: Id, CostTypeName: Name })
  const invoiceIds = () => state.identifyList.map(({ InvoiceId }) => InvoiceId).filter(Boolean)
  const checkInvoices = () => passes(Number(state.InvoiceCount) > 0, '发票数量必须大于0', '发票数量') && passes(invoiceIds().length, '请上传发票', '发票')

  /** Gives the saved cost as a claim holds it; nothing when it was not saved or the page was left. */
  async function save(): Promise<AccountBookCost | undefined> {
    state.PayAmount = amountNow(state.PayAmount, state.formData?.PayAmount)
    if (!host.check()) return
    const isKept = promise(() => ({ 费用金额: `￥${state.PayAmount}`, ...host.commitment?.() }), '保存')
    let isReady = false
    await waiting.submit(async () => {
      // A category that he has may be called otherwise by now.
      if (state.CostType) await categories.settled()
      isReady = (!!state.CostType || await categories.demand()) && await beside.demand()
      if (isReady) await host.renew?.()
    }, '保存中...')
    // Its invoices must cover another amount too.
    if (!isReady || !host.check() || !await isKept()) return
    const { PayAmount, PayDate, Remark, CostSource, CostType, CostTypeName, formData } = state
    const InvoiceCount = Number(state.InvoiceCount)
    const params = { PayAmount, PayDate, Remark, InvoiceCount, InvoiceId: invoiceIds(), InvoiceSource: CostSource.Key, ...host.params() }
    let saved = undefined as SavedCost | undefined
    const isNew = !state.costId
    const send = isNew ? creating.submit : submit
    const isOpen = await send(async () => (saved = await module.save({ ...keyOf(state.costId), ...params }) ?? {}), '保存中...')
    if (!saved) return
    entries.forget()
    // It may come as text, which no list would know again.
    state.costId = Number(saved.CostId || saved.Id || state.costId)
    const cost = {
      CostId: state.costId,
      NeedPerfect: false,
      PayAmount: Number(PayAmount),
      PayDate,
      CostType,
      CostTypeName,
      CostSource,
      InvoiceCount,
      Remark,
      Status: { Key: '0', Value: '未使用' },
      IsVerified: formData?.IsVerified,
      InvoiceDetailName: formData?.InvoiceDetailName,
      InvoiceDesc: formData?.InvoiceDesc,
      InvoiceComplianceErrorList: saved.ErrorRemindInfoList ?? [],
      ...formData && pick(formData, applicationFields),
      ...host.entry?.(saved),
    }
    // One that was in the claim before may have been taken out since.
    if (isOpen || isNew) putInClaim?.(cost)
    tellCostChanged(state.costId, cost)
    // Whoever stays here may go on with it.
    watch(entries.read, entries.resume, { deep: true, flush: 'sync', once: true })
    if (isOpen) return cost
    Toast('费用已保存')
  }

  async function saveCost() {
    const cost = await save()
    if (!cost) return
    if (from === host.replacedByBookFrom) return redirectTo(module.pages.book)
    if (from === 'index' && !host.replacedByBookFrom) return navigateTo(module.pages.book)
    navigateBack()
  }

  async function saveToReimbursement() {
    const cost = await save()
    if (!cost) return
    Object.assign(state, { claimed: [cost], isChoosingBill: true })
  }

  async function againCost() {
    const cost = await save()
    if (!cost) return
    Object.assign(state, { costId: 0, formData: undefined, PayAmount: '', PayDate: '', identifyList: [], CostSource: { Key: 1 } })
    host.clear?.()
  }

  async function deleteCost() {
    if (!await isConfirmed(module.removeQuestion)) return
    async function remove() {
      await module.setStatus(keyOf(state.costId), costStates.removed)
      tellCostChanged(state.costId)
    }
    if (await submit(remove, '移除中...')) navigateBack()
  }

  return reactive({
    ...toRefs(state),
    categories: computed((): CostCategory[] => categories.value ?? []),
    /** For whoever wants to choose one. */
    loadCategories: async () => await categories.load() || Toast(categories.failure),
    isLoaded,
    failure,
    load,
    actions: host.actions ?? (state.costId ? savedButtons : newButtons)[from] ?? [],
    chooseCategory,
    checkInvoices,
    saveCost,
    saveToReimbursement,
    againCost,
    deleteCost,
  })
}

export type CostEditor = ReturnType<typeof costEditorMixin>
