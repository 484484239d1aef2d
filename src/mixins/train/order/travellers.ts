import { navigateTo, type PageAddress } from '@/kit/page'
import type { NamedTraveller, PassengerPermission } from '@/common/endpoints/orderForm/types'
import { changeSettings, GetSettings } from '@/common/settings'
import { subPage } from '@/mixins/orderForm/booking'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { checkSameData } from '@/mixins/orderForm/travellers'
import { followEditor } from '@/mixins/travellers/corrections'
import { passengerPage } from '@/mixins/travellers/handOver'
import { hasCertificates, isSameTraveller } from '@/mixins/travellers/records'
import type { TrainFormSteps, TrainOrder, TrainTraveller } from './trainOrder'

export const findTraveller = ({ passengerList }: TrainOrder, wanted: NamedTraveller) =>
  passengerList.find(traveller => isSameTraveller(traveller, wanted))

/** The enterprise's objection to a traveller takes the place of the railway's. */
export const objection = (Message?: string) => Message ? { Message, FormartDesc: '', Error12306: false, CheckPhone: false } : {}

const isBarred = ({ Usable, IsCanBook, Pass12306 }: TrainTraveller) => [Usable, IsCanBook, Pass12306].includes(false)

/** Takes what one of the checks says of a traveller. Once none bars him any more, the old reason goes. */
export function judge(traveller: TrainTraveller, said: Partial<TrainTraveller>) {
  const wasBarred = isBarred(traveller)
  Object.assign(traveller, said)
  if (wasBarred && !isBarred(traveller) && !said.Message) traveller.Message = ''
}

/** Why the order cannot go with these travellers. One who has failed a check without a word of why is let through. */
export function refusalOf(travellers: TrainTraveller[], isBusiness: boolean) {
  const hasFailed = ({ Usable, IsCanBook, Pass12306 }: TrainTraveller) =>
    isBusiness ? !Usable || !IsCanBook || Pass12306 === false : !Pass12306
  const barred = travellers.find(traveller => hasFailed(traveller) && (traveller.FormartDesc || traveller.Message))
  return barred && (barred.FormartDesc || `${barred.CustomerName || barred.Name}${barred.Message}`)
}

/** A ticket is issued on a certificate, so another certificate is another choice. */
const certificates = (travellers: TrainTraveller[]) =>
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
      settings.applyPassengerList = order.passengerList.map(({ Name, Id, CustomerId, NeedTravelForm }) =>
        ({ Name, Id, CustomerId, NeedTravelForm }))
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

  function keepOnly(travellers: TrainTraveller[]) {
    order.passengerList = travellers
    changeSettings({ selectedPassengerList: travellers })
    steps.getPrice()
    steps.validataStandard()
  }

  function validataPassengers(permissions: PassengerPermission[]) {
    for (const { Usable, Message, ...named } of permissions) {
      const traveller = findTraveller(order, named)
      if (traveller) judge(traveller, { Usable, ...objection(Message) })
    }
  }

  const hasTravellers = () => passes(order.passengerList.length, '请添加乘车人', '乘车人')

  function checkApplyBill() {
    const query = { isGrab: Number(order.grabTicketVO.IsGrabOrder), rechargeBookingInfo: order.rechargeBookingInfo || undefined }
    if (hasTravellers()) kit.openApplications(order.passengerList, query)
  }

  function checkPassenger() {
    const refusal = refusalOf(order.passengerList, !!kit.isTravelBussiness) ?? ''
    return passes(!refusal, refusal, '乘车人')
  }

  return {
    openPassengerPage,
    takeChoice,
    delPassenger: (removed: TrainTraveller) => keepOnly(order.passengerList.filter(traveller => !isSameTraveller(traveller, removed))),
    clearPassengers: () => keepOnly([]),
    validataPassengers,
    hasTravellers,
    checkApplyBill,
    checkPassenger,
  }
}
