import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, onLoad, onShow, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { GetLastTrainOrderCustomer, standingSeatCode } from '@/common/endpoints/train/booking'
import type { TrainOrderTerms } from '@/common/endpoints/train/bookingTypes'
import type { TicketListParams } from '@/common/endpoints/train/tickets'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { checkPhone } from '@/common/utils/text'
import { turn } from '@/mixins/orderForm/entries'
import { lastTravellerMixin } from '@/mixins/orderForm/lastTraveller'
import { orderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { Cost } from '@/mixins/orderForm/price'
import type { CheckingOverlay } from '@/mixins/orderForm/submission'
import { outdatedTickets } from '@/mixins/train/handOver'
import { bookingInfoMixin } from '@/mixins/train/order/bookingInfo'
import { confirmStageMixin } from '@/mixins/train/order/confirmStage'
import { keepTrainEntries } from '@/mixins/train/order/entries'
import { grabMixin } from '@/mixins/train/order/grab'
import { trainPriceMixin } from '@/mixins/train/order/price'
import { railChecksMixin } from '@/mixins/train/order/railChecks'
import { type MapCell, seatMapMixin } from '@/mixins/train/order/seatMap'
import { trainStandardMixin } from '@/mixins/train/order/standard'
import { orderSteps } from '@/mixins/train/order/trainSubmission'
import { type TrainFormSteps, trainOrderMixin } from '@/mixins/train/order/trainOrder'
import { trainTravellersMixin } from '@/mixins/train/order/travellers'
import { signedInAccount } from '@/mixins/train/rail/signedInAccount'

export function TrainWriteOrderPageV3() {
  const page = usePage()
  const steps: TrainFormSteps = {
    validataStandard: () => standard.validataStandard(),
    judgeTravellers: () => judge(true),
  }
  const kit = orderFormKit({
    productType: productTypeConfig.train,
    cost: (): Cost => price.cost(),
    follow: judge,
    validataStandard: steps.validataStandard,
    beforeBack: tickets => outdatedTickets.give(true, tickets),
    couponTerms: (): { isCanUseSupplierCoupon?: boolean } => ({ isCanUseSupplierCoupon: order.submitInfoData.IsCanUseSupplierCoupon }),
    is12306Account: (): boolean => order.is12306Account,
    Check12306Passenger: (): unknown => rail.Check12306Passenger(),
  })
  const order = trainOrderMixin()
  kit.needed.push(signedInAccount(order))
  const rail = railChecksMixin(kit, order)
  const grab = grabMixin(order, steps)
  const price = trainPriceMixin(kit, order, steps)
  const travellers = trainTravellersMixin(kit, order, steps)
  const standard = trainStandardMixin(kit, order, steps, () =>
    ({ TicketModel: order.TicketModel, TrainGrabSubmitInfo: order.TrainGrabSubmitInfo }))
  const seats = seatMapMixin({ layouts: order.seatLayouts, travellerCount: () => order.passengerList.length })
  const stage = confirmStageMixin(order, seats)
  const takeLastTraveller = lastTravellerMixin(kit, order)
  const bookingInfo = bookingInfoMixin(kit, order, {
    directFields: () => ({ IsPrivilegeStaffs: order.IsPrivilegeStaffs, IsGrabOrder: order.grabTicketVO.IsGrabOrder }),
    onLoaded,
  })

  const state = reactive({ isShowExpenseDetail: false, isChangingTicket: false })
  /** Once the popup has led on to another page, a reload leaves it closed. */
  const isChanging = () => state.isChangingTicket && currentPage() === page
  let wasChangingTicket: boolean | undefined = draft('isChangingTicket', () => isChanging() || wasChangingTicket)()

  kit.keep('noSeat', () => stage.selectSeats, wishes => Object.assign(stage.selectSeats, wishes), turn.checked)
  kit.keep('speed', () => order.TrainGrabSubmitInfo?.GrabbingId, (id) => {
    const speed = grab.sliderRate.findIndex(({ ProductId }) => isSameId(ProductId, id))
    if (speed >= 0) grab.changeSliderIndex(speed)
  })
  kit.keep('deadline', () => order.TrainGrabSubmitInfo?.GradDeadline, grab.selectTime)
  kit.keep('dates', () => order.TrainGrabSubmitInfo?.DepDates, grab.chooseDates)
  const alternatives = () => order.TrainGrabSubmitInfo && { trains: grab.selectedTrainList, seats: grab.selectedSeats }
  kit.keep('alternatives', alternatives, ({ trains, seats }) => {
    grab.selectedSeats = seats
    grab.chooseTrains(trains)
  })
  keepTrainEntries(kit, order, seats, kit.passengerChangeValidate)

  onLoad(async () => {
    if (order.hasNoTrain) return
    void kit.showAfter(stage.getPublicConfig(() => kit.isOwn('noSeat')))
    await bookingInfo.getBookingInfo(takeLastTraveller(getLastOrderCustomers))
  })

  async function getLastOrderCustomers() {
    const { tapDepat, tapArrive } = GetSettings()
    const reply = await ask(GetLastTrainOrderCustomer, {
      ExternalId: kit.processInstanceId,
      DstCity: tapDepat?.cityName,
      OrgCity: tapArrive?.cityName,
      TravelDate: order.legs[0].DepDate?.split(' ')[0],
      IsTravelBussiness: kit.isTravelBussiness,
    })
    return reply?.LastOrderCustomers
  }

  function ownTrain(): TicketListParams {
    const { legs: [{ ArrCode = '', DepCode = '', DepDate = '', TrainId = '' }], trains: [told] } = order
    const { DepartTime = DepDate, TrainNo = String(TrainId) } = told ?? {}
    return { ArriveStationCode: ArrCode, DepartStationCode: DepCode, DepartDate: DepartTime, TrainId: TrainNo }
  }

  function onLoaded() {
    if (wasChangingTicket) state.isChangingTicket = true
    wasChangingTicket = false
    grab.initGrab()
    if (kit.isCanUseCoupon) void kit.getCouponDetail()
    if (order.passengerList.length) kit.passengerChangeValidate(false)
  }

  onShow(() => {
    if (rail.takeChosenAccount()) travellers.clearPassengers()
    kit.hasNoPoints = order.trainIsTransfer || !!order.grabTicketVO.IsGrabOrder
    judge(travellers.areCorrected())
  })

  function judge(hasChanged: boolean) {
    if (hasChanged) kit.passengerChangeValidate(!!kit.isTravelBussiness)
  }

  function addPassenger() {
    if (order.isOnSale()) travellers.openPassengerPage()
  }

  async function refreshPassenger({ data, done }: { data: PassengerRecord, done(): void }) {
    await rail.Check12306Passenger([data])
    done()
  }

  function ownTerms(): Partial<TrainOrderTerms> {
    const { TicketModel, IsPrivilegeStaffs, TrainGrabSubmitInfo: grabbed, legs: [{ SeatCode }] } = order
    return {
      TicketModel,
      IsPrivilegeStaffs,
      IsInsuranceSelfPay: !!order.InsuranceInfoList[0]?.IsSelfPay,
      IsTopspeedTickeSelfPay: !!order.topspeedTicketInfo?.IsSelfPay,
      IsTicketModelSelfPay: !!order.submitInfoData.FreeCheckPriceInfo?.IsSelfPay,
      IsSelfPaid: kit.isSelfPaid,
      ...grabbed && { TrainGrabSubmitInfo: grabbed, IsAcceptNoSeat: [SeatCode, ...grabbed.SeatCodes].includes(standingSeatCode) },
    }
  }

  async function submitOrder(overlay: CheckingOverlay) {
    if (!order.isOnSale()) return
    await kit.submitOrder(overlay, {
      check: () => travellers.hasTravellers()
        && travellers.checkPassenger()
        && passes(checkPhone(order.contactPhone), '请输入正确的手机号', '手机号')
        && kit.checkTravelInfo()
        && seats.checkSeatCount(),
      ...orderSteps(kit, order, { wishOf: leg => ({ ChooseSeats: seats.seatsOf(leg), ...stage.wishOf(leg) }), ownTerms }),
    })
  }

  function showPriceDetail() {
    if (order.isOnSale() && (kit.totalPrice > 0 || kit.deductionPoint > 0)) state.isShowExpenseDetail = !state.isShowExpenseDetail
  }

  return reactive({
    ...toRefs(order),
    ...toRefs(rail),
    ...toRefs(price),
    ...toRefs(bookingInfo),
    ...toRefs(state),
    ...travellers,
    kit,
    grab,
    seats,
    stage,
    isReady: computed(() => kit.isLoaded && !rail.isChecking12306),
    pageTitle: computed(() => order.trains[0] ? `${order.trains[0].DepStation}-${order.trains.at(-1)!.ArrStation}` : ''),
    orderEnjoyed: computed(() => kit.isCanUseCoupon || (kit.isNeedPoint && !kit.ispellix) || kit.totalPoint > 0),
    addPassenger,
    refreshPassenger,
    seatClick: (cell: MapCell) => order.isOnSale() && seats.seatClick(cell),
    change: {
      train: ownTrain,
      seatClass: () => pick(order.legs[0], ['SeatCode', 'SeatName']),
      isChanging,
      supplemented: () => ({ orderNo: order.legs[0].RepairOrderSerialNo, rechargeBookingInfo: order.rechargeBookingInfo }),
      leave: kit.bookAnother,
    },
    openChangeTicketPopup: () => kit.onceLoaded(() => (state.isChangingTicket = true)),
    showPriceDetail,
    submitOrder,
  })
}
export type TrainForm = ReturnType<typeof TrainWriteOrderPageV3>
