import { computed, shallowReactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import type { Cabin, CheapestFlight, FlightCheck } from '@/common/endpoints/flight/cabins'
import { dateFormatHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'
import { pick } from '@/common/utils/pick'
import { formatFlightSegments } from '@/components/flight/segments/format'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { toWriteOrderPage } from '@/mixins/orderForm/v1/routing'
import { cabinCheckMixin, type CabinCheckHost, isForbidden, noLeg } from '../cabinCheck'
import type { ListedCabin } from '../cabinRows'
import { listOfFlightsBack, recommendedOutbound } from '../chosenFlight'
import {
  type CabinAbroad,
  cabinAbroad,
  type ChosenFlight,
  chosenFlights,
  type OpenedFlight,
  type OutboundFlight,
} from '../handOver'

export interface SeatList1Host {
  /** 0 one way, 1 the way out, 2 the way back, 3 abroad */
  lineType: number
  opened?: OpenedFlight
  seatList(): ListedCabin[]
  reload(): unknown
}

const abroad = 3
const cabinFields = ['FlightNo', 'PolicyId', 'SeatCode'] as const

/** The cheaper flight as the list of flights back shows the flight out. */
const asOutbound = (cheapest: CheapestFlight) => formatFlightSegments({
  ...cheapest,
  FlightList: cheapest.FlightList?.map(flight => ({ ...flight, HaveMeal: !!cheapest.Meal, StopNum: flight.StopFlights?.length })),
})

/** The first generation's cabins, and the way from a tap on one to the next page. */
export function seatList1Mixin({ lineType, opened, seatList, reload }: SeatList1Host) {
  const { params: flight, out, shown } = opened ?? { params: {} }
  const state = shallowReactive({
    /** The cheaper flight that is offered, and what was said of the first choice. */
    recommendation: undefined as { cheapest: CheapestFlight, verdict: FlightCheck } | undefined,
    isRecommending: false,
  })
  const isInternational = !!flight.IsInternational
  let chosen: { seat: ChosenFlight, shown?: OutboundFlight } | undefined
  let chosenAbroad: CabinAbroad | undefined

  const host: CabinCheckHost = {
    // Abroad, as on the way out, the legs' flags are not looked at.
    lineType: () => lineType === abroad ? 1 : lineType,
    out,
    reload,
    recommend: (cheapest, verdict) => Object.assign(state, { recommendation: { cheapest, verdict }, isRecommending: true }),
    ownParams: () => ({
      IsInternational: isInternational,
      ...lineType === abroad && { BackParams: { ...noLeg(), FlightCode: '' } },
    }),
  }
  const [ownCheck, recommendedCheck] = [cabinCheckMixin(host), cabinCheckMixin(host)]

  const keysOf = (seat: Cabin) => ({ FlightInfoKey: flight.RedisKey, ...pick(seat, [...cabinFields]) })

  function keepChoice(seat: Cabin, isWithinStandard: boolean) {
    chosenAbroad = {
      ...pick(flight, ['DepartAirportCode', 'ArriveAirportCode', 'DepartDate', 'ReturnDate', 'FlightCode', 'PlaneTypeCode']),
      PolicyId: seat.PolicyId,
      ...isWithinStandard && { lineType },
    }
    const own = {
      ...keysOf(seat),
      isInternational,
      ...lineType !== 2 && { SeatPrice: seat.SalePrice },
      ...isWithinStandard && { SeatName: seat.SeatName, lineType },
    }
    chosen = { seat: own, shown }
  }

  function keepRecommended(seat: Cabin, cheapest: CheapestFlight) {
    chosenAbroad = {
      ...chosenAbroad,
      PolicyId: seat.PolicyId,
      FlightCode: cheapest.FlightCode ?? seat.FlightNo,
      DepartAirportCode: cheapest.FlightList?.[0]?.DepartAirportCode,
      ArriveAirportCode: cheapest.FlightList?.at(-1)?.ArriveAirportCode,
    }
    const taken = pick(seat, [...cabinFields, 'SeatPrice', 'SeatName'])
    const travel = lineType === 1 ? asOutbound(cheapest) : undefined
    chosen = { seat: { ...chosen?.seat, ...taken }, shown: travel && recommendedOutbound(travel) }
  }

  function goOn() {
    state.isRecommending = false
    if (lineType === abroad) {
      return cabinAbroad.give(chosenAbroad, () => navigateTo('/pages/flight/writeOrderInternational/writeOrder'))
    }
    const flights = lineType === 2 ? { out, back: chosen?.seat } : { out: chosen?.seat, shown: chosen?.shown }
    if (lineType !== 1) return toWriteOrderPage(productTypeConfig.flight, lineType, open => chosenFlights.give(flights, open))
    chosenFlights.give(flights, () => navigateTo(listOfFlightsBack('/pages/product2.0/flight/list/list'), { lineType: 2 }))
  }

  const bookingOf = (seat: Cabin) => ({
    leg: { ...keysOf(seat), SeatPrice: seat.SalePrice, SeatName: seat.SeatName },
    goOn,
    grey() {
      const listed = seatList().find(({ PolicyId }) => PolicyId === seat.PolicyId)
      if (listed) listed.disabled = true
    },
  })

  async function yuding(seat: ListedCabin) {
    if (!seat.disabled) await ownCheck.validateOrder({ ...bookingOf(seat), keep: isWithinStandard => keepChoice(seat, isWithinStandard) })
  }

  async function bookRecommended() {
    const offered = state.recommendation
    const seat = offered?.cheapest.SeatItem
    if (!seat) return
    await recommendedCheck.validateOrder({ ...bookingOf(seat), isRecommended: true, keep: () => keepRecommended(seat, offered.cheapest) })
    // The reply may have offered yet another flight.
    if (state.recommendation === offered) state.isRecommending = false
  }

  /** With the first choice. */
  function ContinueOld() {
    state.isRecommending = false
    if (state.recommendation && !isForbidden(state.recommendation.verdict)) goOn()
  }

  return {
    ...toRefs(state),
    minAllFlightAndSeat: computed(() => {
      const { cheapest } = state.recommendation ?? {}
      const DepartWeek = cheapest?.DepartDate && dateFormatHelper.DateToWeek(cheapest.DepartDate)
      return segmentLegOf(cheapest && { ...cheapest, DepartWeek })
    }),
    yuding,
    bookRecommended,
    ContinueOld,
  }
}
