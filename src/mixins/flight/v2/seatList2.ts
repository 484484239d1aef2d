import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import { type Cabin, GetFlightSeatList } from '@/common/endpoints/flight/cabins'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { formatFlightSegments } from '@/components/flight/segments/format'
import { answerMixin } from '@/mixins/common/answer'
import { cabinCheckMixin } from '../cabinCheck'
import { type ListedCabin, tabsOf } from '../cabinRows'
import { listOfFlightsBack, recommendedOutbound } from '../chosenFlight'
import { type ChosenFlight, chosenFlights, type OpenedFlight, type OutboundFlight } from '../handOver'

export interface SeatList2Host {
  /** 0 one way, 1 the way out, 2 the way back, 3 abroad */
  lineType: number
  ispoint: number
  opened?: OpenedFlight
}

const abroad = 3

/** The second generation's cabins, and the way from a tap on one to the next page. It replaces its records whole. */
export function seatList2Mixin({ lineType, ispoint, opened }: SeatList2Host) {
  const { params: requestParam, out, shown } = opened ?? { params: {} }
  const cabins = answerMixin(() => ({ ...requestParam, QueryType: lineType === 2 ? 1 : 0 }), async (params) => {
    const { SeatItems, IsShowFirstBusiness, Msg } = succeeded(await ask(GetFlightSeatList, params))
    const seats: ListedCabin[] = (SeatItems ?? []).filter(({ CabinLevelEnum }) => [1, 2, 3].includes(CabinLevelEnum))
    return reactive({ seats, IsShowFirstBusiness, emptyText: (!seats.length && Msg) || '暂无相关舱位信息' })
  }, {
    isOnDemand: true,
    onAnswer: ({ IsShowFirstBusiness }) => IsShowFirstBusiness || (seatListType.value = 0),
  })
  const { seatListType } = toRefs(asLeft({ seatListType: 0 }))
  const { validateOrder, declineOffer, recommendation, isRecommending } = cabinCheckMixin({
    lineType: () => lineType,
    out,
    reload: getSeatList,
    rows: () => cabins.value?.seats ?? [],
    offerOf: cheapest => ({ travel: formatFlightSegments({ ...cheapest }), seat: cheapest.SeatItem! }),
    closesOffer: true,
    goOn: isDeclined => toNextPage(isDeclined ? ispoint : points),
  })
  let chosen: { seat: ChosenFlight, shown?: OutboundFlight } | undefined
  /** Without them the form is paid in money. */
  let points: number | undefined

  function getSeatList() {
    isRecommending.value = false
    return cabins.renew()
  }

  const legOf = (seat: Cabin) =>
    ({ FlightInfoKey: requestParam.RedisKey, ...pick(seat, ['FlightNo', 'PolicyId', 'SeatCode', 'SeatName']), SeatPrice: seat.SalePrice })

  function keepChoice(seat: Cabin, isWithinStandard: boolean) {
    chosen = { seat: { ...legOf(seat), SeatNameNew: seat.SeatNameNew, ...isWithinStandard && { lineType } }, shown }
  }

  function keepRecommended(seat: Cabin) {
    const taken = pick(seat, ['FlightNo', 'PolicyId', 'SeatCode', 'SeatPrice', 'SeatName', 'SeatNameNew'])
    const travel = recommendation.value?.travel
    chosen = { seat: { ...chosen?.seat, ...taken }, shown: travel ? recommendedOutbound(travel) : shown }
  }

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
    await validateOrder({
      leg: legOf(seat),
      isRecommended,
      keep(isWithinStandard) {
        points = isWithinStandard ? ispoint : undefined
        if (isRecommended) keepRecommended(seat)
        else keepChoice(seat, isWithinStandard)
      },
    })
  }

  return {
    seatListType,
    recommendation,
    isRecommending,
    cabins,
    tabs: computed(() => tabsOf(cabins.value?.IsShowFirstBusiness ? ['economy', 'business'] : ['economy'], cabins.value?.seats ?? [])),
    getSeatList,
    yuding: (seat: ListedCabin) => yuding(seat),
    bookRecommended: () => recommendation.value && yuding(recommendation.value.seat, true),
    ContinueOld: declineOffer,
  }
}
