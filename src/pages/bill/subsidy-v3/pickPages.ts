import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import {
  type DateCell,
  getTravelSubsidyProjectConfigRelationApi,
  projectTypes,
  queryNoSelectDateListApi,
} from '@/common/endpoints/subsidies/reports'
import { currentTime } from '@/common/calendar/date'
import { $request } from '@/common/request'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { placeholderMixin } from '@/mixins/subsidies/pageParts'
import type { ChosenItems } from './tripEditor'

const noDeduction = { id: '0', projectName: '无' }

/** One report item, or several deduction items. */
export function ProductListPage() {
  const page = usePage()
  const projectType = Number(page.query.type) || projectTypes.report
  const isDeduction = projectType === projectTypes.deduction
  if (isDeduction) page.title = '扣除项目'
  const chosenIds = ref(page.query.code?.split(',').filter(Boolean) ?? [])
  chosenIds.value = draft('ticks', () => chosenIds.value)() ?? chosenIds.value

  const { content: items, loading } = placeholderMixin(async () => {
    const { data } = await $request({ apiName: getTravelSubsidyProjectConfigRelationApi, params: { projectType } })
    return [...isDeduction ? [noDeduction] : [], ...(data ?? []).map(item => ({ ...item, id: String(item.id) }))]
  })
  onLoad(loading.load)

  function toggle(id: string) {
    const others = chosenIds.value.filter(chosen => chosen !== id && chosen !== noDeduction.id)
    if (!isDeduction || isSameId(id, noDeduction.id)) chosenIds.value = [id]
    else chosenIds.value = chosenIds.value.includes(id) ? others : [...others, id]
  }

  const { choose } = chooseMixin(takeAskedRow<ChosenItems>().answer)
  function confirm() {
    const names = (items.value ?? []).filter(({ id }) => chosenIds.value.includes(id)).map(({ projectName }) => projectName)
    if (chosenIds.value.length) choose({ code: chosenIds.value.join(), name: names.join() })
  }

  return reactive({ items, loading, isDeduction, chosenIds, toggle, confirm })
}

/** A day of the report's month. */
export function ChooseDatePage() {
  const [year, month, day] = (usePage().query.date || currentTime().format('YYYY-MM')).split('-')

  const { content: cells, loading } = placeholderMixin(async () =>
    (await $request({ apiName: queryNoSelectDateListApi, params: { date: `${year}-${month}` } })).data)
  onLoad(loading.load)

  const { answer } = takeAskedRow<string>()
  const { choose } = chooseMixin<DateCell>(({ date }) => answer(`${year}-${date}`))

  return reactive({
    cells,
    loading,
    heading: `${year}年${Number(month)}月`,
    current: day && `${month}-${day}`,
    choose: (cell: DateCell) => cell.canSelect !== 0 && choose(cell),
  })
}
