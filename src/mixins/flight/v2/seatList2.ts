import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import {
  type Cabin,
  type CheapestFlight,
  type FlightCheck,
  GetFlightSeatList,
} from '@/common/endpoints/flight/cabins'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { formatFlightSegments, type ShownDirect } from '@/components/flight/segments/format'
import { answerMixin } from '@/mixins/common/answer'
import { cabinCheckMixin, isForbidden } from '../cabinCheck'
import { type ListedCabin, tabsOf } from '../cabinRows'
import { listOfFlightsBack, recommendedOutbound } from '../chosenFlight'
import { type ChosenFlight, chosenFlights, type OpenedFlight, type OutboundFlight } from '../handOver'

export interface SeatList2Host {
  /** 0 one way, 1 the way out, 2 the way back, 3 abroad */
  lineType: number
  ispoint: number
  opened?: OpenedFlight
}

const [economy, abroad] = [1, 3]

/** The second generation's cabins, and the way from a tap on one to the next page. It replaces its records whole. */
export function seatList2Mixin({ lineType, ispoint, opened }: SeatList2Host) {
  const { params: requestParam, out, shown } = opened ?? { params: {} }
  const cabins = answerMixin(() => ({ ...requestParam, QueryType: lineType === 2 ? 1 : 0 }), async (params) => {
    const { SeatItems, IsShowFirstBusiness } = succeeded(await ask(GetFlightSeatList, params))
    const seats: ListedCabin[] = (SeatItems ?? []).filter(({ CabinLevelEnum }) => [1, 2, 3].includes(CabinLevelEnum))
    return reactive({ seats, IsShowFirstBusiness })
  }, {
    isOnDemand: true,
    onAnswer: ({ IsShowFirstBusiness }) => IsShowFirstBusiness || (state.seatListType = 0),
  })
  const state = shallowReactive({
    seatListType: 0,
    /** The cheaper flight that is offered, and what was said of the first choice. */
    recommendation: undefined as { travel?: ShownDirect, seat: Cabin, verdict: FlightCheck } | undefined,
    isRecommending: false,
  })
  const { validateOrder } = cabinCheckMixin({ lineType: () => lineType, out, reload: getSeatList, recommend })
  let chosen: { seat: ChosenFlight, shown?: OutboundFlight } | undefined

  function getSeatList() {
    state.isRecommending = false
    return cabins.renew()
  }

  function recommend(cheapest: CheapestFlight, verdict: FlightCheck) {
    state.recommendation = { travel: formatFlightSegments({ ...cheapest }), seat: cheapest.SeatItem!, verdict }
    state.isRecommending = true
  }

  const legOf = (seat: Cabin) =>
    ({ FlightInfoKey: requestParam.RedisKey, ...pick(seat, ['FlightNo', 'PolicyId', 'SeatCode', 'SeatName']), SeatPrice: seat.SalePrice })

  function keepChoice(seat: Cabin, isWithinStandard: boolean) {
    chosen = { seat: { ...legOf(seat), SeatNameNew: seat.SeatNameNew, ...isWithinStandard && { lineType } }, shown }
  }

  function keepRecommended(seat: Cabin) {
    const taken = pick(seat, ['FlightNo', 'PolicyId', 'SeatCode', 'SeatPrice', 'SeatName', 'SeatNameNew'])
    const travel = state.recommendation?.travel
    chosen = { seat: { ...chosen?.seat, ...taken }, shown: travel ? recommendedOutbound(travel) : shown }
  }

  /** Without `points` the form is paid in money. */
  function toNextPage(points?: number) {
    if (!chosen) return
    const { seat, shown } = chosen
    if (lineType === abroad) return navigateTo('/pages/flight/writeOrderInternational/writeOrder', { ispoint: points })
    chosenFlights.give(lineType === 2 ? { out, back: seat } : { out: seat, shown }, () => lineType === 1
      ? navigateTo(listOfFlightsBack('/pages/product2.0/flight/list/list'), { lineType: 2, ispoint })
      : navigateTo('/pages/product2.0/flight/writeOrder/writeOrder', { lineType, ispoint: points }))
  }

  async function yuding(seat: ListedCabin, isRecommended = false) {
    if (seat.disabled) return
    let points: number | undefined
    await validateOrder({
      leg: legOf(seat),
      isRecommended,
      isQuiet: seat.CabinLevelEnum !== economy,
      keep(isWithinStandard) {
        points = isWithinStandard ? ispoint : undefined
        if (isRecommended) keepRecommended(seat)
        else keepChoice(seat, isWithinStandard)
      },
      goOn() {
        state.isRecommending = false
        toNextPage(points)
      },
      grey() {
        const listed = cabins.value?.seats.find(({ PolicyId }) => PolicyId === seat.PolicyId)
        if (listed) listed.disabled = true
      },
    })
  }

  let isBookingRecommended = false
  async function bookRecommended() {
    if (isBookingRecommended || !state.recommendation) return
    isBookingRecommended = true
    await yuding(state.recommendation.seat, true)
    isBookingRecommended = state.isRecommending = false
  }

  /** With the first choice. */
  function ContinueOld() {
    if (isBookingRecommended) return
    state.isRecommending = false
    if (state.recommendation && !isForbidden(state.recommendation.verdict)) toNextPage(ispoint)
  }

  return {
    ...toRefs(state),
    cabins,
    tabs: computed(() => tabsOf(cabins.value?.IsShowFirstBusiness ? ['economy', 'business'] : ['economy'], cabins.value?.seats ?? [])),
    getSeatList,
    yuding: (seat: ListedCabin) => yuding(seat),
    bookRecommended,
    ContinueOld,
  }
}
