import { onShow } from '@/kit/page'
import { taken } from '@/mixins/orderForm/v1/rules'
import { passes } from '@/mixins/orderForm/passes'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, chosenTravellers } from '@/mixins/travellers/handOver'
import { hasCertificates } from '@/mixins/travellers/records'
import type { TrainTraveller } from '../order/trainOrder'
import type { FirstForm } from './form'

/** Who takes the train, and what the pickers have left for the form. */
export function passengersMixin(form: FirstForm) {
  const { kit, order, standard, seats, isGrab } = form
  const areCorrected = followEditor(() => order.passengerList.filter(hasCertificates), kit)
  const hasPassengers = () => passes(order.passengerList.length, '请添加乘车人')

  /** Another rail account knows other passengers: whether somebody has gone. */
  function takeAccount() {
    if (!order.takeRailAccount() || !order.is12306Account) return false
    seats.clearSeats()
    return order.passengerList.splice(0).length > 0
  }

  onShow(() => {
    if (!form.isRender) return
    const haveGone = takeAccount()
    if (haveGone || areCorrected()) return standard.checkTrainTravelStandard()
  })
  // Once the account is known to which they belong.
  chosenTravellers.onGiven(({ people: chosen }) => {
    const { people, areOthers } = taken<TrainTraveller>(chosen, order.passengerList)
    if (areOthers) seats.clearSeats()
    order.passengerList = people
    if (areCorrected() || areOthers) return standard.checkTrainTravelStandard()
  })

  function addPassenger() {
    const wanted = { chosen: order.passengerList, maxCount: order.maxCount, ...kit.coverage() }
    if (order.is12306Account && !isGrab) chooseTravellers(wanted, {}, '/pages/train/passenger12306/passenger12306')
    else chooseTravellers(wanted, { productType: kit.productType })
  }

  function delPassenger(passenger: TrainTraveller) {
    seats.clearSeats()
    return standard.deletePassenger(passenger)
  }

  function jumpApply() {
    if (hasPassengers()) kit.openApplications(order.passengerList, order.applicationQuery)
  }

  return { hasPassengers, addPassenger, delPassenger, jumpApply }
}
