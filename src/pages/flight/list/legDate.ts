import { computed, reactive, toRefs } from 'vue'
import type { DateRange } from '@/common/calendar/dateRange'
import { asDay, dateFormatHelper, dateHelper } from '@/common/calendar/date'
import { changeSettings, GetSettings } from '@/common/settings'
import type { FlightSearch } from '@/mixins/flight/flightSearch'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'

/** A step names the weekday also for today and tomorrow. */
const stepped = (fulldate: string) => ({ fulldate, week: dateFormatHelper.DateToWeek(fulldate) })
const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')

/** The day of a list's leg: its two steps and its calendar. */
export function legDateMixin({ requestParam, goInfo, isLoaded, getFlightlist }: FlightSearch, lineType: number, open: () => void) {
  const isWayBack = lineType === 2
  const field = isWayBack ? 'backDepartDateFlightJson' : 'DepartDateFlightJson'
  const state = reactive({ week: '', isDisabled: false })
  const calendar = flightCalendarMixin({ open, lineType: () => lineType, departDate: () => requestParam.DepartDate })

  /** The way back cannot begin before the way out has landed. */
  const floor = () => [today(), asDay(goInfo.value?.ArriveTime)].sort()[1]!

  function takeSavedDate(earliest = floor()) {
    const { fulldate = '', week = '' } = GetSettings()[field] ?? {}
    requestParam.DepartDate = fulldate
    Object.assign(state, { week, isDisabled: fulldate <= earliest })
  }

  function loadDate() {
    // After a reload the saved day may have passed.
    if ((GetSettings()[field]?.fulldate ?? '') < today()) calendar.checkDate()
    takeSavedDate()
  }

  function changeDate(step: 1 | -1) {
    if (!isLoaded.value || (step < 0 && state.isDisabled)) return
    const next = dateHelper.add(requestParam.DepartDate, step)
    const day = step < 0 && next < floor() ? floor() : next
    const back = GetSettings().backDepartDateFlightJson?.fulldate ?? ''
    changeSettings({ ...step > 0 && { backDepartDateFlightJson: stepped(day > back ? day : back) }, [field]: stepped(day) })
    takeSavedDate(step > 0 ? '' : floor())
    return getFlightlist()
  }

  function dateControlCheck(range: DateRange) {
    calendar.dateControlCheck(range)
    takeSavedDate(today())
    return getFlightlist()
  }

  return {
    ...toRefs(state),
    DepartDate2: computed(() => dateHelper.formatDateTime(requestParam.DepartDate, 'MM-DD')),
    oneDateProps: calendar.oneDateProps,
    openCalendar: () => calendar.openDateControl(true),
    loadDate,
    changeDate,
    dateControlCheck,
  }
}
