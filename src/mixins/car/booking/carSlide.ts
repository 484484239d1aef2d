import { watch } from 'vue'
import { draft } from '@/kit/draft'
import { Toast } from '@/common/feedback'
import { useIndexCarStore } from '@/common/store/indexCar'
import { pick } from '@/common/utils/pick'
import { passes } from '@/mixins/orderForm/passes'
import { onAnswer } from '@/mixins/pickers/picker'
import { followUseTime, leavesNow } from '../order/useTime'
import { type CarBookingHost, carBookingMixin } from './carBooking'
import { carMapMixin, type ChosenPlace, operations, placeTypes } from './carMap'

/** The car slide of the second home: the form is checked before the destination is asked for, which then hands over. */
export function carSlideMixin(host: CarBookingHost) {
  const store = useIndexCarStore()
  const form = carBookingMixin(host)
  const map = carMapMixin({ isOwn: () => form.choices.isOwn, confirmEndPlace })
  store.carUseTimeInfo = leavesNow()
  followUseTime()
  const kept = draft('carPlaces', () =>
    pick(store.$state, ['startPlaceInfo', 'startPlaceCityInfo', 'locationInfo', 'mapCenter', 'curPositionInfo', 'carUseTimeInfo']))()
  Object.assign(store, kept)
  let keepsStart = !!kept?.startPlaceInfo?.Regeocode
  watch(() => form.choices.isOwn, () => {
    if (!keepsStart) void map.getCurLocation(operations.platform)
    keepsStart = false
  })

  const hasStart = () => passes(store.startPlaceInfo.Regeocode?.Name, '请选择出发地!')

  function confirmEndPlace() {
    // He may have tapped on another pick-up point meanwhile, which was not found.
    if (!hasStart()) return
    form.handleToTcCar(pick(store.$state, ['startPlaceInfo', 'endPlaceInfo', 'startPlaceCityInfo', 'endPlaceCityInfo', 'carUseTimeInfo']))
  }
  onAnswer<ChosenPlace>('place', ({ location, locationName: name, placeType, isSettled }) => {
    if (isSettled) return confirmEndPlace()
    keepsStart = true
    void map.getPositionInfo(location.split(','), { operation: operations.search, placeType, name })
  }, { isAtOnce: true })

  async function selectEndPlace() {
    if (store.requestLoading) return Toast('请选择出发地!')
    if (!hasStart()) return
    if (host.tabType?.() === 1 ? await mayRidePrivately() : await form.validateIsCanUseCar()) map.handleToSelectPlace(placeTypes.end)
  }

  const mayRidePrivately = async () =>
    await form.validateIsCanUseCarPerson() && form.choices.checkPhone() && !!form.saveTcCarParams()

  return { form, map, selectEndPlace }
}
