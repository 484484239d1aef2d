import { ref, shallowRef } from 'vue'
import {
  initShowDateView,
  type ShownDay,
  singleDateCalendar,
  type SingleDateModel,
  type SingleDateOptions,
} from '@/common/calendar/singleDateCalendar'
import { dateHelper } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { clampSearchDate } from '@/common/calendar/searchDates'
import { GetSettings } from '@/common/settings'

/** The day of a train search whose page has a `OneDateControl`. */
export function trainDateMixin() {
  const calendar = singleDateCalendar()
  const today = dateHelper.getCurrentTime()
  const dateDate = ref(initShowDateView(clampSearchDate(GetSettings().DepartDateTrainJson?.fulldate, today), today))
  /** Absent until the service has told how far ahead trains can be booked. */
  const dateListView = shallowRef<SingleDateModel>()
  const SysDate = ref('')

  let config: SingleDateOptions & { SystemDate: string } | undefined

  async function getDate() {
    config = await $request({ apiName: GetCommonConfig, config: { notNeedAbort: true } })
    SysDate.value = config.SystemDate
    checkDateEvent(calendar.checkDate(config, '', productTypeConfig.train))
  }

  function checkDateEvent(day: ShownDay) {
    dateDate.value = day
    dateListView.value = calendar.initDate()
  }

  /** Marks a day in the calendar without saving it. */
  async function setDateControlData(day?: string) {
    if (!config) await getDate()
    checkDateEvent(calendar.checkDate(config, day, productTypeConfig.train, false, 0, false))
  }

  return { dateDate, dateListView, SysDate, getDate, setDateControlData, checkDateEvent }
}
