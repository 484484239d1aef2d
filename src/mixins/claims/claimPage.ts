import { computed, reactive, toRefs } from 'vue'
import { onReady, usePage } from '@/kit/page'
import { filled } from '@/common/endpoint'
import { costSourceTypes } from '@/common/endpoints/bills/costs'
import { type ClaimDetail, type ClaimedGroup, claimTypes } from '@/common/endpoints/bills/reimbursements'
import { GetSettings } from '@/common/settings'
import { allowanceEditor, isAllowance } from '@/mixins/accountBook/allowanceHandOver'
import { type BillPages, classicBillPages, newBillPages } from '@/mixins/bills/page/addresses'
import { billPageMixin } from '@/mixins/bills/page/billPage'
import { classicPage, newPage } from '@/mixins/bills/page/kinds'
import { viewerMixin } from '@/mixins/common/viewer'
import { claimModules } from './modules'

const claimPages = {
  classic: { kind: classicPage, pages: classicBillPages },
  new: { kind: newPage, pages: newBillPages },
}

/** One travel or daily claim. */
export function claimPageMixin(moduleName: keyof typeof claimPages) {
  const { kind, pages } = claimPages[moduleName]
  const opened = usePage()
  const type = Number(opened.query.billType || opened.query.billtype) || claimTypes.travel
  const page = billPageMixin<ClaimDetail>({
    ...kind,
    source: { ...claimModules[moduleName].source, type },
    labels: ['报销单号', '报销描述'],
    flowWithoutOrderType: true,
  })
  // For the host's bar, once the layout has given it the header's title.
  onReady(() => (opened.title = type === claimTypes.travel ? '差旅报销单详情' : '日常报销单详情'))

  const payee = computed(() => {
    const account = filled(page.bill?.AccountDetial) ?? page.bill?.CollectionInfo
    return page.isOwnersView && account?.CollectionInfoId ? account : undefined
  })
  const checkloanDetail = (BillSerialNo: string) => page.openPage(...pages[3]({ BillSerialNo }))

  return reactive({ ...toRefs(page), type, payee, checkloanDetail })
}

export type ClaimPageLogic = ReturnType<typeof claimPageMixin>

const applicationTypes: Partial<Record<number, number>> = { [claimTypes.travel]: 1, [claimTypes.daily]: 2 }

/** Where the lines of a stored claim's groups lead. Its costs can only be looked at there. */
export function reimbursementDetail(billType: number) {
  const { openPage } = viewerMixin()
  const { IsUserNewExpense } = GetSettings()
  const pages: BillPages = IsUserNewExpense ? newBillPages : classicBillPages
  const applicationPage = pages[applicationTypes[billType] ?? 0]

  /** A daily claim may have the costs of a trip. */
  function toApplyOrder({ ApplySerialNo: BillSerialNo = '', CostDetailList }: ClaimedGroup) {
    const type = CostDetailList?.find(({ ApplySerialNo }) => ApplySerialNo === BillSerialNo)?.ApplyBillType
    return openPage(...(pages[type ?? 0] ?? applicationPage!)({ BillSerialNo }))
  }

  function checkCostDetail(cost: { CostId: number, SourceType: number }) {
    const costId = cost.CostId
    if (isAllowance(cost)) return openPage(allowanceEditor, { islookdetail: 1, costId })
    if (cost.SourceType !== costSourceTypes.ordinary) return
    if (IsUserNewExpense) openPage('/pages/expenseControl/editCost', { islookdetail: 1, costId })
    else openPage('/pages/bill/showCost/showCost', { costId })
  }

  return {
    /** None where the module has no page for such an application. */
    toApplyOrder: applicationPage && toApplyOrder,
    checkCostDetail,
  }
}
