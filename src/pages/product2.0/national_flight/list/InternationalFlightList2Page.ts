import { computed, reactive } from 'vue'
import { onLoad } from '@/kit/page'
import { productTypeConfig } from '@/common/products'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'
import { internationalFlightListMixin } from './internationalFlightList'

export function InternationalFlightList2Page(openCalendar: () => void = () => {}) {
  const list = internationalFlightListMixin(1)
  const { requestParam, quickFilter } = list
  const strip = DateStripMixin({
    productType: productTypeConfig.flight,
    setDate: day => (requestParam.departDate = day),
    search: () => void list.getFlightlist(),
  })
  const calendar = flightCalendarMixin({
    open: openCalendar,
    isInternational: () => true,
    departDate: () => requestParam.departDate,
    dayChosen: () => strip.initDateList(true),
  })

  onLoad(() => {
    // After a reload the saved day may have passed.
    calendar.checkDate()
    strip.initDateList(false)
    return list.getFlightlist()
  })

  const quickFilters = computed(() => [
    quickFilter('仅看直飞', 'goFilter', 1, 'specialFilterList'),
    ...['上午飞', '下午飞', '晚上飞'].map((name, index) => quickFilter(name, 'goFilter', index + 2, 'departTimeList')),
  ])

  return reactive({ ...list, ...strip, ...calendar, quickFilters })
}
