import { computed, reactive, toRefs, watch } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, onShow, pages, usePage } from '@/kit/page'
import { ApprovalBill } from '@/common/endpoints/bills/bills'
import { GetReportSummaryBillDetail, reportStates, type SubsidyDayRecord } from '@/common/endpoints/subsidies/reports'
import { setMemberId } from '@/common/members/login'
import { $request } from '@/common/request'
import { linkedMemberId, markDecided } from '@/mixins/approval/handOver'
import { promise } from '@/mixins/common/commitment'
import { currentRecordMixin } from '@/mixins/common/currentRecord'
import { useEntries } from '@/mixins/common/entries'
import { lastTapMixin } from '@/mixins/subsidies/pageParts'
import { amountEditor } from './amountEditor'

const waiting: unknown[] = [reportStates.open, reportStates.approving]

/** A submitted report, for its approver or its owner. */
export function SubsidyDetailPage() {
  const page = usePage()
  const { month: subsidyMonth = '', memberId, enterpriseId = '', isApproval } = page.query
  const state = reactive({ isRejecting: false, rejectReason: '' })

  const record = currentRecordMixin(page.query.serialNo || page.query.BillSerialNo || '', async (serialNo) => {
    const params = { pageIndex: 1, pageSize: 50, billType: 10 as const, subsidyMonth, createMemberId: linkedMemberId(memberId), serialNo }
    const { Result, ButtonList } = await $request({ apiName: GetReportSummaryBillDetail, params: setMemberId(params, enterpriseId) })
    const { detailList, auditStatus, subsidyMonthRecord } = Result
    return { ...subsidyMonthRecord, auditStatus, records: detailList?.records ?? [], hasButton: !!ButtonList?.length }
  })

  const load = () => covering(record.refresh)
  onLoad(load)
  onShow(() => record.isWanted() && load())

  const canClick = computed(() => isApproval === '1' && waiting.includes(record.value?.auditStatus) && !!record.value?.hasButton)

  const decide = (AdoptType: 1 | 2) => record.act(async () => {
    const no = record.last?.billSerialNo ?? record.number
    const params = { BillSerialNo: no, SerialNo: no, AdoptType, RejectReason: state.rejectReason }
    await $request({ apiName: ApprovalBill, params: setMemberId(params, enterpriseId) })
    state.isRejecting = false
  }, '审批中...').finally(() => {
    if (!pages.includes(page) || !record.value) return
    // Somebody else may have decided before.
    if (!canClick.value) markDecided()
    state.isRejecting &&= canClick.value
  })
  watch(() => state.isRejecting, () => (state.rejectReason = ''), { flush: 'sync' })

  async function approve() {
    // Another approver may have changed a day.
    const isKept = promise(() => ({ 报销金额: record.value?.travelSubsidyAmount }), '审批')
    const isSure = await record.confirm(() => canClick.value, '提示', '确认审批通过该单据？', '确认', '取消', true)
    if (isSure && await isKept()) await decide(1)
  }

  const editor = amountEditor((send, ...texts) => record.act(async () => {
    // Its owner may have sent the month again: the days keep their ids in the new report, which nobody has read here.
    await record.readAgain()
    if (!pages.includes(page)) throw { Msg: '您已离开页面，金额尚未修改' }
    if (!canClick.value) throw { Msg: record.notice ?? '状态已更新，请重新操作' }
    await send()
  }, ...texts), enterpriseId)
  const entries = useEntries()
  entries.keep(state, 'isRejecting', 'rejectReason')
  entries.keep(editor, 'isOpen', 'day', 'amount', 'reason')
  entries.resumeWhen(() => canClick.value)
  const onLastTap = lastTapMixin()

  return reactive({
    ...toRefs(state),
    /** To be drawn. */
    report: computed(() => record.last),
    /** Nothing has happened since it was read. */
    isCurrent: computed(() => !!record.value),
    failure: computed(() => record.failure),
    notice: computed(() => record.notice),
    load,
    enterpriseId,
    serialNo: record.number,
    canClick,
    editor,
    edit: (day: SubsidyDayRecord) => onLastTap(() => canClick.value && editor.open(day)),
    approve,
    reject: () => decide(2),
  })
}
