import { reactive } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { oftenUsedEntry, outboundOf, paramsOfFlight, paramsOfTransfer } from '@/mixins/flight/chosenFlight'
import type { FlightRow, TransferRow } from '@/mixins/flight/rows'
import type { FlightPlace } from '@/mixins/search/bookingSearch'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'
import { titleRouteMixin } from '@/mixins/search/titleRoute'
import { flightList3Mixin } from './flightList3'

const cityPicker = '/pages/product3.0/flight/index/cityAirport'
const detailPage = '/pages/product3.0/flight/detail'

const isSamePlace = (one: FlightPlace = {}, other: FlightPlace) => isSameId(one.cityId, other.cityId) && one.airName === other.airName

export function FlightList3Page(openCalendar: () => void = () => {}) {
  const lineType = (): number => strip.currentLineType.value
  const list = flightList3Mixin(lineType)
  const { requestParam } = list
  const strip = DateStripMixin({
    productType: productTypeConfig.flight,
    setDate: day => (requestParam.DepartDate = day),
    search: () => void list.getFlightlist(),
  })
  const calendar = flightCalendarMixin({
    open: openCalendar,
    lineType,
    departDate: () => requestParam.DepartDate,
    dayChosen: () => strip.initDateList(true),
  })
  const { titleSearch } = calendar

  onLoad((query) => {
    strip.currentLineType.value = Number(query.lineType) || 0
    // After a reload the saved day may have passed.
    calendar.checkDate()
    strip.initDateList(false)
    list.loadParam()
    return list.init()
  })

  // ---- the search form behind the title

  const titleRoute = titleRouteMixin(titleSearch, cityPicker, side => ({ type: side + 1, isInternational: 0, internationalFlag: 1 }))

  /** Every opening begins with what the list shows. */
  function handleTitleSearchChange(isOpen: boolean) {
    if (lineType()) return
    const { depAddressData = {}, arrAddressData = {} } = GetSettings()
    const { date: depDate, week: depWeek } = strip.currentDateObj.value
    if (isOpen) Object.assign(titleSearch, { depAddressData, arrAddressData, depDate, depWeek })
    titleSearch.open = isOpen
  }

  function handleTitleSearchConfirm() {
    const { depAddressData, arrAddressData, depDate: fulldate, depWeek: week } = titleSearch
    const { depAddressData: from, arrAddressData: to } = GetSettings()
    list.leave({ departure: !isSamePlace(from, depAddressData), arrival: !isSamePlace(to, arrAddressData) })
    changeSettings({ depAddressData, arrAddressData, DepartDateFlightJson: { fulldate, week } })
    // Left open overnight, the form still has the day that the list has searched.
    calendar.checkDate()
    list.loadParam()
    strip.initDateList(false)
    return list.getFlightlist()
  }

  // ---- rows

  const searched = () => ({ ...list.facts.value!, ...strip.currentDateObj.value })

  function jumpDetail(row: FlightRow) {
    const shown = lineType() === 1 ? outboundOf(row, searched()) : undefined
    const flight = { params: paramsOfFlight(row, searched()), row, search: list.searchSent(), shown }
    list.openFlight(flight, () => navigateTo(detailPage, { lineType: lineType() }))
  }

  function jumpTransferDetail(row: TransferRow) {
    const flight = { params: paramsOfTransfer(row, searched()), search: list.searchSent() }
    list.openFlight(flight, () => navigateTo(detailPage, { isTransfer: 1 }))
  }

  async function handleOftenUseClick(row: FlightRow) {
    const { DepartCityName, ArriveCityName } = searched()
    const from = { id: requestParam.DepartCityId, name: DepartCityName }
    await addFrequentlyUsed(oftenUsedEntry(row, from, { id: requestParam.ArriveCityId, name: ArriveCityName }))
  }

  onEvent('oftenUsedAdded', ({ productType, mainKey }) => {
    if (productType !== productTypeConfig.flight) return
    for (const row of list.flightList2.value) if (row.FlightNo === mainKey) row.IsCommonlyUsed = 1
  })

  return reactive({
    ...list,
    ...strip,
    ...calendar,
    ...titleRoute,
    handleTitleSearchChange,
    handleTitleSearchConfirm,
    jumpDetail,
    jumpTransferDetail,
    handleOftenUseClick,
  })
}
