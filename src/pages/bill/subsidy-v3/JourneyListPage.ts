import { computed, reactive } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, usePage } from '@/kit/page'
import {
  cancelTravelSubsidyAuditApi,
  dayOperations,
  handleTravelSubsidyApi,
  queryTravelSubsidyDayDetailsApi,
  reportStates,
  submitTravelSubsidyAuditApi,
  type SubsidyDayRecord,
} from '@/common/endpoints/subsidies/reports'
import { agrees, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeMixin } from '@/mixins/common/changes'
import { promise } from '@/mixins/common/commitment'
import { useEntries } from '@/mixins/common/entries'
import { lastTapMixin, placeholderMixin } from '@/mixins/subsidies/pageParts'
import { tripEditor } from './tripEditor'

const actions: Partial<Record<number, { text: string, does?: 'submit' | 'revoke' }>> = {
  [reportStates.open]: { text: '提交审批', does: 'submit' },
  [reportStates.approving]: { text: '撤销审批', does: 'revoke' },
  [reportStates.approved]: { text: '审批通过待核销' },
  [reportStates.rejected]: { text: '提交审批', does: 'submit' },
  [reportStates.revoked]: { text: '重新提交', does: 'submit' },
}

/** One month's report, for its owner. */
export function JourneyListPage() {
  const { month: subsidyMonth = '', id = '' } = usePage().query

  const { content, loading } = placeholderMixin(async () => {
    const params = { id, pageIndex: 1, pageSize: 1000, queryType: 1 as const, subsidyMonth }
    const { data } = await $request({ apiName: queryTravelSubsidyDayDetailsApi, params })
    return {
      ...data,
      dayRecords: data.detailList?.records ?? [],
      totalAmount: data.totalAmount ?? 0,
      canClick: data.canClick ?? 1,
      canSubmit: data.canSubmit ?? 1,
      tips: [data.notes, data.discountNote].filter(Boolean).join('，'),
    }
  })
  onLoad(() => subsidyMonth && loading.load())

  // One that could not be read again after a change is only to be looked at.
  const report = computed(() => content.value && loading.failure ? { ...content.value, canClick: 0 } : content.value)
  const action = computed(() => loading.failure ? undefined : actions[report.value?.auditStatus ?? reportStates.open])
  const editor = tripEditor(async () => (await loading.load(), report.value?.dayRecords ?? []))
  useEntries().resumeWhen(() => report.value?.canClick)
  const onLastTap = lastTapMixin()
  const edit = (day: Partial<SubsidyDayRecord>) => onLastTap(() => report.value?.canClick && editor.open(day))

  const sendChange = changeMixin(loading.load)
  async function change(question: string, send: () => Promise<unknown>, mayGoOn = async () => true) {
    if (await agrees(question, '确认') && await mayGoOn()) await sendChange(send, undefined, '操作成功')
  }

  async function remove({ id, canDelete }: SubsidyDayRecord) {
    if (!report.value?.canClick || canDelete === 0) return
    await change('确认删除该行程吗？', () => $request({ apiName: handleTravelSubsidyApi, params: { id, operateType: dayOperations.delete } }))
  }

  const isOffered = (does: 'submit' | 'revoke') => !!report.value?.canSubmit && action.value?.does === does

  /** Since the page was opened, the month's deadline may have passed, or another tab have changed its days. */
  async function isStillPromised() {
    const isKept = promise(() => ({ 预估差补金额: `￥${report.value?.totalAmount}` }))
    await covering(loading.load)
    if (isOffered('submit')) return isKept()
    Toast(loading.failure ?? '状态已更新，请重新操作')
    return false
  }

  async function act() {
    if (isOffered('submit')) {
      await change('确认提交审批吗？', () => {
        const disCount = report.value?.discount
        return $request({ apiName: submitTravelSubsidyAuditApi, params: { disCount, subsidyMonth } })
      }, isStillPromised)
    }
    else if (isOffered('revoke')) {
      await change('是否确认撤销审批', () => $request({ apiName: cancelTravelSubsidyAuditApi, params: { subsidyMonth } }))
    }
  }

  const add = () => edit({ subsidyDate: subsidyMonth })

  return reactive({ month: subsidyMonth, report, loading, action, editor, add, edit, remove, act })
}
