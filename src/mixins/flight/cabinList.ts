import { computed, reactive, shallowReactive, shallowRef, toRefs } from 'vue'
import { navigateTo, pages } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import {
  type Cabin,
  type CheapestFlight,
  type FlightCheck,
  type FlightSeatListParams,
  GetFlightSeatList,
  type LegParams,
} from '@/common/endpoints/flight/cabins'
import { connecting } from '@/common/endpoints/flight/segments'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { formatFlightSegments, type ShownConnecting, type ShownDirect } from '@/components/flight/segments/format'
import { answerMixin } from '@/mixins/common/answer'
import { cabinCheckMixin, isForbidden } from './cabinCheck'
import { type CabinClass, type ListedCabin, tabsOf, withoutAddOns } from './cabinRows'
import { listOfFlightsBack, recommendedOutbound } from './chosenFlight'
import {
  type ChosenFlight,
  chosenFlights,
  flightListPage,
  flightOrderForm,
  type OpenedFlight,
  type OutboundFlight,
  rebookedFlight,
} from './handOver'

type TripDates = Pick<ChosenFlight, 'DepartDate' | 'ArriveDate'>

export interface CabinListHost {
  /** 0 one way, 1 the way out, 2 the way back */
  lineType(): number
  isTransfer(): boolean
  /** Whose cabins. */
  flight(): OpenedFlight | undefined
  /** The list stands on an order form: called before a booked cabin opens another one. */
  leaveForm?(): void
  travelSegments?(): TripDates | undefined
}

/** The cheaper flight that is offered in place of one over the standard. */
export interface Recommendation {
  direct?: ShownDirect
  transfer?: ShownConnecting
  cabin: ListedCabin
  /** What was said and sent for the first choice. */
  verdict: FlightCheck
  addOns: number[]
}

/** The cabins of a flight, by class, and the way from a tap on one to the next page. */
export function cabinListMixin(host: CabinListHost) {
  const state = shallowReactive({
    classes: ['economy', 'superEconomy', 'business'] as CabinClass[],
    tabKey: 0,
    recommendation: undefined as Recommendation | undefined,
    isRecommending: false,
  })
  const listed = (): FlightSeatListParams => host.flight()?.params ?? {}
  const requestParam = shallowRef(listed())
  let lastAddOns: number[] = []
  /** Read when he goes on: the flight's times may come after the check. */
  let chosen: { seat(): ChosenFlight, isTransfer: boolean, shown?: OutboundFlight } | undefined
  const { validateOrder } = cabinCheckMixin({ lineType: host.lineType, out: host.flight()?.out, reload: getSeatList, recommend })

  const cabins = answerMixin(() => {
    const TripType = host.lineType()
    return { ...requestParam.value, QueryType: TripType === 2 ? 1 : 0, TripType }
  }, async (params) => {
    const [configure, { SeatItems, IsShowFirstBusiness }] = await Promise.all([
      $dataManager.getCacheData<{ showSuperEconomy?: boolean }>('configure'),
      trackedRequest('获取航班仓位列表', { apiName: GetFlightSeatList, params }),
    ])
    const found: ListedCabin[] = SeatItems ?? []
    const hidesSuperEconomy = found.length > 0 && !configure?.showSuperEconomy
    const economy = state.classes.filter(type => type === 'economy' || (type === 'superEconomy' && !hidesSuperEconomy))
    state.classes = IsShowFirstBusiness ? [...economy, 'business'] : economy
    if (state.tabKey >= state.classes.length) state.tabKey = 0
    // A connecting flight has no tabs to tap.
    const tabs = tabsOf(state.classes, found)
    if (host.isTransfer() && !tabs[state.tabKey]!.list.length) state.tabKey = Math.max(0, tabs.findIndex(({ list }) => list.length))
    return reactive(params.TripType ? found.map(withoutAddOns) : found)
  }, { isOnDemand: true })

  function fetchData() {
    requestParam.value = listed()
    return getSeatList()
  }

  function getSeatList() {
    cabins.outdate()
    return cabins.load()
  }

  function recommend(cheapest: CheapestFlight, verdict: FlightCheck) {
    const shown = cheapest.TravelType === connecting
      ? { transfer: formatFlightSegments(cheapest, true) }
      : { direct: formatFlightSegments({ ...cheapest, MealDesc: cheapest.Meal === 1 ? '有餐食' : '无餐食' }) }
    state.recommendation = { ...shown, cabin: cheapest.SeatItem!, verdict, addOns: host.lineType() === 2 ? [] : lastAddOns }
    state.isRecommending = true
  }

  function seatOf(cabin: Cabin, leg: LegParams, dates: TripDates | undefined, isWithinStandard: boolean): ChosenFlight {
    const lineType = host.lineType()
    const { depAddressData, arrAddressData } = GetSettings()
    const { SelectBundledSaleProductTypeList, ...withoutAddOns } = leg
    return {
      ...lineType === 2 && isWithinStandard ? withoutAddOns : leg,
      ...isWithinStandard && { lineType },
      ...pick(cabin, ['SeatNameNew', 'MinTGRuleDes', 'BaggageRuleDes']),
      OrgCity: depAddressData?.cityName,
      DstCity: arrAddressData?.cityName,
      DepartDate: dates?.DepartDate ?? '',
      ArriveDate: dates?.ArriveDate ?? '',
    }
  }

  function toNextPage() {
    if (!chosen) return
    state.isRecommending = false
    const lineType = host.lineType()
    const { search, out } = host.flight() ?? {}
    const seat = chosen.seat()
    if (lineType === 1) {
      const toFlightsBack = () => navigateTo(listOfFlightsBack(flightListPage), { lineType: 2 })
      return chosenFlights.give({ out: seat, shown: chosen.shown }, toFlightsBack)
    }
    const ownPage = pages.findLast(({ route }) => route === 'pages/product3.0/flight/detail')
    if (host.leaveForm && ownPage) rebookedFlight.give(requestParam.value, ownPage)
    host.leaveForm?.()
    const query = { lineType, isTransfer: Number(chosen.isTransfer) }
    const legs = lineType === 2 ? { out, back: seat } : { out: seat }
    chosenFlights.give({ ...legs, listed: requestParam.value, search }, () => navigateTo(flightOrderForm, query))
  }

  async function handleBooking(cabin: ListedCabin, addOns: number[] = [], offered?: Recommendation) {
    if (cabin.disabled) return
    lastAddOns = addOns
    const isTransfer = offered ? !!offered.transfer : host.isTransfer()
    const leg: LegParams = {
      FlightInfoKey: requestParam.value[host.isTransfer() ? 'FlightTransferRedisKey' : 'RedisKey'],
      FlightNo: cabin.FlightNo,
      PolicyId: cabin.PolicyId,
      SeatCode: isTransfer ? cabin.SeatCode || cabin.SeatName || 'isTransfer' : cabin.SeatCode,
      SeatPrice: cabin.SalePrice,
      SeatName: cabin.SeatName,
      SelectBundledSaleProductTypeList: addOns,
    }
    await validateOrder({
      leg,
      isRecommended: !!offered,
      keep(isWithinStandard) {
        chosen = {
          seat: () => seatOf(cabin, leg, offered ? offered.direct ?? offered.transfer : host.travelSegments?.(), isWithinStandard),
          isTransfer,
          shown: offered?.direct ? recommendedOutbound(offered.direct) : host.flight()?.shown,
        }
      },
      goOn: toNextPage,
      grey() {
        for (const listed of cabins.value ?? []) if (String(listed.PolicyId) === String(cabin.PolicyId)) listed.disabled = true
      },
    })
  }

  async function bookRecommended() {
    const offered = state.recommendation
    if (offered) await handleBooking(offered.cabin, offered.addOns, offered)
  }

  /** With the first choice. */
  function handleGoOn() {
    if (state.recommendation && !isForbidden(state.recommendation.verdict)) toNextPage()
  }

  return reactive({
    ...toRefs(state),
    isInForm: !!host.leaveForm,
    lineType: computed(host.lineType),
    isTransfer: computed(host.isTransfer),
    planeType: () => requestParam.value.PlaneTypeCode,
    isLoaded: computed(() => !!(cabins.value || cabins.failure)),
    /** Why the cabins did not load. */
    failure: computed(() => cabins.failure ?? ''),
    tabItems: computed(() => tabsOf(state.classes, cabins.value ?? [])),
    fetchData,
    getSeatList,
    handleSeatTabChange: (index: number) => void (state.tabKey = index),
    handleBooking: (cabin: ListedCabin, addOns?: number[]) => handleBooking(cabin, addOns),
    showRecommendation: (isShown: boolean) => void (state.isRecommending = isShown),
    bookRecommended,
    handleGoOn,
  })
}
export type CabinList = ReturnType<typeof cabinListMixin>
