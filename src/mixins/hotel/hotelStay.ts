import { computed, reactive, toRefs } from 'vue'
import { calendarHelper, type CalendarModel } from '@/common/calendar/calendarHelper'
import type { DateRange } from '@/common/calendar/dateRange'
import { dateHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'

interface StayPage {
  isInternational?(): boolean
  /** Other days were chosen. */
  dateChosen?(): void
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

  /** Takes these days, moved to where they can still be booked. Abroad it may still be yesterday. */
  function getSystemTime(dates = Date.value, dayOffset = -1) {
    state.SysDate = dateHelper.getCurrentTime()
    state.stay = calendarHelper.CheckDateValidate(state.SysDate, dates, 3, page.isInternational?.(), hotel, dayOffset)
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
    ShowDateControlEvent,
    checkDateInControl({ dateJson, checkTemp }: { dateJson: CalendarModel, checkTemp: string[] }) {
      state.HotelDateJson = calendarHelper.checkDateInControl(dateJson, checkTemp)
    },
    dateControlCheck(stay: DateRange) {
      state.stay = stay
      page.dateChosen?.()
    },
  }
}
