import { navigateTo, onShow } from '@/kit/page'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { changeSettings, GetSettings } from '@/common/settings'
import { useFlightWriteOrderStore } from '@/common/store/flightWriteOrder'
import { subPage } from '@/mixins/orderForm/booking'
import { lostOf, turn } from '@/mixins/orderForm/entries'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'
import type { FlightFormSteps, FlightOrder } from './flightOrder'

/** Employees without a record share the `Id` 0. */
const keyOf = ({ Id, CustomerId }: NamedTraveller) => Id || CustomerId || 0

/** A ticket is issued on a certificate, so another certificate is another choice. */
const tickets = (travellers: PassengerRecord[]) => travellers.map(one => ({ holder: `${keyOf(one)} ${one.Name} ${one.IdentityNo}` }))

/** Who flies, and what follows when the form comes back from a picker. */
export function flightTravellersMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps) {
  const areCorrected = followEditor(() => order.passengerList, kit)

  function selectPassenger() {
    if (!kit.isLoaded || !order.isOnSale()) return
    kit.selectContentType = subPage.travellers
    changeSettings({ planeMaxCount: order.maxBookCount, selectedPassengerList: order.passengerList, planeSzm: {} })
    // Another form may have been open meanwhile.
    useFlightWriteOrderStore().verificationCondition = order.submitInfoData.VerificationCondition ?? null
    kit.showPeopleOfApplications()
    navigateTo(passengerPage, { productType: kit.productType, lineType: 1, isInternational: Number(kit.isInternational) })
  }

  /** Back from the picker: whether the travellers have changed. */
  function takeChosenTravellers() {
    const chosen = GetSettings().selectedPassengerList ?? []
    if (!areCorrected() && checkSameData(tickets(order.passengerList), tickets(chosen), 'holder')) {
      return !kit.generation.bindsApplications && kit.isApplicationFixed
    }
    order.passengerList = chosen
    return true
  }

  onShow(() => {
    const hasChanged = kit.selectContentType === subPage.travellers ? takeChosenTravellers() : kit.takeChoice() || areCorrected()
    kit.selectContentType = subPage.none
    steps.getTotalPrice()
    if (!kit.isTravelBussiness || !hasChanged) return
    kit.passengerChangeValidate()
  })

  kit.keepFields(order, ['contactPhone'])
  kit.keep('insurances', () => order.ownInsurances, (chosen) => {
    order.ownInsurances = { ...chosen }
    for (const one of order.insurances) if (!one.IsMustBuy && one.InsuranceId in chosen) one.IsSelect = !!chosen[one.InsuranceId]
    return lostOf(chosen, order.insurances)
  }, turn.loaded, true)
  kit.keep('travellers', () => order.passengerList, (travellers, isTakenOver) => {
    order.passengerList = isTakenOver ? travellers.slice(0, order.maxBookCount || undefined) : travellers
    steps.getTotalPrice()
    kit.passengerChangeValidate()
    return order.passengerList.length < travellers.length ? '部分乘机人' : undefined
  })

  function delPassenger(traveller: NamedTraveller) {
    kit.deletePassenger(order.passengerList, keyOf(traveller))
    changeSettings({ selectedPassengerList: order.passengerList })
    if (!order.isSellOut) kit.passengerChangeValidate()
    steps.getTotalPrice()
  }

  function checkApplyBill() {
    if (passes(order.passengerList[0]?.Name, '请添加乘机人')) kit.openApplications()
  }

  return { selectPassenger, delPassenger, checkApplyBill }
}
