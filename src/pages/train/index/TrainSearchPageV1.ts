import { reactive } from 'vue'
import { navigateTo, onLoad, onShow } from '@/kit/page'
import { initBookMethod } from '@/common/members/bookingPermission'
import { checkLogin } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { useTrip } from '@/common/trip'
import { saveTrainDay } from '@/mixins/dates/dateStrip'
import { bookingSearchMixin } from '@/mixins/search/bookingSearch'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { trainRouteMixin } from '@/mixins/search/trainSearch'

const { train } = productTypeConfig

/** The first generation's train search. */
export function TrainSearchPageV1() {
  const trip = useTrip()
  const calendar = trainDateMixin(saveTrainDay)
  const getDate = () => calendar.getDate().catch(tellRefusal)
  const booking = bookingSearchMixin({ productType: train, getDate })
  const route = trainRouteMixin()

  onLoad(() => {
    if (!initBookMethod(train)) trip.bookingMethod = 0
    return booking.getAreaByProcessInstanceCode(train)
  })

  let hasShown = false
  onShow(() => {
    if (hasShown && booking.isLoaded.value) void getDate()
    hasShown = true
  })

  function query() {
    if (!route.mayQuery()) return
    route.keepSearch()
    checkLogin('/pages/train/list/list')
  }

  return reactive({
    ...route,
    calendar,
    selectDeparture: (title: 0 | 1) => navigateTo('/pages/train/departure/departure', { title }),
    query,
  })
}
