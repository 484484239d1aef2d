import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { Train } from '@/common/endpoints/train/search'
import { type GrabPackage, grabTicketSpeedIds } from '@/common/endpoints/train/tickets'
import { Toast } from '@/common/feedback'
import { dearest, getKTZOrGDCS, type GrabSeat, offerOf, type SeatGroup, seatGroupsOf } from './seatGroups'
import type { TrainFormSteps, TrainOrder } from './trainOrder'

/** How fast, until when, and for which other days, trains and seats a ticket is grabbed. */
export function grabMixin(order: TrainOrder, steps: TrainFormSteps) {
  const grab = order.grabTicketVO
  const state = shallowReactive({
    /** The package with benefits was bought as such, and cannot be exchanged here. */
    isSpeedFixed: false,
    selectedTrainList: [] as Train[],
    selectedSeats: [] as GrabSeat[],
    seatList: [] as SeatGroup[],
  })
  const main = { TrainNo: '', seats: order.mainSeats }
  const sliderRate = computed(() => order.submitInfoData.IncrementInfos ?? [])

  onLoad((query) => {
    grab.IsGrabOrder = [query.isGrab, query.isReserve].includes('true')
    grab.GrabbingId = Number(query.ProductId) || 0
    state.isSpeedFixed = grab.GrabbingId === grabTicketSpeedIds.TOP
  })

  /** With the booking information. */
  function initGrab() {
    if (!grab.IsGrabOrder) return
    state.isSpeedFixed &&= !!order.speedPackage
    takePackage(order.speedPackage ?? sliderRate.value[0])
    grab.GradDeadline = (order.submitInfoData.GradDeadlines?.[0] ?? grab).GradDeadline
    main.TrainNo = String(order.headerDetail.TrainNo)
    tellUnsupported([main])
    regroup()
    takeAlternatives()
  }

  function takePackage(speed?: GrabPackage) {
    Object.assign(grab, { GrabbingId: speed?.ProductId ?? 0, IsGrabbingSelfPay: !!speed?.IsSelfPay })
  }

  const changeSliderIndex = (index: number) => takePackage(sliderRate.value[index])

  function tellUnsupported(trains: { TrainNo: string }[]) {
    for (const { TrainNo } of trains) if (getKTZOrGDCS(TrainNo) === undefined) Toast(`暂不支持该车次: ${TrainNo}`)
  }

  /** Both kinds of train may have berths of one name; he chooses them together. */
  const offered = (name?: string) => dearest(state.seatList.flatMap(({ seats }) => seats)).find(({ SeatName }) => SeatName === name)

  /** A chosen seat that is still offered takes its new price. */
  function regroup() {
    state.seatList = seatGroupsOf([main, ...state.selectedTrainList.map(offerOf)])
    state.selectedSeats = state.selectedSeats.flatMap((seat) => {
      const { Price } = offered(seat.SeatName) ?? {}
      return Price === undefined ? [] : { ...seat, Price }
    })
  }

  function takeAlternatives() {
    const { seatName, price } = order.headerDetail
    const names = [seatName, ...state.selectedSeats.map(({ SeatName }) => SeatName)]
    order.seatMaxPrice = Math.max(Number(price) || 0, ...names.map(name => offered(name)?.Price ?? 0))
    grab.SeatCodes = state.selectedSeats.map(({ SeatCode }) => SeatCode)
    grab.TrainInfoList = state.selectedTrainList.map(({ TrainNo, DepartStationSZM, ArriveStationSZM }) =>
      ({ TrainId: TrainNo, DepartStationSZM, ArriveStationSZM }))
  }

  function alternativesChanged() {
    takeAlternatives()
    steps.validataStandard()
  }

  function chooseDates(dates: string[]) {
    grab.DepDates = [...dates]
    alternativesChanged()
  }

  function chooseTrains(trains: Train[]) {
    state.selectedTrainList = trains
    tellUnsupported(trains)
    regroup()
    alternativesChanged()
  }

  function chooseSeats(seats: GrabSeat[]) {
    state.selectedSeats = seats
    alternativesChanged()
  }

  return reactive({
    ...toRefs(state),
    sliderRate,
    activeSliderIndex: computed(() => sliderRate.value.findIndex(({ ProductId }) => isSameId(ProductId, grab.GrabbingId))),
    selectedDate: computed(() => grab.DepDates),
    initGrab,
    changeSliderIndex,
    selectTime: (deadline: number) => void (grab.GradDeadline = deadline),
    chooseDates,
    chooseTrains,
    chooseSeats,
  })
}
export type Grab = ReturnType<typeof grabMixin>
