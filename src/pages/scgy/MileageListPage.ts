import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onLoad } from '@/kit/page'
import { phone } from '@/kit/phone'
import { costSourceTypes } from '@/common/endpoints/bills/costs'
import { MileageList, type MileageRecord, SaveMileageOrder } from '@/common/endpoints/car/mileage'
import { inform, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'
import { isFinished } from '@/mixins/mileage/journey'
import { allowanceListMixin, pageSize } from '@/mixins/subsidies/allowanceList'
import { signedInMember } from './mileageSetup'

const batchGenerate = { key: 'batchGenerate', name: '批量生成费用', buttonTitle: '生成费用' }
const batchPrint = { key: 'batchPrint', name: '批量打印', buttonTitle: '复制打印链接' }
type Batch = typeof batchPrint

export function MileageListPage() {
  const { lastBatch } = toRefs(asLeft({ lastBatch: batchGenerate }, 'batch'))
  const records = allowanceListMixin<MileageRecord>({
    type: costSourceTypes.mileage,
    async fetchPage(pageNum, isGenerateExpenses) {
      const params = { pageNum, pageSize, userId: signedInMember().userId, status: '' as const, isGenerateExpenses }
      const { data } = await $request({ apiName: MileageList, params })
      return { rows: data.records ?? [], total: data.total }
    },
    tripOf: (record): MileageRecord['tripApplyId'] => isPrinting.value ? undefined : record.tripApplyId,
    isFinished,
  })
  const batch = computed(() => records.isSelecting.value ? lastBatch.value : undefined)
  const isPrinting = computed(() => batch.value?.key === batchPrint.key)

  onLoad(records.loadMore)

  const topButtons = computed(() => {
    if (records.isPicker) return []
    if (batch.value) return [{ ...batch.value, name: '取消批量选择' }]
    if (!records.list.rows.length) return []
    return records.hasTabs.value && !records.tab.value ? [batchGenerate, batchPrint] : [batchPrint]
  })

  function toggleBatch(tapped: Batch) {
    lastBatch.value = tapped
    records.setSelecting(!records.isSelecting.value)
  }

  function tap(record: MileageRecord) {
    if (records.isSelecting.value) return records.toggle(record)
    if (isFinished(record)) return navigateTo('/pages/scgy/detail', { mileageId: record.id })
    navigateTo('/pages/scgy/record')
  }

  const { submit } = submitMixin()
  async function copyPrintLink() {
    let link: string | undefined
    const isDone = await submit(async () => {
      link = (await $request({ apiName: SaveMileageOrder, params: { mileageIds: records.ids.value } })).data
    })
    if (!isDone) return
    const isCopied = !!link && await phone.copy(link).then(() => true, () => false)
    if (!isCopied) return Toast('复制失败')
    await inform('打印链接已复制成功，请粘贴至网页地址进行打印', '好的')
    records.setSelecting(false)
  }

  async function finish() {
    if (records.isPicker) return records.confirmChoice()
    if (!records.selected.value.length) return
    if (isPrinting.value) return copyPrintLink()
    records.createCost()
  }

  return reactive({ ...records, batch, isPrinting, topButtons, toggleBatch, tap, finish })
}
