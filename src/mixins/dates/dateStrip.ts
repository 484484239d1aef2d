import { computed, ref } from 'vue'
import { calendarHelper, flightDatesWith } from '@/common/calendar/calendarHelper'
import { asDay, currentDay, dateHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, type SavedDay } from '@/common/settings'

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
  /** A booked ticket gets a new date, which is no search's. */
  ticketDay?: { read(): string | undefined, save(day: SavedDay): void }
  isInternational?(): boolean
  /** No search is pending. Without this, each new strip searches. */
  isLoaded?(): boolean
  /** Takes the day to search, as it was saved, and of a flight all saved dates. */
  setDate(DepartDate: string, dates: string[]): void
  search(): void
}

export const saveTrainDay = (DepartDateTrainJson: SavedDay) => void changeSettings({ DepartDateTrainJson })

/** Fifteen days around the saved date; a tap on one saves it and searches. */
export function DateStripMixin(host: DateStripHost) {
  const isTrain = host.productType === productTypeConfig.train
  /** 2: the return trip, whose days begin on the departure day. */
  const currentLineType = ref(0)
  const range = ref<{ start: string, chosen: string }>()

  /** Left open overnight, it still shows the day that was searched, under its new name. */
  const dateList = computed((): StripDay[] => {
    if (!range.value) return []
    const { start, chosen } = range.value
    return Array.from({ length: 15 }, (_, index) => {
      const fulldate = dateHelper.add(start, index)
      return { fulldate, date: fulldate.slice(5), label: dateHelper.getWeek(fulldate, currentDay()), index, checked: fulldate === chosen }
    })
  })
  /** The chosen day and its label. */
  const currentDateObj = computed<{ date: string, week: string }>((before = { date: '', week: '' }) => {
    const date = dateList.value.find(({ checked }) => checked)?.fulldate ?? before.date
    return { date, week: dateHelper.getWeek(date, currentDay()) }
  })

  function setDateListData(chosenDay: string, firstDay = currentDay()) {
    const [first, chosen] = [asDay(firstDay), asDay(chosenDay)]
    range.value = { start: dateHelper.diffDate(first, chosen) >= 7 ? dateHelper.add(chosen, -7) : first, chosen }
  }

  function savedDates() {
    const { DepartDateFlightJson, backDepartDateFlightJson, DepartDateTrainJson } = GetSettings()
    if (host.ticketDay) {
      const saved = host.ticketDay.read()
      // The page may be opened again on another day, and a missed ticket's own day has passed.
      return [saved && asDay(saved) < currentDay() ? currentDay() : saved]
    }
    return (isTrain ? [DepartDateTrainJson] : [DepartDateFlightJson, backDepartDateFlightJson]).map(day => day?.fulldate)
  }

  function initDateList(maySearch = host.isLoaded?.() ?? true) {
    const [there = '', back = ''] = savedDates()
    const isWayBack = currentLineType.value === 2
    const chosen = isWayBack ? back : there
    host.setDate(chosen, [there, back].filter(day => day))
    setDateListData(chosen, (isWayBack && there) || undefined)
    if (maySearch) host.search()
  }

  function checkHeaderDate({ fulldate, label: week }: StripDay) {
    if (host.ticketDay) host.ticketDay.save({ fulldate, week })
    else if (isTrain) saveTrainDay({ fulldate, week })
    else {
      const dates = flightDatesWith(fulldate, currentLineType.value)
      const range = calendarHelper.CheckDateValidate(currentDay(), dates, 0, host.isInternational?.(), host.productType)
      calendarHelper.setFlightDateCache(range.fullDate, range.week)
    }
    initDateList(true)
  }

  return { currentLineType, dateList, currentDateObj, setDateListData, initDateList, checkHeaderDate }
}
