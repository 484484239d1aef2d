import { navigateTo, onShow } from '@/kit/page'
import type { NamedTraveller, PassengerPermission } from '@/common/endpoints/orderForm/types'
import { changeSettings, GetSettings } from '@/common/settings'
import { useFlightWriteOrderStore } from '@/common/store/flightWriteOrder'
import { subPage } from '@/mixins/orderForm/booking'
import { lostOf, turn, unjudged } from '@/mixins/orderForm/entries'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'
import type { FlightFormSteps, FlightOrder, FlightTraveller } from './flightOrder'

/** Employees without a record share the `Id` 0. */
const keyOf = ({ Id, CustomerId }: NamedTraveller) => Id || CustomerId || 0
export const findTraveller = ({ passengerList }: FlightOrder, wanted: NamedTraveller) =>
  passengerList.find(traveller => keyOf(traveller) === keyOf(wanted))

/** A ticket is issued on a certificate, so another certificate is another choice. */
const tickets = (travellers: FlightTraveller[]) => travellers.map(one => ({ holder: `${keyOf(one)} ${one.Name} ${one.IdentityNo}` }))

/** Who flies, and what follows when the form comes back from a picker. */
export function flightTravellersMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps) {
  const areCorrected = followEditor(() => order.passengerList, kit)

  function selectPassenger() {
    if (!kit.isLoaded || !order.isOnSale()) return
    kit.selectContentType = subPage.travellers
    changeSettings({ planeMaxCount: order.maxBookCount, selectedPassengerList: order.passengerList, planeSzm: {} })
    // Another form may have been open meanwhile.
    useFlightWriteOrderStore().setVerificationCondition(order.submitInfoData.VerificationCondition ?? null)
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
  kit.keep('travellers', () => unjudged(order.passengerList), (travellers, isTakenOver) => {
    order.passengerList = isTakenOver ? travellers.slice(0, order.maxBookCount || undefined) : travellers
    steps.getTotalPrice()
    kit.passengerChangeValidate()
    return order.passengerList.length < travellers.length ? '部分乘机人' : undefined
  })

  function delPassenger(traveller: FlightTraveller) {
    kit.deletePassenger(order.passengerList, keyOf(traveller))
    changeSettings({ applyPassengerList: order.passengerList, selectedPassengerList: order.passengerList })
    if (!order.isSellOut) kit.passengerChangeValidate()
    steps.getTotalPrice()
  }

  function validataPassengers(permissions: PassengerPermission[]) {
    for (const { Usable, Message, ...named } of permissions) {
      const traveller = findTraveller(order, named)
      // The travel standard's word may have come first.
      if (traveller) Object.assign(traveller, { Usable, Message: Message || (traveller.IsCanBook === false ? traveller.Message : '') })
    }
  }

  function checkApplyBill() {
    if (passes(order.passengerList[0]?.Name, '请添加乘机人')) kit.openApplications(order.passengerList)
  }

  return { selectPassenger, delPassenger, validataPassengers, checkApplyBill }
}
