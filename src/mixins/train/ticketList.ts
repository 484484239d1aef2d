import { computed, reactive, shallowReactive, shallowRef, toRefs } from 'vue'
import { draft, heldBy } from '@/kit/draft'
import { navigateTo, pages } from '@/kit/page'
import { searchDay } from '@/common/calendar/searchDates'
import { asDay, dateHelper } from '@/common/calendar/date'
import {
  GetTrainDetail,
  type GrabPackage,
  type Ticket,
  type TicketListParams,
  type TicketMode,
  type TrainNoInfo,
} from '@/common/endpoints/train/tickets'
import { inform } from '@/common/feedback'
import { searchAnew } from '@/common/settings'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { answerMixin, leaveIfRefused } from '@/mixins/common/answer'
import { saveTrainDay } from '@/mixins/dates/dateStrip'
import { changeTicketMixin } from './changeTicket'
import { displayTimes, lostSeatText } from './display'
import { bookedTrain, directTicket, ownAccount, rebookedTrain, shownTrainNo, trainListPage, trainOrderForm } from './handOver'
import { grabSeatOf } from './order/seatGroups'

interface Variant {
  /** Of the request, for the analytics. */
  label?: string
  pageFields(isChangeTicket: boolean): { pageType?: number, PageType?: number }
  /** A change is offered only through the member's own rail account. */
  changesByOwnAccount?: boolean
}

const label = '获取直达火车票1.5详情'

/** By the page on which the list stands. */
const variants = {
  detail: { label, pageFields: () => ({}) },
  writeOrder: { label, pageFields: () => ({ PageType: 1 }) },
  older: { pageFields: () => ({}) },
  index: { pageFields: isChangeTicket => ({ pageType: isChangeTicket ? 3 : 0 }), changesByOwnAccount: true },
} satisfies Record<string, Variant>

export interface TicketListHost {
  source: keyof typeof variants
  /** Whose tickets. */
  train(): Partial<TicketListParams>
  /** Names the train in a list, which alone tells it. */
  trainSign?(): string | undefined
  /** Before another ticket or train leads out of the order form on which the list stands. */
  leaveForm?(): void
  isChangeTicket?(): boolean
  /** Whether the train is on pre-sale, as the list had it. The reply knows it of the day that is asked for. */
  isReserve?(): boolean
  orderNo?(): string | undefined
  rechargeBookingInfo?(): string | undefined
  updateData?(train: TrainNoInfo): void
}

/** A class of seats. Its place in the list differs from day to day. */
export type SeatClass = Partial<Pick<Ticket, 'SeatCode' | 'SeatName'>>

const defaultGrabedTips = '尊敬的用户，根据公司政策，员工不允许使用抢票功能。'

/** The seats of a train, and the ways of buying, grabbing or changing to one. */
export function ticketListMixin(host: TicketListHost) {
  const variant: Variant = variants[host.source]
  const { changeTo } = changeTicketMixin()
  const requestParam = shallowRef<TicketListParams>({ ArriveStationCode: '', DepartStationCode: '', DepartDate: '', TrainId: '' })

  const state = shallowReactive({
    /** It stands until another day's has come. */
    trainDetailData: undefined as TrainNoInfo | undefined,
    /** The first of the first list, until he chooses. */
    seatClass: undefined as SeatClass | undefined,
  })
  state.seatClass = draft('seatClass', () => state.seatClass)()
  const isChangeTicket = computed(() => !!host.isChangeTicket?.())
  const isReserve = computed(() => state.trainDetailData?.IsToBeSold ?? !!host.isReserve?.())
  const found = answerMixin(() => ({ ...requestParam.value, ...variant.pageFields(isChangeTicket.value) }), async (params) => {
    const request = { apiName: GetTrainDetail, params, config: { notNeedAbort: true } }
    const { TrainDetailInfo: { ...told } } = await trackedRequest(variant.label, request)
    return told
  }, {
    isOnDemand: true,
    onAnswer({ TrainNoInfo: train }) {
      state.trainDetailData = train
      if (!state.seatClass?.SeatCode) chooseSeat(0)
      if (train) host.updateData?.(train)
    },
  })
  const ticketList = computed(() => found.value?.TicketList ?? [])
  const seat = computed(() => ticketList.value.find(({ SeatCode }) => SeatCode === state.seatClass?.SeatCode))
  const isGrab = computed(() => !!seat.value?.IsGrabed)
  const TicketModes = computed(() => (seat.value?.TicketModes ?? [])
    .filter(({ Type }) => Type === ownAccount || !(isChangeTicket.value && variant.changesByOwnAccount)))

  function fetchData() {
    requestParam.value = { ...requestParam.value, ...host.train() }
    return found.renew()
  }
  // An order form stays: it has his entries, and offers other days.
  if (host.source !== 'writeOrder') leaveIfRefused(found, '确定')

  function chooseSeat(index: number) {
    const { SeatCode, SeatName } = ticketList.value[index] ?? {}
    state.seatClass = { SeatCode, SeatName }
  }

  function toOrderForm(chosen: Ticket, TicketModel: number, ProductId?: number) {
    const train = { ...state.trainDetailData, ...displayTimes(state.trainDetailData!), TrainSign: host.trainSign?.() }
    const ticket = directTicket({ request: requestParam.value, train, seat: chosen, TicketModel, orderNo: host.orderNo?.() })
    const ownPage = pages.findLast(page => heldBy(page, shownTrainNo) === train.TrainNo)
    if (host.source === 'writeOrder' && ownPage) rebookedTrain.give(requestParam.value, ownPage)
    host.leaveForm?.()
    const grab = ProductId === undefined ? {} : { isGrab: String(isGrab.value), isReserve: String(isReserve.value) }
    const query = { ...grab, rechargeBookingInfo: host.rechargeBookingInfo?.() || undefined, ProductId }
    const seats = ProductId === undefined ? undefined : ticketList.value.map(grabSeatOf)
    bookedTrain.give({ ...ticket, seats }, () => navigateTo(trainOrderForm, query))
  }

  function buy({ Type }: TicketMode) {
    const [chosen, train] = [seat.value, state.trainDetailData]
    if (!chosen || !train || chosen.TicketCount <= 0) return
    if (!isChangeTicket.value) return toOrderForm(chosen, Type)
    const { DepartStationCode: DepCode, ArriveStationCode: ArrCode, DepartTime: DepDate, TrainId } = train
    return changeTo(chosen, train.TrainNo, { DepCode, ArrCode, DepDate, TrainId })
  }

  function grab({ ProductId }: GrabPackage) {
    const chosen = seat.value
    if (!chosen) return
    if (chosen.IsGrabed && chosen.IsCanGrabed === false) return inform(chosen.GrabedTips || defaultGrabedTips, '确定')
    toOrderForm(chosen, ownAccount, ProductId)
  }

  /** Opens the list of the other trains of that day. */
  function changeTrain() {
    host.leaveForm?.()
    searchAnew()
    saveTrainDay(searchDay(asDay(requestParam.value.DepartDate)))
    const orderNo = host.orderNo?.()
    navigateTo(trainListPage, orderNo ? { orderNo, rechargeBookingInfo: host.rechargeBookingInfo?.(), showTrainTabs: 'false' } : {})
  }

  return reactive({
    ...toRefs(state),
    isLoaded: computed(() => !!found.value),
    /** Why there is no list. */
    failure: computed(() => found.failure ?? ''),
    ticketList,
    ticketGrabList: computed(() => found.value?.IncrementInfos?.toReversed() ?? []),
    source: host.source,
    isChangeTicket,
    isReserve,
    isGrab,
    seat,
    /** Why none of the listed seats is chosen. */
    lostSeat: computed(() => ticketList.value.length && !seat.value ? lostSeatText(state.seatClass?.SeatName ?? '') : ''),
    TicketModes,
    SaleDateTime: computed(() => dateHelper.formatDateTime(state.trainDetailData?.SaleDateTime, 'MM月DD日 HH:mm')),
    fetchData,
    chooseSeat,
    buy,
    grab,
    changeTrain,
  })
}

export type TicketList = ReturnType<typeof ticketListMixin>
