import { onShow } from '@/kit/page'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { lostOf, turn } from '@/mixins/orderForm/entries'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, chosenTravellers } from '@/mixins/travellers/handOver'
import type { FlightOrder } from './flightOrder'

/** Employees without a record share the `Id` 0. */
const keyOf = ({ Id, CustomerId }: NamedTraveller) => Id || CustomerId || 0

/** A ticket is issued on a certificate, so another certificate is another choice. */
const tickets = (travellers: PassengerRecord[]) => travellers.map(one => ({ holder: `${keyOf(one)} ${one.Name} ${one.IdentityNo}` }))

/** Who flies, and what follows when the form comes back from a picker. */
export function flightTravellersMixin(kit: OrderFormKit, order: FlightOrder) {
  const areCorrected = followEditor(() => order.passengerList, kit)

  function selectPassenger() {
    if (!kit.isLoaded || !order.isOnSale()) return
    chooseTravellers({
      chosen: order.passengerList,
      maxCount: order.maxBookCount,
      condition: order.submitInfoData.VerificationCondition,
      ...kit.coverage(),
    }, { productType: kit.productType, lineType: 1, isInternational: Number(kit.isInternational) })
  }

  function judge(hasChanged: boolean) {
    if (kit.isTravelBussiness && hasChanged) kit.passengerChangeValidate()
  }

  chosenTravellers.onGiven(({ people }) => {
    const areOthers = areCorrected() || !checkSameData(tickets(order.passengerList), tickets(people), 'holder')
    if (areOthers) order.passengerList = people
    judge(areOthers || (!kit.generation.bindsApplications && kit.isApplicationFixed))
  })

  onShow(() => judge(areCorrected()))

  kit.keepFields(order, ['contactPhone'])
  kit.keep('insurances', () => order.ownInsurances, (chosen) => {
    order.ownInsurances = { ...chosen }
    for (const one of order.insurances) if (!one.IsMustBuy && one.InsuranceId in chosen) one.IsSelect = !!chosen[one.InsuranceId]
    return lostOf(chosen, order.insurances)
  }, turn.loaded, true)
  kit.keep('travellers', () => order.passengerList, (travellers, isTakenOver) => {
    order.passengerList = isTakenOver ? travellers.slice(0, order.maxBookCount || undefined) : travellers
    kit.passengerChangeValidate()
    return order.passengerList.length < travellers.length ? '部分乘机人' : undefined
  })

  function delPassenger(traveller: NamedTraveller) {
    kit.deletePassenger(order.passengerList, keyOf(traveller))
    if (!order.isSellOut) kit.passengerChangeValidate()
  }

  function checkApplyBill() {
    if (passes(order.passengerList[0]?.Name, '请添加乘机人')) kit.openApplications()
  }

  return { judge, selectPassenger, delPassenger, checkApplyBill }
}
