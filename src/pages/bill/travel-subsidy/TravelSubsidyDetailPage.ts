import { computed, reactive } from 'vue'
import { navigateBack, onLoad, redirectTo, usePage } from '@/kit/page'
import { costSourceTypes } from '@/common/endpoints/bills/costs'
import {
  detailTravelSubsidyApi,
  type TravelSubsidyDayRow,
  type TravelSubsidyRecord,
  updateBatchTravelSubsidyDetailApi,
} from '@/common/endpoints/subsidies/subsidies'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { sumYuan } from '@/common/utils/money'
import { createCostFrom } from '@/mixins/accountBook/allowanceHandOver'
import { useEntries } from '@/mixins/common/entries'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { placeholderMixin } from '@/mixins/subsidies/pageParts'
import { withMealToggled } from './meals'

export function TravelSubsidyDetailPage() {
  const { id: recordId = '', from } = usePage().query
  const isForEditor = from === 'cost-edit'
  /** Only who has the expense module makes costs. */
  const modules = memberAnswer(getEnterpriseConfigs)

  async function readRecord() {
    const { data } = await $request({ apiName: detailTravelSubsidyApi, params: { recordId } })
    const { travelSubsidyDetailVOS: days, ...head } = data
    return { head: { ...head, billSerialNo: head.travelOrderNo }, days: days ?? [] }
  }
  const { content: record, loading } = placeholderMixin(readRecord)
  onLoad(() => recordId ? loading.load() : Toast('参数有误'))

  let hasToggled = false
  const entries = useEntries()
  entries.keepAs('record', () => hasToggled ? record.value : undefined, (kept) => {
    hasToggled = !record.value!.head.isGenerateExpenses
    if (hasToggled) record.value = kept
  })
  entries.resumeWhen(() => record.value)

  function toggleMeal(day: TravelSubsidyDayRow, code: number) {
    const { head } = record.value!
    const changed = withMealToggled(day, code)
    head.travelSubsidyAmount = sumYuan(head.travelSubsidyAmount, changed.subsidyAmount, -day.subsidyAmount)
    Object.assign(day, changed)
    hasToggled = true
  }

  const [reading, sending] = [submitMixin(), submitMixin()]
  async function save(then: (head: TravelSubsidyRecord) => void) {
    let saved = record.value
    if (!saved) return
    // Another tab may have changed the meals, which must not come back untouched.
    if (!hasToggled && !await reading.submit(async () => (saved = await readRecord()))) return
    const params = { travelSubsidyDetailDTOS: saved.days }
    if (await sending.submit(() => $request({ apiName: updateBatchTravelSubsidyDetailApi, params }))) then(saved.head)
  }

  return reactive({
    record,
    loading,
    modules,
    isForEditor,
    canEdit: computed(() => !!shownSettings.value.needTravelBill && !!record.value && !record.value.head.isGenerateExpenses),
    toggleMeal,
    save: () => save(() => navigateBack()),
    saveAndCreateCost: () => save(head => createCostFrom(costSourceTypes.subsidy, [head], redirectTo)),
  })
}
