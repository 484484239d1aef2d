import { navigateTo, onShow } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { checkQquar } from '@/mixins/orderForm/v1/rules'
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

  /** Whether they are others now. The same ones keep what the check has said of them. */
  function takePassengers() {
    const held = order.passengerList
    const chosen = GetSettings().selectedPassengerList ?? []
    // Employees without a traveller's record all have the `Id` 0.
    const isSame = checkQquar(held, chosen, 'Id') && checkQquar(held, chosen, 'Name')
    order.passengerList = chosen.map((passenger, place) => ({ ...isSame && held[place], ...passenger }))
    return areCorrected() || !isSame
  }

  onShow(() => {
    const applications = kit.takeChosenApplications()
    if (!form.isRender) return
    takeAccount()
    if (applications) return applications.hasChanged ? kit.getCostCenter() : undefined
    const areOthers = takePassengers()
    const narrows = isGrab || (kit.isTravelBussiness && !kit.isPlatformDistribution && !kit.ProcessInstanceId)
    if (narrows) kit.simplifyApplications(order.passengerList)
    if (areOthers) return standard.checkTrainTravelStandard()
  })

  function addPassenger() {
    seats.clearSeats()
    changeSettings((settings) => {
      if (settings.trainParams) settings.trainParams.MaxBookCount = order.maxCount
      settings.selectedPassengerList = order.passengerList
      settings.ExternalIds = kit.applicationIds
    })
    if (order.is12306Account && !isGrab) navigateTo('/pages/train/passenger12306/passenger12306')
    else navigateTo(passengerPage, { productType: kit.productType })
  }

  function delPassenger({ Id, CustomerId }: TrainTraveller) {
    void standard.deletePassenger(CustomerId || Id)
    changeSettings({ selectedPassengerList: order.passengerList })
    seats.clearSeats()
    if (isGrab || !kit.isPlatformDistribution) kit.simplifyApplications(order.passengerList)
    return standard.delTravelCostById(CustomerId || Id)
  }

  function jumpApply() {
    if (hasPassengers()) kit.openApplications(order.passengerList)
  }

  return { hasPassengers, addPassenger, delPassenger, jumpApply }
}
