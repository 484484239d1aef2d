import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { calendarHelper, type CalendarModel } from '@/common/calendar/calendarHelper'
import type { DateRange } from '@/common/calendar/dateRange'
import { singleDateCalendar, type SingleDateModel } from '@/common/calendar/singleDateCalendar'
import { dateHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'
import { GetSettings, noteDays } from '@/common/settings'
import type { DateRequest } from '@/mixins/dates/dateControl'
import type { FlightPlace } from './bookingSearch'

export interface FlightCalendarHost {
  /** Opens the page's `OneDateControl` (`controlType` 1) or `TwoDateControl` (2). */
  open(request: DateRequest): void
  /** 0 one way, 1 round trip or its way there, 2 its way back */
  lineType?(): number
  isInternational?(): boolean
  /** The day that a list shows. */
  departDate?(): string
  /** A list's new day has been saved. */
  dayChosen?(): void
}

const { flight } = productTypeConfig

/** The calendars of flight forms and lists, over the dates in the settings record. */
export function flightCalendarMixin(host: FlightCalendarHost) {
  const calendar = singleDateCalendar()
  const lineType = () => host.lineType?.() ?? 0
  const isInternational = () => host.isInternational?.() ?? false

  const state = shallowReactive({
    /** Departure and return, as a form shows them. */
    dates: undefined as DateRange | undefined,
    oneJsonDate: undefined as SingleDateModel | undefined,
    twoJsonDate: undefined as CalendarModel | undefined,
    systemTime: '',
    /** The choice is the list's new day, and not only that of the form behind its title. */
    dateCache: true,
  })
  /** The form that a list opens from its title. */
  const titleSearch = reactive({
    open: false,
    depDate: '',
    depWeek: '',
    depAddressData: {} as FlightPlace,
    arrAddressData: {} as FlightPlace,
  })

  /** Moves the saved dates out of the past. */
  function checkDate() {
    const { DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
    const saved = [DepartDateFlightJson?.fulldate ?? '', backDepartDateFlightJson?.fulldate ?? '']
    state.systemTime = dateHelper.getCurrentTime()
    const dates = state.dates = calendarHelper.CheckDateValidate(state.systemTime, saved, 12, isInternational(), flight)
    calendarHelper.setFlightDateCache(dates.fullDate, dates.week)
    return dates
  }

  /** `isOwnDate`: a list chooses the one day of its leg. */
  function openDateControl(isOwnDate = false) {
    state.dateCache = !titleSearch.open
    const { fullDate } = checkDate()
    const request = { sysDate: state.systemTime, productType: flight }
    if (lineType() && !isOwnDate) {
      const JsonDate = state.twoJsonDate = calendarHelper.initDates(fullDate, state.systemTime)
      return host.open({ ...request, controlType: 2, JsonDate, dateScrollTop: JsonDate.scrollTop })
    }
    const ownDate = titleSearch.open ? titleSearch.depDate : host.departDate?.()
    calendar.checkDate({}, isOwnDate ? ownDate : '', flight, isInternational())
    const JsonDate = state.oneJsonDate = calendar.initDate(lineType())
    host.open({ ...request, controlType: 1, JsonDate, dateScrollTop: JsonDate.scrollTop })
  }

  /** A form's choice. */
  function dateControlCheck(range: DateRange) {
    state.dates = range
    calendarHelper.setFlightDateCache(range.fullDate, range.week)
    noteDays()
  }

  /** A list's choice. */
  function setListDateControl({ fullDate, week }: DateRange) {
    if (!state.dateCache) {
      state.dateCache = true
      return void Object.assign(titleSearch, { depDate: fullDate[0], depWeek: week[0] })
    }
    calendarHelper.setFlightDateCache(fullDate, week)
    host.dayChosen?.()
  }

  function checkDateInControl({ dateJson, checkTemp }: { dateJson: CalendarModel, checkTemp: string[] }) {
    if (lineType() === 1) state.twoJsonDate = calendarHelper.checkDateInControl(dateJson, checkTemp)
  }

  /** For the page's `OneDateControl`. */
  const oneDateProps = computed(() => ({
    dateJson: state.oneJsonDate,
    scrollTop: state.oneJsonDate?.scrollTop,
    sysDate: state.systemTime,
    ProductType: flight,
    lineType: lineType(),
    isInternational: isInternational(),
  }))

  const operations = { checkDate, openDateControl, dateControlCheck, setListDateControl, checkDateInControl }
  return { ...toRefs(state), titleSearch, oneDateProps, ...operations }
}
