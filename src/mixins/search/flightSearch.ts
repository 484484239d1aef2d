import { computed, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { getBookingListUrl } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { type FlightPlace, flightPlaceFields } from './bookingSearch'
import { whileSearching } from './lateAnswers'
import { type SearchFormHost, searchFormMixin } from './searchForm'

declare module '@/common/settings' {
  interface Settings {
    /** Often used lines, which an earlier version of the app may have left. */
    selectedCity1?: { depAddressData: FlightPlace, arrAddressData: FlightPlace }[]
  }
}

/** The one city with flights between its own airports. */
const cityWithInnerFlights = 401

/** Why no search can be made. */
export function problemOf(
  from: FlightPlace,
  to: FlightPlace,
  [there, back]: { fulldate?: string }[],
  lineType: number,
  isInternational: boolean,
  knowsInnerFlights = true,
) {
  if (!from.cityId) return '请选择出发城市'
  if (!to.cityId) return '请选择目的地城市'
  if (!there?.fulldate) return '请选择出发日期'
  if (lineType === 2 && !back?.fulldate) return '请选择返程日期'
  const mayStay = knowsInnerFlights && Number(from.cityId) === cityWithInnerFlights
  if (Number(from.cityId) === Number(to.cityId) && !mayStay) return '出发地和目的地不能相同'
  const goesAbroad = !!(from.international || to.international)
  if (goesAbroad !== isInternational) return isInternational ? '请选择国际出发地或目的地' : '请选择国内出发地和目的地'
}

interface FlightSearchHost extends SearchFormHost {
  isInternational?(): boolean
  knowsInnerFlights?: boolean
  /** 0 one way, 1 round trip: as the form opens. */
  lineType?: number
  /** Of several forms on one page. */
  name?: string
}

/** A flight search form. It shows the places of the settings record, to which the picker and the list write as well. */
export function FlightSearchFormMixin(host: FlightSearchHost) {
  const page = usePage()
  const { animation, swapped, openList } = searchFormMixin(host)
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const isInternational = computed(() => host.isInternational?.() ?? false)
  const { currentLineType } = toRefs(asLeft({ currentLineType: host.lineType ?? 0 }, `tripType${host.name ?? ''}`))

  const placeOf = (side: 0 | 1) => computed((): FlightPlace => {
    const place = shownSettings.value[flightPlaceFields(isInternational.value)[side]]
    return place?.airName ? place : {}
  })
  const [from, to] = [placeOf(0), placeOf(1)]
  const selectedCity = computed(() => shownSettings.value.selectedCity1 ?? [])

  function exchangeCity() {
    if (!from.value.airName || !to.value.airName) return
    const [departure, arrival] = flightPlaceFields(isInternational.value)
    changeSettings({ [departure]: to.value, [arrival]: from.value })
    swapped()
  }

  function selectOftenLine(depCityId?: number, arrCityId?: number) {
    const line = selectedCity.value.find(({ depAddressData: from, arrAddressData: to }) =>
      isSameId(from.cityId, depCityId) && isSameId(to.cityId, arrCityId))
    if (line) changeSettings({ depAddressData: line.depAddressData, arrAddressData: line.arrAddressData })
  }

  const goToList = () => whileSearching(page, search)
  async function search() {
    const application = host.processInstanceId?.() ?? ''
    const problem = problemOf(from.value, to.value, host.dates(), currentLineType.value, isInternational.value, host.knowsInnerFlights)
    if (problem) return Toast(problem)
    if (host.isTravelBussiness() === 1 && !await checkNeedBindALiPay()) return
    if (!GetSettings().isLogin) return navigateTo('/pages/loginAndRegister/login/login')

    const ProductType = productTypeConfig.flight
    const IsInternational = isInternational.value
    const { redirectUrl } = getBookingListUrl(ProductType, IsInternational, currentLineType.value, '2.0', host.ispoint?.())
    if (redirectUrl) await openList(redirectUrl, application, {
      ProductType,
      IsInternational,
      OrgCity: from.value.airName!,
      DstCity: to.value.airName!,
    })
  }

  return {
    isInternational,
    currentLineType,
    animation,
    selectedCity,
    depAddress: computed(() => from.value.airName ?? ''),
    arrAddress: computed(() => to.value.airName ?? ''),
    changeTab: (lineType: number) => void (currentLineType.value = lineType),
    /** 1 departure, 2 arrival */
    selectCity: (type: 1 | 2) =>
      navigateTo('/pages/product3.0/flight/index/cityAirport', { type, isInternational: Number(isInternational.value) }),
    exchangeCity,
    selectOftenLine,
    goToList,
  }
}
