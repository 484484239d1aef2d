import { computed, reactive } from 'vue'
import { navigateTo, onLoad, usePage } from '@/kit/page'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { outboundOf, paramsOfFlight } from '@/mixins/flight/chosenFlight'
import { flightFilterMixin } from '@/mixins/flight/flightFilter'
import { flightSearchMixin, newFlightRequest } from '@/mixins/flight/flightSearch'
import type { FlightRow } from '@/mixins/flight/rows'
import { sortEntriesOf } from '@/mixins/flight/sortEntries'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'

export function FlightList2Page(openCalendar: () => void = () => {}) {
  const { query } = usePage()
  const lineType = Number.parseInt(query.lineType ?? '') || 0
  const list = flightSearchMixin({
    lineType: () => lineType,
    request: newFlightRequest(),
    send: request => ask(GetFlightListV2, request),
    fold: rows => rows.map(row => ({ ...row, ArriveDateStr: row.ArriveDateStr.replace('-', ':') })),
    arrow: ' ⇀ ',
  })
  const { requestParam } = list
  const filter = flightFilterMixin(list, { keepsAirports: true })
  const strip = DateStripMixin({
    productType: productTypeConfig.flight,
    setDate: day => (requestParam.DepartDate = day),
    search: () => void list.getFlightlist(),
  })
  const calendar = flightCalendarMixin({
    open: openCalendar,
    lineType: () => lineType,
    departDate: () => requestParam.DepartDate,
    dayChosen: () => strip.initDateList(true),
  })

  onLoad(() => {
    strip.currentLineType.value = lineType
    // After a reload the saved day may have passed.
    calendar.checkDate()
    strip.initDateList(false)
    list.loadParam()
    return list.getFlightlist()
  })

  function jumpDetail(row: FlightRow) {
    const searched = { ...list.facts.value!, ...strip.currentDateObj.value }
    const flight = { params: paramsOfFlight(row, searched), shown: lineType === 1 ? outboundOf(row, searched) : undefined }
    list.openFlight(flight, () => navigateTo('/pages/product2.0/flight/detail/detail', { lineType, ispoint: query.ispoint || 0 }))
  }

  return reactive({
    ...list,
    ...filter,
    ...strip,
    ...calendar,
    isPoints: Number(query.ispoint) === 1,
    isShowFooter: computed(() => list.isLoaded.value && Object.keys(list.screenList.value).length > 0),
    bottomScreens: sortEntriesOf(list),
    quickFilters: computed(() => [
      ...['上午飞', '下午飞', '晚上飞'].map((name, index) =>
        ({ name, isOn: requestParam.FlightDepartTimeList.map(Number).includes(index + 2), toggle: () => filter.toggleTime(index + 2) })),
      ...list.offersBigModel.value ? [{ name: '大机型', isOn: list.isBigModel.value, toggle: list.setBigModelList }] : [],
    ]),
    jumpDetail,
  })
}
