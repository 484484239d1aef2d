import { navigateTo, type PageAddress } from '@/kit/page'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { changeSettings, GetSettings } from '@/common/settings'
import { subPage } from '@/mixins/orderForm/booking'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import type { Word } from '@/mixins/orderForm/verdicts'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'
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

  function openPassengerPage(address: PageAddress = passengerPage) {
    kit.selectContentType = subPage.travellers
    changeSettings((settings) => {
      if (settings.trainParams) settings.trainParams.MaxBookCount = order.maxCount
      settings.selectedPassengerList = order.passengerList
    })
    kit.showPeopleOfApplications()
    navigateTo(address, { productType: kit.productType })
  }

  /** Whether there are others now. */
  function takeChosenTravellers() {
    const chosen = GetSettings().selectedPassengerList ?? []
    if (!areCorrected() && checkSameData(certificates(order.passengerList), certificates(chosen), 'holder')) return false
    order.passengerList = chosen
    return true
  }

  /** Back from a picker or another page: whether the checks have to judge anew. */
  const takeChoice = () => kit.selectContentType === subPage.travellers ? takeChosenTravellers() : kit.takeChoice() || areCorrected()

  function keepOnly(travellers: PassengerRecord[]) {
    order.passengerList = travellers
    changeSettings({ selectedPassengerList: travellers })
    steps.getPrice()
    steps.validataStandard()
  }

  const hasTravellers = () => passes(order.passengerList.length, '请添加乘车人', '乘车人')

  function checkApplyBill() {
    const query = { isGrab: Number(order.grabTicketVO.IsGrabOrder), rechargeBookingInfo: order.rechargeBookingInfo || undefined }
    if (hasTravellers()) kit.openApplications(query)
  }

  function checkPassenger() {
    // Whoever is being judged anew may pass.
    const refusal = (!kit.validataCount && refusalOf(kit.travellers, !!kit.isTravelBussiness)) || ''
    return passes(!refusal, refusal, '乘车人')
  }

  return {
    openPassengerPage,
    takeChoice,
    delPassenger: (removed: PassengerRecord) => keepOnly(order.passengerList.filter(traveller => !isSameTraveller(traveller, removed))),
    clearPassengers: () => keepOnly([]),
    hasTravellers,
    checkApplyBill,
    checkPassenger,
  }
}
