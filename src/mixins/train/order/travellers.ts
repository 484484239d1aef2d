import type { PageAddress } from '@/kit/page'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import type { Word } from '@/mixins/orderForm/verdicts'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, chosenTravellers, type WantedTravellers } from '@/mixins/travellers/handOver'
import { hasCertificates, isSameTraveller } from '@/mixins/travellers/records'
import type { TrainFormSteps, TrainOrder } from './trainOrder'

/** Why the order cannot go with these travellers. One who has failed a check without a word of why is let through. */
export function refusalOf(travellers: (PassengerRecord & Word)[], isBusiness: boolean) {
  const hasFailed = ({ Usable, IsCanBook, Pass12306 }: Word) =>
    isBusiness ? !Usable || !IsCanBook || Pass12306 === false : !Pass12306
  const barred = travellers.find(traveller => hasFailed(traveller) && (traveller.FormartDesc || traveller.Message))
  return barred && (barred.FormartDesc || `${barred.CustomerName || barred.Name}${barred.Message}`)
}

/** A ticket is issued on a certificate, so another certificate is another choice. */
const certificates = (travellers: PassengerRecord[]) =>
  travellers.map(({ Id, CustomerId = '', IdentityNo }) => ({ holder: `${Id || CustomerId} ${IdentityNo}` }))

/** Who takes the train. */
export function trainTravellersMixin(kit: OrderFormKit, order: TrainOrder, steps: TrainFormSteps) {
  kit.travellersOf = () => order.passengerList
  const areCorrected = followEditor(() => order.passengerList.filter(hasCertificates), kit)

  function openPassengerPage(address?: PageAddress, more?: Partial<WantedTravellers>) {
    const wanted = { chosen: order.passengerList, maxCount: order.maxCount, ...kit.coverage(), ...more }
    chooseTravellers(wanted, { productType: kit.productType }, address)
  }

  chosenTravellers.onGiven(({ people }) => {
    if (!areCorrected() && checkSameData(certificates(order.passengerList), certificates(people), 'holder')) return
    order.passengerList = people
    steps.judgeTravellers()
  })

  function keepOnly(travellers: PassengerRecord[]) {
    order.passengerList = travellers
    steps.validataStandard()
  }

  const hasTravellers = () => passes(order.passengerList.length, '请添加乘车人', '乘车人')

  const checkApplyBill = () => void (hasTravellers() && kit.openApplications(order.applicationQuery))

  function checkPassenger() {
    // Whoever is being judged anew may pass.
    const refusal = (!kit.validataCount && refusalOf(kit.travellers, !!kit.isTravelBussiness)) || ''
    return passes(!refusal, refusal, '乘车人')
  }

  return {
    openPassengerPage,
    areCorrected,
    delPassenger: (removed: PassengerRecord) => keepOnly(order.passengerList.filter(traveller => !isSameTraveller(traveller, removed))),
    clearPassengers: () => keepOnly([]),
    hasTravellers,
    checkApplyBill,
    checkPassenger,
  }
}
