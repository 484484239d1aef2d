import { reactive, toRefs } from 'vue'
import { calendarHelper, flightDatesWith } from '@/common/calendar/calendarHelper'
import { asDay, dateHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'
import { useIndexTrainStore } from '@/common/store/indexTrain'

export interface StripDay {
  /** "YYYY-MM-DD" */
  fulldate: string
  /** "MM-DD" */
  date: string
  label: string
  index: number
  checked: boolean
}

export interface DateStripHost {
  /** 5 flight or 6 train */
  productType: number
  /** A booked flight gets a new date. */
  isFlightChangeTicket?: boolean
  isInternational?(): boolean
  /** No search is pending. Without this, each new strip searches. */
  isLoaded?(): boolean
  /** Takes the day to search, as it was saved, and of a flight all saved dates. */
  setDate(DepartDate: string, dates: string[]): void
  search(): void
}

/** Fifteen days around the saved date; a tap on one saves it and searches. */
export function DateStripMixin(host: DateStripHost) {
  const isTrain = host.productType === productTypeConfig.train
  const state = reactive({
    dateList: [] as StripDay[],
    /** Today, "YYYY-MM-DD" */
    nowTime: '',
    /** The chosen day and its label. */
    currentDateObj: { date: '', week: '' },
    /** 2: the return trip, whose days begin on the departure day. */
    currentLineType: 0,
  })

  function setDateListData(firstDay: string, chosenDay: string) {
    const [first, chosen] = [asDay(firstDay), asDay(chosenDay)]
    const start = dateHelper.diffDate(first, chosen) >= 7 ? dateHelper.add(chosen, -7) : first
    state.nowTime = dateHelper.getCurrentTime('YYYY-MM-DD')
    state.dateList = Array.from({ length: 15 }, (_, index) => {
      const fulldate = dateHelper.add(start, index)
      return { fulldate, date: fulldate.slice(5), label: dateHelper.getWeek(fulldate, state.nowTime), index, checked: fulldate === chosen }
    })
    const day = state.dateList.find(({ checked }) => checked)
    if (day) state.currentDateObj = { date: chosen, week: day.label }
  }

  function savedDates() {
    const { changeFlightDate, DepartDateFlightJson, backDepartDateFlightJson, DepartDateTrainJson } = GetSettings()
    if (host.isFlightChangeTicket) return [changeFlightDate]
    return isTrain ? [DepartDateTrainJson] : [DepartDateFlightJson, backDepartDateFlightJson]
  }

  function initDateList(maySearch = host.isLoaded?.() ?? true) {
    const [there = '', back = ''] = savedDates().map(day => day?.fulldate)
    const isWayBack = state.currentLineType === 2
    const chosen = isWayBack ? back : there
    host.setDate(chosen, [there, back].filter(day => day))
    setDateListData((isWayBack && there) || dateHelper.getCurrentTime(), chosen)
    // The list of journeys with a change of trains searches by itself.
    if (maySearch && !(isTrain && useIndexTrainStore().trainIsTransfer)) host.search()
  }

  function checkHeaderDate({ fulldate, label: week }: StripDay) {
    if (host.isFlightChangeTicket) changeSettings({ changeFlightDate: { fulldate, week } })
    else if (isTrain) changeSettings({ DepartDateTrainJson: { fulldate, week } })
    else {
      const dates = flightDatesWith(fulldate, state.currentLineType)
      calendarHelper.CheckDateValidate(state.nowTime, dates, 0, host.isInternational?.(), host.productType)
    }
    initDateList(true)
  }

  return { ...toRefs(state), setDateListData, initDateList, checkHeaderDate }
}
