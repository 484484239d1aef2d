import { computed, reactive, ref } from 'vue'
import { onLoad, onShow, usePage } from '@/kit/page'
import { productTypeConfig } from '@/common/products'
import { useTrip } from '@/common/trip'
import type { DateRequest } from '@/mixins/dates/dateControl'
import { bookingSearchMixin } from '@/mixins/search/bookingSearch'
import { flightCalendarMixin } from '@/mixins/search/flightCalendar'
import { FlightSearchFormMixin } from '@/mixins/search/flightSearch'

export function FlightIndex2Page(openCalendar: (request: DateRequest) => void = () => {}) {
  const { query } = usePage()
  const trip = useTrip()
  const productType = productTypeConfig.flight
  const ispoint = Number(query.ispoint) || 0
  const calendar = flightCalendarMixin({ open: openCalendar, lineType: (): number => form.currentLineType.value })
  const booking = bookingSearchMixin({ productType, hasOneSide: true, checkDate: () => void calendar.checkDate() })
  const form = FlightSearchFormMixin({
    dates: () => (calendar.dates.value?.fullDate ?? []).slice(0, lineCount()).map(fulldate => ({ fulldate })),
    isTravelBussiness: () => booking.IsTravelBussiness.value,
    processInstanceId: () => trip.ProcessInstanceId,
    ispoint: () => ispoint,
    knowsInnerFlights: false,
  })
  const lineCount = (): number => form.currentLineType.value + 1
  // After a reload he has tapped for 往返 already.
  const changeTabCount = ref(form.currentLineType.value)

  // The application fills the form once, so that it cannot undo a place picked afterwards.
  onLoad(() => booking.getAreaByProcessInstanceCode(productType))
  onShow(() => void calendar.checkDate())

  function changeTab(lineType: number) {
    changeTabCount.value++
    form.changeTab(lineType)
  }

  return reactive({
    ...booking,
    ...calendar,
    ...form,
    productType,
    changeTabCount,
    changeTab,
    offersPrivateSwitch: !ispoint && !Number(query.fromPrivateRecommend),
    filterSelectedCity: computed(() =>
      form.selectedCity.value.filter(line => line.depAddressData?.airName && line.arrAddressData?.airName)),
  })
}
