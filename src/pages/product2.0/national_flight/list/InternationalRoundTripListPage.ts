import { computed, reactive } from 'vue'
import { onLoad } from '@/kit/page'
import type { DateRange } from '@/common/calendar/dateRange'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'
import { internationalFlightListMixin } from './internationalFlightList'

export function InternationalRoundTripListPage(openCalendar: () => void = () => {}) {
  const list = internationalFlightListMixin(2)
  const calendar = flightCalendarMixin({ open: openCalendar, lineType: () => 1, isInternational: () => true })

  function selectDates(range: DateRange) {
    calendar.dateControlCheck(range)
    const [departDate, returnDate] = range.fullDate
    Object.assign(list.requestParam, { departDate, returnDate })
    return list.getFlightlist()
  }

  onLoad(() => selectDates(calendar.checkDate()))

  const quickFilters = computed(() => [
    list.quickFilter('去程直飞', 'goFilter', 1, 'specialFilterList'),
    list.quickFilter('返程直飞', 'backFilter', 1, 'specialFilterList'),
  ])

  return reactive({ ...list, ...calendar, quickFilters, selectDates })
}
