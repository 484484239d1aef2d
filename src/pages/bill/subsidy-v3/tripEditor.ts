import { computed, reactive, toRefs } from 'vue'
import { dayOperations, handleTravelSubsidyApi, projectTypes, type SubsidyDayRecord } from '@/common/endpoints/subsidies/reports'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import type { BillCity } from '@/mixins/bills/fields/areas'
import { pickerPage } from '@/mixins/pickers/picker'

/** Several codes and names are joined by ",". */
export interface ChosenItems { code: string, name: string }

const fieldsOf = (day: Partial<SubsidyDayRecord>) => ({
  id: String(day.id ?? ''),
  /** Only the month, until a new record's day is chosen. */
  date: day.subsidyDate ?? '',
  reportingItem: { code: day.reportProjectCode ?? '', name: day.reportProjectName ?? '' },
  deductionItems: { code: day.deductTypeCode ?? '', name: day.deductTypeName ?? '' },
  cityName: day.subsidyCity ?? '',
  canEdit: day.canDelete !== 0,
})

/** The popup in which a day of a report is added or changed. `readDays` reads the report again. */
export function tripEditor(readDays: () => Promise<SubsidyDayRecord[]>) {
  const state = reactive({ ...fieldsOf({}), isOpen: false })
  let pageType: number = projectTypes.report
  const itemsOf = (type: number) => type === projectTypes.report ? state.reportingItem : state.deductionItems

  const dateText = computed(() => {
    const [, month, day] = state.date.split('-')
    return day ? `${month}月${day}日` : ''
  })

  const { keep, keepAs } = useEntries()
  keep(state, 'isOpen', 'id', 'date', 'reportingItem', 'deductionItems', 'cityName', 'canEdit')
  keepAs('pageType', () => pageType, type => (pageType = type))
  const openItems = pickerPage<ChosenItems>('/pages/bill/subsidy-v3/product-list', 'items', items =>
    state.isOpen && Object.assign(itemsOf(pageType), items))
  const openDays = pickerPage<string>('/pages/bill/subsidy-v3/choose-date', 'day', day => state.isOpen && (state.date = day))
  const openCities = pickerPage<BillCity>('/pages/bill/travelCity', 'city', ({ cityName }) => state.isOpen && (state.cityName = cityName))

  function chooseItems(type: number) {
    if (type === projectTypes.report && !state.canEdit) return
    pageType = type
    openItems(undefined, { type, code: itemsOf(type).code })
  }

  const { submit } = submitMixin()
  /** Nobody sends the report for approval while one of its days is on its way. */
  async function save() {
    const { id, date, reportingItem, deductionItems, cityName } = state
    if (!dateText.value || !reportingItem.name || !deductionItems.name || !cityName) return Toast('所有字段都必须填写')
    const params = {
      id,
      city: cityName,
      operateType: id ? dayOperations.edit : dayOperations.add,
      reportProjectCode: reportingItem.code,
      reportProjectName: reportingItem.name,
      deductTypeCode: deductionItems.code,
      deductTypeName: deductionItems.name,
      travelDate: date,
    }
    const sent = [date, cityName, reportingItem.code, deductionItems.code].join()
    const isSent = (day: SubsidyDayRecord) =>
      [day.subsidyDate, day.subsidyCity, day.reportProjectCode, day.deductTypeCode].join() === sent
    await submit(async () => {
      const isAnswered = await $request({ apiName: handleTravelSubsidyApi, params }).then(() => true, (error) => {
        if (error !== null) throw error
        return false
      })
      const days = await readDays()
      // What may not have arrived stays for another try.
      const isSaved = isAnswered || days.some(isSent)
      Toast(isSaved ? '操作成功' : '网络异常，操作可能已生效，请查看明细')
      state.isOpen = !isSaved
    })
  }

  return reactive({
    ...toRefs(state),
    dateText,
    open(day: Partial<SubsidyDayRecord>) {
      Object.assign(state, fieldsOf(day), { isOpen: true })
    },
    chooseDate: () => state.canEdit && openDays(undefined, { date: state.date }),
    chooseItems,
    chooseCity: () => openCities(),
    save,
  })
}
export type TripEditor = ReturnType<typeof tripEditor>
