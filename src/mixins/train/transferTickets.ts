import { computed, reactive, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onLoad, usePage } from '@/kit/page'
import type { TransferRoute } from '@/common/endpoints/train/search'
import {
  SearchTransferTrainTicket,
  type Ticket,
  type TicketMode,
  type TransferFacts,
  type TransferLeg,
} from '@/common/endpoints/train/tickets'
import { Confirm, inform, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { answerMixin } from '@/mixins/common/answer'
import { descriptionOf, lostSeatText, soldOutText } from './display'
import {
  type BookedTrain,
  openedTransfer,
  outdatedList,
  outdatedTickets,
  type RouteLeg,
  type TrainRouteInfo,
  transferTickets,
} from './handOver'
import type { SeatClass } from './ticketList'

function routeInfoOf(facts: Partial<TransferFacts>, routeList: RouteLeg[] = []): TrainRouteInfo {
  const { TransferInfo, TotalTime, IsSameTransfer, TransferTypeStr, TransferType } = facts
  return { transferInfo: TransferInfo ?? [], totalTime: TotalTime ?? '', routeList, IsSameTransfer, TransferTypeStr, TransferType }
}

/** A seat for each leg of the journey that was tapped on a list. */
export function transferTicketsMixin(toOrderForm: (tickets: BookedTrain) => unknown) {
  const page = usePage()
  const route: Partial<TransferRoute> = openedTransfer.take() ?? {}

  /** By leg: the first that could be had, until he chooses. */
  const classes = shallowRef<(SeatClass | undefined)[]>([])
  classes.value = draft('seatClasses', () => classes.value)() ?? []
  const onSale = ({ TicketList }: TransferLeg) => TicketList?.filter(({ TicketCount }) => TicketCount > 0) ?? []
  const found = answerMixin(() => route.Segments ?? [], async (legs) => {
    if (!legs.length) throw { Msg: '没有找到所选的中转方案' }
    const Segments = legs.map(({ ArriveStationCode, DepartStationCode, DepartTime, TrainId }, index) =>
      ({ SegmentIndex: index + 1, ArriveStationCode, DepartStationCode, DepartDate: DepartTime, TrainId }))
    return $request({ apiName: SearchTransferTrainTicket, params: { Segments }, config: { notNeedAbort: true } })
  }, {
    isOnDemand: true,
    onAnswer: ({ TrainSegmentList }) =>
      void (classes.value = (TrainSegmentList ?? []).map((leg, index) => classes.value[index] ?? onSale(leg)[0])),
  })
  const travelList = computed(() => found.last?.TrainSegmentList ?? [])
  /** By leg; a leg that is sold out has none, nor one whose class is gone. */
  const chosen = computed(() => travelList.value.map((leg, index) =>
    onSale(leg).find(({ SeatCode }) => SeatCode === classes.value[index]?.SeatCode)))
  const seats = computed(() => chosen.value.filter(seat => !!seat))
  const lostSeat = computed(() => {
    const leg = travelList.value.findIndex((leg, index) => !chosen.value[index] && onSale(leg).length)
    return leg < 0 ? '' : lostSeatText(classes.value[leg]?.SeatName ?? '', `第${leg + 1}程`)
  })

  /** Those of the very first class that has any: one that is sold out may have none. */
  const modes = computed(() => travelList.value[0]?.TicketList?.find(({ TicketModes }) => TicketModes?.length)?.TicketModes ?? [])
  /** Whatever a way of buying adds on a leg, each leg's fare counts. */
  const ticketModeList = computed(() => modes.value.map(mode => ({
    ...mode,
    showDesc: descriptionOf(mode.Desc, seats.value),
    totalPrice: sumYuan(...seats.value.flatMap(({ Price, TicketModes }) =>
      [Price, TicketModes?.find(({ Type }) => Type === mode.Type)?.ExtPrice])),
    points: [1, 3].includes(mode.Type)
      ? sumYuan(...seats.value.map(seat => seat.TicketModes?.find(({ Type }) => Type === mode.Type)?.BonusPointsAmount))
      : 0,
  })))

  async function getTransferDetail() {
    await found.renew()
    if (!found.isRefused || currentPage() !== page) return
    await inform(found.failure!, '重新选择')
    if (currentPage() !== page) return
    outdatedList.give('transfers')
    navigateBack()
  }

  function chooseTicket(legIndex: number, seat?: Ticket) {
    if (seat && seat.TicketCount > 0) classes.value = classes.value.with(legIndex, seat)
  }

  let isWarning = false
  async function handleReserve(mode: TicketMode) {
    if (isWarning) return
    const soldOut = chosen.value.findIndex(seat => !seat)
    if (soldOut >= 0) return Toast(lostSeat.value || soldOutText(soldOut))
    const legs = travelList.value.map(({ TrainNoInfo }, index) => ({ train: TrainNoInfo, seat: chosen.value[index]! }))
    isWarning = true
    const { confirm } = await Confirm('换乘提示', '请确保有足够的换乘时间或提前联系车站是否有快捷换乘通道，以免赶不上第2程车。', '知道了')
    isWarning = false
    if (!confirm) return
    return toOrderForm(transferTickets(legs, mode.Type))
  }

  onLoad(getTransferDetail)
  outdatedTickets.onGiven(() => found.isUnderWay ? undefined : getTransferDetail())

  return reactive({
    found,
    trainRouteInfo: computed(() => found.last
      ? routeInfoOf(found.last, travelList.value.map(({ TrainNoInfo }) => TrainNoInfo))
      : routeInfoOf(route, route.Segments)),
    travelList,
    chosen,
    lostSeat,
    ticketModeList,
    getTransferDetail,
    chooseTicket,
    handleReserve,
  })
}

export type TransferSeats = ReturnType<typeof transferTicketsMixin>
