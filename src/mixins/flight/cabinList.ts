import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, pages } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import {
  type Cabin,
  type CheapestFlight,
  GetFlightSeatList,
  type LegParams,
} from '@/common/endpoints/flight/cabins'
import { connecting } from '@/common/endpoints/flight/segments'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { formatFlightSegments, type ShownConnecting, type ShownDirect } from '@/components/flight/segments/format'
import { answerMixin } from '@/mixins/common/answer'
import { cabinCheckMixin } from './cabinCheck'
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
  /** Whose cabins; nothing until it is known. */
  flight(): OpenedFlight | undefined
  /** The list stands on an order form: called before a booked cabin opens another one. */
  leaveForm?(): void
  travelSegments?(): TripDates | undefined
}

/** The cheaper flight that is offered in place of one over the standard. */
interface Offer {
  direct?: ShownDirect
  transfer?: ShownConnecting
  cabin: ListedCabin
  /** Those of the first choice. */
  addOns: number[]
}

/** The cabins of a flight, by class, and the way from a tap on one to the next page. */
export function cabinListMixin(host: CabinListHost) {
  /** Which the user has tapped. */
  const { tab } = toRefs(asLeft({ tab: 0 }, 'cabinTab'))
  let lastAddOns: number[] = []
  /** Read when he goes on: the flight's times may come after the check. */
  let chosen: { seat(): ChosenFlight, isTransfer: boolean, shown?: OutboundFlight, flight: OpenedFlight } | undefined
  const { validateOrder, declineOffer, recommendation, isRecommending } = cabinCheckMixin({
    lineType: host.lineType,
    out: host.flight()?.out,
    reload: () => cabins.renew(),
    rows: () => cabins.value?.rows ?? [],
    offerOf,
    goOn: toNextPage,
  })

  const cabins = answerMixin(() => {
    const [params, TripType] = [host.flight()?.params, host.lineType()]
    return params && { ...params, QueryType: TripType === 2 ? 1 : 0, TripType }
  }, async (params) => {
    const [configure, { SeatItems, IsShowFirstBusiness }] = await Promise.all([
      $dataManager.getCacheData<{ showSuperEconomy?: boolean }>('configure'),
      trackedRequest('获取航班仓位列表', { apiName: GetFlightSeatList, params }),
    ])
    const found: ListedCabin[] = SeatItems ?? []
    const classes: (CabinClass | false)[] = [
      'economy',
      (!found.length || !!configure?.showSuperEconomy) && 'superEconomy',
      !!IsShowFirstBusiness && 'business',
    ]
    return reactive({ classes: classes.filter(type => type !== false), rows: params.TripType ? found.map(withoutAddOns) : found })
  }, { isOnDemand: true })
  const tabItems = computed(() => cabins.value ? tabsOf(cabins.value.classes, cabins.value.rows) : [])
  /** A connecting flight has no tabs to tap. */
  const isOpen = computed(() => tabItems.value.map(({ list }) => !host.isTransfer() || list.length > 0))

  function offerOf(cheapest: CheapestFlight): Offer {
    const shown = cheapest.TravelType === connecting
      ? { transfer: formatFlightSegments(cheapest, true) }
      : { direct: formatFlightSegments({ ...cheapest, MealDesc: cheapest.Meal === 1 ? '有餐食' : '无餐食' }) }
    return { ...shown, cabin: cheapest.SeatItem!, addOns: host.lineType() === 2 ? [] : lastAddOns }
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
    const lineType = host.lineType()
    const { params: listed, search, out } = chosen.flight
    const seat = chosen.seat()
    if (lineType === 1) {
      const toFlightsBack = () => navigateTo(listOfFlightsBack(flightListPage), { lineType: 2 })
      return chosenFlights.give({ out: seat, shown: chosen.shown }, toFlightsBack)
    }
    const ownPage = pages.findLast(({ route }) => route === 'pages/product3.0/flight/detail')
    if (host.leaveForm && ownPage) rebookedFlight.give(listed, ownPage)
    host.leaveForm?.()
    const query = { lineType, isTransfer: Number(chosen.isTransfer) }
    const legs = lineType === 2 ? { out, back: seat } : { out: seat }
    chosenFlights.give({ ...legs, listed, search }, () => navigateTo(flightOrderForm, query))
  }

  async function handleBooking(cabin: ListedCabin, addOns: number[] = [], offered?: Offer) {
    const flight = host.flight()
    if (cabin.disabled || !flight) return
    lastAddOns = addOns
    const isTransfer = offered ? !!offered.transfer : host.isTransfer()
    const leg: LegParams = {
      FlightInfoKey: flight.params[host.isTransfer() ? 'FlightTransferRedisKey' : 'RedisKey'],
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
          shown: offered?.direct ? recommendedOutbound(offered.direct) : flight.shown,
          flight,
        }
      },
    })
  }

  async function bookRecommended() {
    const offered = recommendation.value
    if (offered) await handleBooking(offered.cabin, offered.addOns, offered)
  }

  return reactive({
    recommendation,
    isRecommending,
    isInForm: !!host.leaveForm,
    lineType: computed(host.lineType),
    isTransfer: computed(host.isTransfer),
    planeType: () => host.flight()?.params.PlaneTypeCode,
    isLoaded: computed(() => !!(cabins.value || cabins.failure)),
    /** Why the cabins did not load. */
    failure: computed(() => cabins.failure ?? ''),
    tabItems,
    tabKey: computed(() => isOpen.value[tab.value] ? tab.value : Math.max(0, isOpen.value.indexOf(true))),
    getSeatList: cabins.renew,
    settled: cabins.settled,
    outdate: cabins.outdate,
    handleSeatTabChange: (index: number) => void (tab.value = index),
    handleBooking: (cabin: ListedCabin, addOns?: number[]) => handleBooking(cabin, addOns),
    showRecommendation: (isShown: boolean) => void (isRecommending.value = isShown),
    bookRecommended,
    handleGoOn: declineOffer,
  })
}
export type CabinList = ReturnType<typeof cabinListMixin>
