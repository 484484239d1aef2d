import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { filled, isSameId } from '@/common/endpoint'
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
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { passes } from '@/mixins/orderForm/passes'
import { displayTimes } from '../display'
import { bookedTrain, type BookedTrain, ownAccount } from '../handOver'
import { setTrainRequestParam, type TrainHead } from './trains'

/** The first generation notes on him what the travel standard says. */
export type TrainTraveller = PassengerRecord & Pick<CheckedTraveller, 'IsCanBook' | 'BookMsg'>

/** What one concern of a train form asks of the others. */
export interface TrainFormSteps {
  validataStandard(): unknown
  /** Others travel now. */
  judgeTravellers(): void
}

const bookedByAgency = 3

/** What every concern of a train form knows of the order. It starts from the ticket for which the form was opened. */
export function trainOrderMixin() {
  const booked = bookedTrain.take()
  const kept = draft('railMode', (): Pick<BookedTrain, 'is12306Account' | 'IsChangeRebuy'> =>
    pick(state, ['is12306Account', 'IsChangeRebuy']))()
  const account = kept ?? booked
  // What the railway has said of an earlier order's account. From here on it speaks of this one's.
  if (!kept) changeSettings({ IsChangeRebuy: false })
  const state = reactive({
    /** The direct train, or the two legs of a transfer, as the service is told of them. */
    legs: (booked?.legs.map(setTrainRequestParam) ?? [{}]) as [TrainRequest, ...TrainRequest[]],
    /** What a direct train's booking information has been asked with; the order repeats it. */
    requestParam: {} as DirectRequest,
    /** One for each leg. */
    heads: booked?.heads ?? [],
    submitInfoData: {} as TrainBookingInfo,
    /** The often used train has no tickets. */
    isSellOut: false,
    passengerList: [] as TrainTraveller[],
    contactName: '',
    contactPhone: '',
    is12306Account: !!account?.is12306Account,
    /** The railway leaves the order to the agency. */
    IsChangeRebuy: account?.IsChangeRebuy,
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
    // After a switch the address still names the one before it.
    state.account12306 = GetSettings().account12306 || query.account12306 || ''
    state.rechargeBookingInfo = query.rechargeBookingInfo ?? ''
  })

  /**
   * After a sign-in, which may have been for another page: whether another account is signed in now. The railway may have left its orders
   * to the agency.
   */
  function takeRailAccount() {
    const { account12306, IsChangeRebuy } = GetSettings()
    const isOther = !!account12306 && account12306 !== state.account12306
    if (state.is12306Account && (isOther || IsChangeRebuy)) {
      Object.assign(state, { is12306Account: !IsChangeRebuy, IsChangeRebuy })
    }
    if (isOther) state.account12306 = account12306
    return isOther
  }

  /** As the booking information tells of the legs. */
  const trains = computed((): OrderTrain[] => {
    const { TrainInfo, TrainInfoList } = state.submitInfoData
    return filled(TrainInfoList) ?? (TrainInfo ? [TrainInfo] : [])
  })

  return reactive({
    ...toRefs(state),
    /** Why it is booked over the standard, when that was asked before the form. */
    reason: { ResonId: booked?.Resonid ?? 0, Reson: booked?.Reson ?? '' },
    /** All classes of a train that is to be grabbed. */
    mainSeats: booked?.seats ?? [],
    takeRailAccount,
    /** What the picker of applications is told besides the trip. */
    applicationQuery: computed(() => ({
      isRailAccount: state.is12306Account ? 1 : undefined,
      addedDates: state.grabTicketVO.DepDates.join() || undefined,
      rechargeBookingInfo: state.rechargeBookingInfo || undefined,
    })),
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
    speedPackage: computed(() =>
      state.submitInfoData.IncrementInfos?.find(({ ProductId }) => isSameId(ProductId, state.grabTicketVO.GrabbingId))),
    isOnSale: () => passes(!state.isSellOut, '该产品已售罄,请更改座席或日期'),
  })
}
export type TrainOrder = ReturnType<typeof trainOrderMixin>
