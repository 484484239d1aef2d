import { computed, reactive, ref, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onLoad, onPullDownRefresh, onShow, scrollPageTo, usePage } from '@/kit/page'
import type { BillListParams, BillPage, BillRow } from '@/common/endpoints/bills/bills'
import { Toast } from '@/common/feedback'
import { chosenApplication, groupAtHand } from '@/common/travel/reimbursementDraft'
import { knownMixin } from '@/mixins/common/known'
import { askAccountBook } from '@/mixins/home/bills'
import { pageListMixin } from '@/mixins/lists/pageList'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'
import { chooseMixin } from '@/mixins/pickers/picker'
import { type BillModule, loanStatuses } from './modules'

const Size = 10

/** Bills page by page, under a choice that the user can narrow. */
function billListMixin<Choice extends object>(
  { pages }: BillModule,
  choice: Choice,
  ask: (Page: BillListParams['Page']) => Promise<BillPage | undefined>,
) {
  const paging = pageListMixin<BillRow>('BillSerialNo', async (Index) => {
    const { List, PageInfo } = await ask({ Index, Size }) ?? {}
    const total = PageInfo?.DataCount ?? 0
    return { rows: List ?? [], total, isLast: !List?.length || total <= Index * Size }
  })

  function narrow(change: Partial<Choice>) {
    Object.assign(choice, change)
    paging.list.clear()
    return paging.reload()
  }

  function goToDetail(bill: BillRow) {
    const address = pages[bill.BillType.Key]?.(bill)
    if (address) navigateTo(...address)
    else Toast('此类单据暂不支持在这里查看')
  }

  return { ...toRefs(choice), ...paging, narrow, goToDetail }
}

/** All of the member's bills. */
export function BillListPage(module: BillModule) {
  const page = usePage()
  const typeOptions = module.typeOptions()
  /** `complete`: 1 unfinished, 2 finished */
  const choice = reactive({ ...toRefs(asLeft({ billType: typeOptions[0]!, complete: 1 })), keyWords: '' })
  const bills = billListMixin(module, choice, Page =>
    module.allBills({ type: choice.billType.type, complete: choice.complete, keyword: choice.keyWords || undefined, Page }))
  const hidesLinks = ref(false)

  onLoad(bills.reload)
  onLoad(async () => {
    const ConfigType = module.hidesLinksBy
    if (ConfigType) hidesLinks.value = !!Number((await getPublicConfigByKeys([{ ConfigType, ProductType: 0 }]))?.get(ConfigType))
  })
  onPullDownRefresh(() => {
    scrollPageTo(0, 0, page)
    return bills.reload()
  })

  return reactive({ ...bills, typeOptions, hasTabs: module.hasTabs, hidesLinks })
}

type Totals = Partial<Record<'NotWriteOffAmount' | 'WriteOffAmount', string | number>>

/** His loans, those still open or those written off. The totals are the opener's. */
export function MyLoanPage(module: BillModule) {
  const { notWriteOffAmount: NotWriteOffAmount, writeOffAmount: WriteOffAmount } = usePage().query
  const totals = knownMixin<Totals>(askAccountBook, { NotWriteOffAmount, WriteOffAmount })
  onLoad(() => NotWriteOffAmount === undefined && totals.load())
  const choice = asLeft({ isWrittenOff: false })
  const bills = billListMixin(module, choice, Page =>
    module.myLoans({ statuses: choice.isWrittenOff ? loanStatuses.writtenOff : loanStatuses.open, Page }))
  onShow(bills.refresh)

  return reactive({
    ...bills,
    amount: computed(() => choice.isWrittenOff ? totals.value?.WriteOffAmount : totals.value?.NotWriteOffAmount),
    switchType: () => bills.narrow({ isWrittenOff: !choice.isWrittenOff }),
  })
}

/** The loans that a claim may write off. It only shows them: the form chooses by itself. */
export function LoanBillListPage(module: BillModule) {
  const { costAmount, memberId } = usePage().query
  const bills = billListMixin(module, reactive({}), Page => module.openLoans({ memberId: (costAmount && memberId) || undefined, Page }))
  onShow(bills.refresh)
  return reactive(bills)
}

/** Chooses the approved application for the group of the claim that is being edited. */
export function ApplyChooserPage(module: BillModule) {
  const billType = Number(usePage().query.billType)
  const choice = reactive({ keyword: '' })
  const bills = billListMixin(module, choice, Page =>
    module.applications({ types: billType ? [billType] : [], keyword: choice.keyword.trim() ? choice.keyword : undefined, Page }))
  const { choose } = chooseMixin<BillRow>(chosenApplication.give)

  onShow(bills.refresh)
  const used = groupAtHand.take()?.applications ?? []
  const isChecked = ({ BillSerialNo }: BillRow) => used.includes(BillSerialNo)

  return reactive({ ...bills, isChecked, pick: (bill: BillRow) => isChecked(bill) ? Toast('该申请单已在本次报销中使用') : choose(bill) })
}
