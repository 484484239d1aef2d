import { computed, reactive } from 'vue'
import { navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import { checkStandard, initBookMethod } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import type { DateRequest } from '@/mixins/dates/dateControl'
import { bookingSearchMixin, type FlightPlace } from '@/mixins/search/bookingSearch'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'
import { FlightSearchFormMixin, problemOf } from '@/mixins/search/flightSearch'
import { type FlightLine, withLine } from './recentLines'

const productType = productTypeConfig.flight

/** Older records keep the flag as text. */
const placeOf = (stored?: FlightPlace): FlightPlace =>
  stored?.airName ? { ...stored, international: String(stored.international || false) !== 'false' } : {}

/** The first generation's flight search. It has one pair of places, and is a search abroad when one of them is. */
export function FlightIndexPage(openCalendar: (request: DateRequest) => void = () => {}) {
  const { query } = usePage()
  const trip = useTrip()
  const places = computed(() => [placeOf(shownSettings.value.depAddressData), placeOf(shownSettings.value.arrAddressData)] as const)
  const isInternational = computed(() => places.value.some(({ international }) => international))
  const calendar = flightCalendarMixin({
    open: openCalendar,
    lineType: (): number => planeType.value,
    isInternational: () => isInternational.value,
  })
  const dates = () => calendar.dates.value?.fullDate.map(fulldate => ({ fulldate })) ?? []
  const booking = bookingSearchMixin({ productType, hasOneSide: true, checkDate: () => void calendar.checkDate() })
  const { currentLineType: planeType, depAddress, arrAddress, animation, exchangeCity }
    = FlightSearchFormMixin({
      dates,
      isTravelBussiness: () => booking.IsTravelBussiness.value,
      lineType: Number(query.planeType === '1'),
    })

  onLoad(() => {
    if (!initBookMethod(productType, !!query.isInternational)) trip.bookingMethod = 0
    return booking.getAreaByProcessInstanceCode(productType)
  })
  onShow(() => booking.isLoaded.value && calendar.checkDate())

  /** 0 departure, 1 arrival */
  function selectCity(side: 0 | 1) {
    const isInternational = !!places.value[side].international
    navigateTo('/pages/flight/destination/destination', { type: side + 1, isInternational, planeType: planeType.value })
  }

  function toList() {
    const [from, to] = places.value
    const problem = problemOf(from, to, dates(), planeType.value ? 2 : 0, isInternational.value, false)
    if (problem) return Toast(problem)
    const { isLogin } = changeSettings({
      selectedCity: withLine(GetSettings().selectedCity, { depAddressData: from, arrAddressData: to }),
      // The lists abroad read fields of their own.
      ...isInternational.value && { depAddressDataInternational: from, arrAddressDataInternational: to },
    })
    if (isLogin) checkStandard(productType, isInternational.value, planeType.value)
    else navigateTo('/pages/loginAndRegister/login/login')
  }

  return reactive({
    ...calendar,
    productType,
    planeType,
    isInternational,
    depAddress,
    arrAddress,
    animation,
    recentLines: computed(() =>
      (shownSettings.value.selectedCity ?? []).filter(line => line.depAddressData.airName && line.arrAddressData.airName)),
    selectLine: ({ depAddressData, arrAddressData }: FlightLine) => void changeSettings({ depAddressData, arrAddressData }),
    selectCity,
    exchangeCity,
    toList,
  })
}
