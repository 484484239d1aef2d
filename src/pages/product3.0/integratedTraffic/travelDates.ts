import { computed, reactive, toRefs } from 'vue'
import { clampSearchDate, monthSpan, searchDay, type SearchDay } from '@/common/calendar/searchDates'
import { asDay, currentDay, dateHelper } from '@/common/calendar/date'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, noteDays } from '@/common/settings'

/** What the tab that shows is for. */
export interface DatedTab {
  isTrain(): boolean
  isInternational(): boolean
  isRoundTrip(): boolean
}

/** The days of the tab that shows, and the one calendar of all tabs. */
export function travelDates(tab: DatedTab) {
  const state = reactive({
    /** The departure, and of a round trip the return. */
    dates: [] as SearchDay[],
    /** Today */
    baseDay: currentDay(),
    /** Days after today on which trains can be booked, and the months that show them. */
    trainDayCount: 30,
    trainMonthsNum: 2,
  })
  async function getCommonConfig() {
    const { FutureCanBookDays, SystemDate } = await $request({ apiName: GetCommonConfig, config: { notNeedAbort: true } })
    state.baseDay = asDay(SystemDate) || state.baseDay
    state.trainDayCount = FutureCanBookDays - 1
    state.trainMonthsNum = monthSpan(state.baseDay, state.trainDayCount) + 1
  }

  /** Shows and keeps the days; a return before the departure becomes the day after it. */
  function keep(there: string, back = '') {
    const departure = searchDay(there, state.baseDay)
    if (tab.isTrain()) {
      state.dates = [departure]
      return void changeSettings({ DepartDateTrainJson: departure })
    }
    const comeback = searchDay(back < there ? dateHelper.add(there, 1) : back, state.baseDay)
    state.dates = tab.isRoundTrip() ? [departure, comeback] : [departure]
    changeSettings({ DepartDateFlightJson: departure, backDepartDateFlightJson: comeback })
  }

  /** Takes the days from the settings record, where lists and travel applications write too. */
  function updateDate() {
    const { DepartDateTrainJson, DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
    const base = state.baseDay = currentDay()
    const departure = tab.isTrain() ? DepartDateTrainJson : DepartDateFlightJson
    keep(clampSearchDate(departure?.fulldate, base), clampSearchDate(backDepartDateFlightJson?.fulldate, base, 1))
  }

  function handlePopupCalendarChange([there, back]: string[]) {
    keep(there!, back ?? asDay(GetSettings().backDepartDateFlightJson?.fulldate))
    noteDays()
  }

  const calendarProps = computed(() => {
    const first = state.baseDay
    const last = tab.isTrain() && dateHelper.add(first, state.trainDayCount)
    return {
      date: first,
      numMonths: tab.isTrain() ? state.trainMonthsNum : 12,
      range: tab.isRoundTrip(),
      defaultSelectedDate: state.dates.map(({ fulldate }) => fulldate),
      selectedMark: tab.isRoundTrip() ? ['去程', '返程'] : ['出发'],
      disabledDate: (day: string) => day < first || (!!last && day > last),
      tips: tab.isInternational() ? { text: '国际航班起降时间均为当地时间' } : undefined,
    }
  })

  return { ...toRefs(state), calendarProps, getCommonConfig, updateDate, handlePopupCalendarChange }
}
