import { navigateTo, usePage } from '@/kit/page'
import { checkStandard } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'
import { beginTrip } from '@/common/trip'
import type { DateRequest } from '@/mixins/dates/dateControl'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { bookingSearchMixin, flightPlaceFields } from './bookingSearch'
import { whileSearching } from './lateAnswers'
import { flightCalendarMixin } from './flightCalendar'
import { FlightSearchFormMixin, problemOf } from './flightSearch'

interface FlightTabHost {
  isInternational(): boolean
  /** 1 business, 0 private */
  isTravelBussiness(): number
  processInstanceId(): string
  /** The page has filled the search from an application of its own choice. */
  isFilled?(): boolean
  /** The application that came with the page leads abroad. */
  openAbroad?(): void
  open(request: DateRequest): void
}

const { flight } = productTypeConfig

/** The flight form of the homes with several products. Unlike the newest form it opens the list without asking about the application. */
export function flightTabMixin(host: FlightTabHost) {
  const page = usePage()
  const days = () => calendar.dates.value?.fullDate.map(fulldate => ({ fulldate })) ?? []
  const form = FlightSearchFormMixin({ ...host, dates: days })
  const calendar = flightCalendarMixin({ ...host, lineType: (): number => form.currentLineType.value })
  const { checkDate } = calendar
  const { getAreaByProcessInstanceCode } = bookingSearchMixin({ productType: flight, checkDate, openAbroad: host.openAbroad })
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  let isLoadInitApi = false

  function reloadParam() {
    calendar.checkDate()
    if (!isLoadInitApi && !host.isInternational() && !host.isFilled?.()) void getAreaByProcessInstanceCode(flight)
    isLoadInitApi = true
  }

  /** Here a single place changes sides too. */
  function exchangeCity() {
    if (form.depAddress.value && form.arrAddress.value) return form.exchangeCity()
    const [departure, arrival] = flightPlaceFields(host.isInternational())
    const settings = GetSettings()
    changeSettings({ [departure]: settings[arrival], [arrival]: settings[departure] })
  }

  const toFlightList = () => whileSearching(page, search)
  async function search() {
    const settings = GetSettings()
    const ProcessInstanceId = host.processInstanceId()
    const [from, to] = flightPlaceFields(host.isInternational()).map(field => settings[field]?.airName ? settings[field] : {})
    const problem = problemOf(from!, to!, days(), form.currentLineType.value, host.isInternational(), false)
    if (problem) return Toast(problem)
    if (host.isTravelBussiness() === 1 && !await checkNeedBindALiPay()) return
    if (!settings.isLogin) return navigateTo('/pages/loginAndRegister/login/login')
    beginTrip({ ProcessInstanceId }, () => checkStandard(flight, host.isInternational(), form.currentLineType.value, '2.0'))
  }

  return { ...form, ...calendar, reloadParam, exchangeCity, toFlightList }
}
