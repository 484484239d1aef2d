import { computed, reactive, toRefs, watch } from 'vue'
import { pages, usePage } from '@/kit/page'
import { ApprovalBill } from '@/common/endpoints/bills/bills'
import { GetReportSummaryBillDetail, reportStates, type SubsidyDayRecord } from '@/common/endpoints/subsidies/reports'
import { Confirm } from '@/common/feedback'
import { setMemberId } from '@/common/members/login'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { linkedMemberId, markDecided } from '@/mixins/approval/handOver'
import { changeMixin } from '@/mixins/common/changes'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { lastTapMixin } from '@/mixins/subsidies/pageParts'
import { amountEditor } from './amountEditor'

/** A submitted report, for its approver or its owner. */
export function SubsidyDetailPage() {
  const page = usePage()
  const { month: subsidyMonth = '', memberId, enterpriseId = '', isApproval } = page.query
  const serialNo = page.query.serialNo || page.query.BillSerialNo || ''
  const state = reactive({ isRejecting: false, rejectReason: '', updateApprovalProcessCount: 0 })

  async function read() {
    if (!serialNo) return
    const params = { pageIndex: 1, pageSize: 50, billType: 10 as const, subsidyMonth, createMemberId: linkedMemberId(memberId), serialNo }
    const { Result, ButtonList } = await $request({ apiName: GetReportSummaryBillDetail, params })
    const { detailList, auditStatus, subsidyMonthRecord } = Result
    return { ...subsidyMonthRecord, auditStatus, records: detailList?.records ?? [], hasButton: !!ButtonList?.length }
  }
  const { content: report, failure, load } = openingMixin(read)

  const isWaiting = computed(() => report.value?.auditStatus === reportStates.open || report.value?.auditStatus === reportStates.approving)
  const canClick = computed(() => isApproval === '1' && isWaiting.value && !!report.value?.hasButton && !failure.value)

  // The change has been made even if this fails; the page then offers to read the report again.
  const act = changeMixin(() => read().then(fresh => (report.value = fresh), error => (failure.value = failureText(error))))

  const decide = (AdoptType: 1 | 2) => act(async () => {
    const no = report.value?.billSerialNo ?? serialNo
    const params = { BillSerialNo: no, SerialNo: no, AdoptType, RejectReason: state.rejectReason }
    await $request({ apiName: ApprovalBill, params: setMemberId(params, enterpriseId) })
    if (pages.includes(page)) markDecided()
    state.isRejecting = false
    state.updateApprovalProcessCount++
  }, '审批中...').finally(() => {
    // Somebody else has decided before.
    if (!pages.includes(page) || failure.value || canClick.value) return
    markDecided()
    state.isRejecting = false
  })
  watch(() => state.isRejecting, () => (state.rejectReason = ''), { flush: 'sync' })

  const editor = amountEditor(act)
  const entries = useEntries()
  entries.keep(state, 'isRejecting', 'rejectReason')
  entries.keep(editor, 'isOpen', 'day', 'amount', 'reason')
  entries.resumeWhen(() => canClick.value)
  const onLastTap = lastTapMixin()

  return reactive({
    ...toRefs(state),
    report,
    failure,
    load,
    enterpriseId,
    serialNo,
    canClick,
    editor,
    edit: (day: SubsidyDayRecord) => onLastTap(() => canClick.value && editor.open(day)),
    approve: async () => (await Confirm('提示', '确认审批通过该单据？', '确认', '取消', true)).confirm && decide(1),
    reject: () => decide(2),
  })
}
