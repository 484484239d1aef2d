import { navigateTo, onShow } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { taken } from '@/mixins/orderForm/v1/rules'
import { passes } from '@/mixins/orderForm/passes'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'
import { hasCertificates } from '@/mixins/travellers/records'
import type { TrainTraveller } from '../order/trainOrder'
import type { FirstForm } from './form'

/** Who takes the train, and what the pickers have left for the form. */
export function passengersMixin(form: FirstForm) {
  const { kit, order, standard, seats, isGrab } = form
  const areCorrected = followEditor(() => order.passengerList.filter(hasCertificates), kit)
  const hasPassengers = () => passes(order.passengerList.length, '请添加乘车人')

  /** Another rail account knows other passengers. */
  function takeAccount() {
    const { account12306, is12306Account } = GetSettings()
    const isOther = !!account12306 && account12306 !== order.account12306
    if (isOther || form.variant === 'plain') order.is12306Account = !!is12306Account
    if (!isOther) return
    order.account12306 = account12306
    if (!order.is12306Account) return
    changeSettings({ selectedPassengerList: [] })
    seats.clearSeats()
  }

  /** Whether they have to be judged. */
  function takePassengers() {
    const { people, areOthers } = taken<TrainTraveller>(GetSettings().selectedPassengerList ?? [], order.passengerList)
    if (areOthers) seats.clearSeats()
    order.passengerList = people
    return areCorrected() || areOthers
  }

  onShow(() => {
    const isBackWithApplications = kit.takeChosenApplications()
    if (!form.isRender) return
    takeAccount()
    if (!isBackWithApplications && takePassengers()) return standard.checkTrainTravelStandard()
  })

  function addPassenger() {
    changeSettings((settings) => {
      if (settings.trainParams) settings.trainParams.MaxBookCount = order.maxCount
      settings.selectedPassengerList = order.passengerList
    })
    kit.tellPeople()
    if (order.is12306Account && !isGrab) navigateTo('/pages/train/passenger12306/passenger12306')
    else navigateTo(passengerPage, { productType: kit.productType })
  }

  function delPassenger(passenger: TrainTraveller) {
    seats.clearSeats()
    return standard.deletePassenger(passenger)
  }

  function jumpApply() {
    if (hasPassengers()) kit.openApplications(order.passengerList)
  }

  return { hasPassengers, addPassenger, delPassenger, jumpApply }
}
