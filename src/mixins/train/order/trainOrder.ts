import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import type {
  DirectRequest,
  GrabOrder,
  OrderTrain,
  TopspeedTicket,
  TrainBookingInfo,
  TrainInsurance,
  TrainRequest,
} from '@/common/endpoints/train/bookingTypes'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { globalData } from '@/common/globalData'
import { changeSettings, shownSettings } from '@/common/settings'
import { useIndexTrainStore } from '@/common/store/indexTrain'
import { passes } from '@/mixins/orderForm/passes'
import { displayTimes } from '../display'
import { ownAccount } from '../handOver'
import { initTrainInfo, setTrainRequestParam, type TrainHead } from './trains'

/** The first generation notes on him what the travel standard says. */
export type TrainTraveller = PassengerRecord & Pick<CheckedTraveller, 'IsCanBook' | 'BookMsg'>

/** What one concern of a train form asks of the others. */
export interface TrainFormSteps {
  getPrice(): void
  validataStandard(): unknown
}

const bookedByAgency = 3

/** What every concern of a train form knows of the order. It starts from what the page before has handed over. */
export function trainOrderMixin() {
  const state = reactive({
    /** The direct train, or the two legs of a transfer, as the service is told of them. */
    legs: [{}] as [TrainRequest, ...TrainRequest[]],
    /** What a direct train's booking information has been asked with; the order repeats it. */
    requestParam: {} as DirectRequest,
    /** One for each leg. */
    heads: [] as TrainHead[],
    submitInfoData: {} as TrainBookingInfo,
    /** The often used train has no tickets. */
    isSellOut: false,
    passengerList: [] as TrainTraveller[],
    contactName: '',
    contactPhone: '',
    is12306Account: false,
    account12306: '',
    /** JSON; it names the departure of the order that this one supplements. */
    rechargeBookingInfo: '',
    InsuranceInfoList: [] as (TrainInsurance & { isChecked: boolean, disabled: boolean })[],
    /** Those that he has ticked himself, by name, and an empty text for what he has unticked: by id. */
    ownInsurances: {} as Record<number, string>,
    topspeedTicketInfo: undefined as TopspeedTicket | undefined,
    grabTicketVO: {
      IsGrabOrder: false,
      GrabbingId: 0,
      IsGrabbingSelfPay: false,
      DepDates: [],
      TrainIds: [],
      SeatCodes: [],
      GradDeadline: 1,
    } as GrabOrder,
    /** Of the dearest ticket that a grab may get. */
    seatMaxPrice: 0,
    /** A business traveller may pay his excess himself. */
    mayPayExcess: true,
  })

  onLoad((query) => {
    const settings = changeSettings({ travelTepItem: undefined, ExternalOrderTravelPassengers: [] })
    const { routeList = [], ticketInfo } = globalData.trainRouteInfo ?? {}
    const first = setTrainRequestParam(settings.trainParams)
    if (useIndexTrainStore().trainIsTransfer) {
      state.legs = [first, setTrainRequestParam(settings.trainTransferParams)]
      state.heads = routeList.map((leg, index) =>
        initTrainInfo({ ...leg, SeatMsg: ticketInfo?.[index]?.SeatName, SalesPrice: ticketInfo?.[index]?.SeatPrice }))
    }
    else {
      state.legs = [first]
      state.heads = globalData.trainDetailEntity ? [globalData.trainDetailEntity] : []
    }
    state.is12306Account = !settings.IsChangeRebuy && !!settings.is12306Account
    state.account12306 = query.account12306 || settings.account12306 || ''
    state.rechargeBookingInfo = query.rechargeBookingInfo ?? ''
  })

  /** As the booking information tells of the legs. */
  const trains = computed((): OrderTrain[] => {
    const { TrainInfo, TrainInfoList } = state.submitInfoData
    return TrainInfoList ?? (TrainInfo ? [TrainInfo] : [])
  })

  return reactive({
    ...toRefs(state),
    /** May become known after the form has opened. */
    IsPrivilegeStaffs: computed(() => shownSettings.value.isPrivilegeStaffs ?? null),
    trains,
    trainIsTransfer: computed(() => state.legs.length > 1),
    hasNoTrain: computed(() => state.legs.some(({ TrainId }) => !TrainId)),
    /** One for each leg. */
    seatLayouts: () => (state.legs.length > 1 ? trains.value : [state.submitInfoData]).map(({ SeatInfoList }) => SeatInfoList ?? []),
    headerDetail: computed((): TrainHead => {
      const [head = {}] = state.heads
      // On a form left open overnight, "明天" is another day.
      return head.DepartTime ? { ...head, ...displayTimes(head) } : head
    }),
    /** Of a transfer the larger limit: the service has the last word. */
    maxCount: computed(() => Math.max(0, ...trains.value.map(({ MaxBookCount }) => MaxBookCount ?? 0))),
    /** Without the own account the ticket's own mode, unless that would need the account. */
    TicketModel: computed(() => {
      const { TicketModel: chosen = ownAccount } = state.legs[0]
      return state.is12306Account ? ownAccount : chosen === ownAccount ? bookedByAgency : chosen
    }),
    TopspeedTicketId: computed(() => state.topspeedTicketInfo?.IsSelected ? state.topspeedTicketInfo.ProductId : undefined),
    TrainGrabSubmitInfo: computed(() => state.grabTicketVO.IsGrabOrder ? state.grabTicketVO : undefined),
    speedPackage: computed(() => state.submitInfoData.IncrementInfos?.find(({ ProductId }) => ProductId === state.grabTicketVO.GrabbingId)),
    isOnSale: () => passes(!state.isSellOut, '该产品已售罄,请更改座席或日期'),
  })
}
export type TrainOrder = ReturnType<typeof trainOrderMixin>
