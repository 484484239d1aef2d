import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { calendarHelper, type CalendarModel } from '@/common/calendar/calendarHelper'
import type { DateRange } from '@/common/calendar/dateRange'
import { dateHelper } from '@/common/calendar/date'
import { inform } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { noteDays } from '@/common/settings'

interface StayPage {
  isInternational?(): boolean
  /** Other days were chosen. */
  dateChosen?(): void
  /** It lists what is to be had on these days, so the user is told when they have passed meanwhile. */
  listsForDays?: boolean
}

const { hotel } = productTypeConfig
const shortDate = (date = '') => date.replace('月', '-').replace('日', '')

/** The days of a stay, as pages show them, and the calendar in which they are chosen. */
export function hotelStayMixin(page: StayPage = {}) {
  const state = reactive({
    stay: undefined as DateRange | undefined,
    HotelDateJson: undefined as CalendarModel | undefined,
    /** "YYYY/MM/DD" */
    SysDate: '',
  })

  /** "YYYY-MM-DD" */
  const Date = computed((): string[] => state.stay?.fullDate ?? [])

  const hotelShowDate = computed(() => {
    const { fullDate = [], simpleDate = [], week = [], dateCount = 0, isMidnight = false } = state.stay ?? {}
    return {
      showStart: shortDate(simpleDate[0]),
      showEnd: shortDate(simpleDate[1]),
      startWeek: week[0] ?? '',
      endWeek: week[1] ?? '',
      days: dateCount,
      fullStart: fullDate[0] ?? '',
      fullEnd: fullDate[1] ?? '',
      isMidnight,
    }
  })

  /** What the page has shown before a reload. */
  const takeShownDays = page.listsForDays ? draft('stayDays', () => state.stay?.fullDate) : () => undefined
  let earliest = -1

  /** Takes these days, moved to where they can still be booked. Abroad it may still be yesterday. */
  function getSystemTime(dates = Date.value, dayOffset = -1) {
    const shown = state.stay?.fullDate ?? takeShownDays()
    earliest = dayOffset
    state.SysDate = dateHelper.getCurrentTime()
    state.stay = calendarHelper.CheckDateValidate(state.SysDate, dates, 3, page.isInternational?.(), hotel, dayOffset)
    const { fullDate, simpleDate: [start, end] } = state.stay
    if (!page.listsForDays || String(shown) !== String(dates) || fullDate[0] === dates[0]) return
    void inform(`入住日期已过，已为您改为${start}入住、${end}离店`)
  }

  /** When the page shows again. Gives whether its days had passed, so that what it lists is out of date. */
  function followDay() {
    const before = String(Date.value)
    if (state.stay) getSystemTime(Date.value, earliest)
    return String(Date.value) !== before
  }

  /** Before the page opens its `TwoDateControl`. */
  function ShowDateControlEvent() {
    getSystemTime()
    state.HotelDateJson = calendarHelper.initDates(Date.value, state.SysDate, 3, hotel)
  }

  return {
    ...toRefs(state),
    Date,
    hotelShowDate,
    getSystemTime,
    followDay,
    ShowDateControlEvent,
    checkDateInControl({ dateJson, checkTemp }: { dateJson: CalendarModel, checkTemp: string[] }) {
      state.HotelDateJson = calendarHelper.checkDateInControl(dateJson, checkTemp)
    },
    dateControlCheck({ fullDate }: DateRange) {
      // The calendar may have been open for long.
      getSystemTime(fullDate)
      page.dateChosen?.()
      noteDays()
    },
  }
}
