import { computed, reactive, ref, toRefs } from 'vue'
import { navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import type { TrainBookingInfo } from '@/common/endpoints/train/bookingTypes'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { productTypeConfig } from '@/common/products'
import { checkPhone } from '@/common/utils/text'
import { passes } from '@/mixins/orderForm/passes'
import type { Cost } from '@/mixins/orderForm/price'
import { writeOrder2Mixin } from '@/mixins/orderForm/v2/writeOrder2'
import { searchedCities } from '@/mixins/train/display'
import { outdatedTickets } from '@/mixins/train/handOver'
import { bookingInfoMixin } from '@/mixins/train/order/bookingInfo'
import { keepTrainEntries } from '@/mixins/train/order/entries'
import { trainPriceMixin } from '@/mixins/train/order/price'
import { seatMapMixin } from '@/mixins/train/order/seatMap'
import { trainStandardMixin } from '@/mixins/train/order/standard'
import { orderSteps } from '@/mixins/train/order/trainSubmission'
import { type TrainFormSteps, trainOrderMixin } from '@/mixins/train/order/trainOrder'
import { asTicketHolder } from '@/mixins/train/order/trains'
import { trainTravellersMixin } from '@/mixins/train/order/travellers'
import { railAccountsPage } from '@/mixins/train/rail/handOver'
import { signedInAccount } from '@/mixins/train/rail/signedInAccount'
import { feeDetailOf } from './feeDetail'

/** `InsuranceShowType` of an insurance that this form does not offer. */
const hiddenInsurance = 1

export function TrainWriteOrderPageV2() {
  const page = usePage()
  const steps: TrainFormSteps = {
    validataStandard: () => standard.validataStandard(),
    judgeTravellers: () => judge(true),
  }
  const kit = writeOrder2Mixin({
    ...steps,
    productType: productTypeConfig.train,
    cost: (): Cost => price.cost(),
    follow: judge,
    beforeBack: tickets => outdatedTickets.give(true, tickets),
    is12306Account: (): boolean => order.is12306Account,
    couponTerms: (): { isCanUseSupplierCoupon?: boolean } => ({ isCanUseSupplierCoupon: order.submitInfoData.IsCanUseSupplierCoupon }),
  })
  const order = trainOrderMixin()
  kit.needed.push(signedInAccount(order))
  order.mayPayExcess = false
  const price = trainPriceMixin(kit, order, steps)
  const standard = trainStandardMixin(kit, order, steps)
  const travellers = trainTravellersMixin(kit, order, steps)
  const bookingInfo = bookingInfoMixin(kit, order, { directFields: () => ({ Is12306Account: order.is12306Account }), onLoaded })
  const seats = seatMapMixin({ layouts: order.seatLayouts, travellerCount: () => order.passengerList.length })

  /** One for the whole order. */
  const isAcceptNoseat = ref(true)

  kit.keep('noSeat', () => isAcceptNoseat.value, isAccepted => (isAcceptNoseat.value = isAccepted))
  keepTrainEntries(kit, order, seats, kit.passengerChangeValidate)

  onLoad(() => order.hasNoTrain || bookingInfo.getBookingInfo())

  function onLoaded({ LastPassengerList }: TrainBookingInfo) {
    kit.isNeedBookReason = false
    kit.cashbackAccountBalance = 0
    order.passengerList = (LastPassengerList ?? []).slice(0, order.maxCount)
    order.InsuranceInfoList = order.InsuranceInfoList.filter(({ InsuranceShowType: type }) => type && type !== hiddenInsurance)
    if (kit.isCanUseCoupon) void kit.getCouponDetail()
    if (kit.isTravelBussiness && order.passengerList.length) kit.passengerChangeValidate()
  }

  onShow(() => {
    page.title = searchedCities() || page.title
    if (order.takeRailAccount() && order.is12306Account) travellers.clearPassengers()
    kit.hasNoPoints = order.trainIsTransfer
    judge(travellers.areCorrected())
  })

  function judge(hasChanged: boolean) {
    if (kit.isTravelBussiness && hasChanged) kit.passengerChangeValidate()
  }

  function addPassenger() {
    const awaitsApplication = order.is12306Account && !kit.isLoadedExternalOrder && kit.processInstanceId
    travellers.openPassengerPage(order.is12306Account ? '/pages/train/passenger12306/passenger12306' : undefined, {
      maxCount: order.heads.at(-1)?.MaxBookCount,
      ...awaitsApplication && { applicationIds: [kit.processInstanceId] },
    })
  }

  function delPassenger(traveller: PassengerRecord) {
    travellers.delPassenger(traveller)
    if (kit.isTravelBussiness) void kit.checkPassengerPermissions(order.passengerList.map(asTicketHolder))
  }

  function checkPassenger() {
    // On a private trip nobody is asked about those of the last order.
    const barred = kit.travellers.find(({ Usable, Message }) => !Usable && (kit.isTravelBussiness || Message))
    return passes(!barred, barred ? `${barred.CustomerName || barred.Name}${barred.Message}` : '', '乘车人')
  }

  const submitOrder = () => kit.placeOrder({
    check: () => travellers.hasTravellers()
      && checkPassenger()
      && passes(checkPhone(order.contactPhone), '请输入正确的手机号', '手机号')
      && kit.checkTravelInfo()
      && seats.checkSeatCount(),
    ...orderSteps(kit, order, {
      wishOf: leg => ({ ChooseSeats: seats.seatsOf(leg) }),
      ownTerms: () => ({ TicketModel: order.legs[0].TicketModel, IsAcceptNoSeat: isAcceptNoseat.value }),
    }),
  })

  const giftDetail = computed(() => {
    const gift = order.topspeedTicketInfo
    if (!gift?.ProductId) return undefined
    return { ...gift, ProductDesc: gift.ProductDesc?.match(/^[^$]*(?=\$)/)?.[0] ?? '', GiftPackageDesc: gift.TopspeedTicketDesc }
  })

  return reactive({
    ...toRefs(order),
    ...toRefs(price),
    ...toRefs(bookingInfo),
    kit,
    seats,
    isAcceptNoseat,
    giftDetail,
    periceDetailData: computed(() => kit.withPointsSection(feeDetailOf(price.periceDetailDataNew))),
    checkApplyBill: travellers.checkApplyBill,
    changeAccountList: () => navigateTo(railAccountsPage),
    addPassenger,
    delPassenger,
    submitOrder,
  })
}
