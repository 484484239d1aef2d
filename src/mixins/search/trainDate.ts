import { ref, shallowRef } from 'vue'
import {
  initShowDateView,
  type ShownDay,
  singleDateCalendar,
  type SingleDateModel,
  type SingleDateOptions,
} from '@/common/calendar/singleDateCalendar'
import { asDay, currentDay } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { clampSearchDate } from '@/common/calendar/searchDates'
import { GetSettings, noteDays, type SavedDay } from '@/common/settings'

/** A day on which trains can be booked, in a page with a `OneDateControl`. A search form gives `store` for its own. */
export function trainDateMixin(store: (day: SavedDay) => void = () => {}) {
  const calendar = singleDateCalendar()
  const savedDay = (today = currentDay()) => initShowDateView(clampSearchDate(GetSettings().DepartDateTrainJson?.fulldate, today), today)
  const dateDate = ref(savedDay())
  /** Absent until the service has told how far ahead trains can be booked. */
  const dateListView = shallowRef<SingleDateModel>()
  const SysDate = ref('')

  let config: SingleDateOptions & { SystemDate: string } | undefined

  async function getDate() {
    // What is searched meanwhile, or if the answer doesn't come.
    dateDate.value = savedDay()
    await loadConfig()
    setDay()
  }

  async function loadConfig() {
    config = await $request({ apiName: GetCommonConfig, config: { notNeedAbort: true } })
    SysDate.value = config.SystemDate
  }

  /** Without a day, that of the search. */
  function mark(day?: string) {
    dateDate.value = calendar.checkDate(config, day, productTypeConfig.train)
    dateListView.value = calendar.initDate()
  }

  function setDay(day?: string) {
    mark(day)
    store({ fulldate: asDay(dateDate.value.fullDate), week: dateDate.value.weekView })
  }

  async function setDateControlData(day?: string) {
    if (!config) await loadConfig()
    mark(day)
  }

  function checkDateEvent({ fullDate }: ShownDay) {
    setDay(fullDate)
    noteDays()
  }

  return { dateDate, dateListView, SysDate, getDate, setDateControlData, checkDateEvent }
}
