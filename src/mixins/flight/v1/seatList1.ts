import { computed } from 'vue'
import { navigateTo } from '@/kit/page'
import type { Cabin, CheapestFlight } from '@/common/endpoints/flight/cabins'
import { dateFormatHelper } from '@/common/calendar/date'
import { productTypeConfig } from '@/common/products'
import { pick } from '@/common/utils/pick'
import { formatFlightSegments } from '@/components/flight/segments/format'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { toWriteOrderPage } from '@/mixins/orderForm/v1/routing'
import { cabinCheckMixin, noLeg } from '../cabinCheck'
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
  const isInternational = !!flight.IsInternational
  let chosen: { seat: ChosenFlight, shown?: OutboundFlight } | undefined
  let chosenAbroad: CabinAbroad | undefined

  const { validateOrder, declineOffer, recommendation, isRecommending } = cabinCheckMixin({
    // Abroad, as on the way out, the legs' flags are not looked at.
    lineType: () => lineType === abroad ? 1 : lineType,
    out,
    reload,
    rows: seatList,
    offerOf: (cheapest: CheapestFlight) => ({ cheapest }),
    closesOffer: true,
    goOn,
    ownParams: () => ({
      IsInternational: isInternational,
      ...lineType === abroad && { BackParams: { ...noLeg(), FlightCode: '' } },
    }),
  })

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
      FlightCode: cheapest.FlightCode || seat.FlightNo,
      DepartAirportCode: cheapest.FlightList?.[0]?.DepartAirportCode,
      ArriveAirportCode: cheapest.FlightList?.at(-1)?.ArriveAirportCode,
    }
    const taken = pick(seat, [...cabinFields, 'SeatPrice', 'SeatName'])
    const travel = lineType === 1 ? asOutbound(cheapest) : undefined
    chosen = { seat: { ...chosen?.seat, ...taken }, shown: travel && recommendedOutbound(travel) }
  }

  function goOn() {
    if (lineType === abroad) {
      return cabinAbroad.give(chosenAbroad, () => navigateTo('/pages/flight/writeOrderInternational/writeOrder'))
    }
    const flights = lineType === 2 ? { out, back: chosen?.seat } : { out: chosen?.seat, shown: chosen?.shown }
    if (lineType !== 1) return toWriteOrderPage(productTypeConfig.flight, lineType, open => chosenFlights.give(flights, open))
    chosenFlights.give(flights, () => navigateTo(listOfFlightsBack('/pages/product2.0/flight/list/list'), { lineType: 2 }))
  }

  const legOf = (seat: Cabin) => ({ ...keysOf(seat), SeatPrice: seat.SalePrice, SeatName: seat.SeatName })

  async function yuding(seat: ListedCabin) {
    if (!seat.disabled) await validateOrder({ leg: legOf(seat), keep: isWithinStandard => keepChoice(seat, isWithinStandard) })
  }

  async function bookRecommended() {
    const { cheapest } = recommendation.value ?? {}
    const seat = cheapest?.SeatItem
    if (!seat) return
    await validateOrder({ leg: legOf(seat), isRecommended: true, keep: () => keepRecommended(seat, cheapest) })
  }

  return {
    recommendation,
    isRecommending,
    minAllFlightAndSeat: computed(() => {
      const { cheapest } = recommendation.value ?? {}
      const DepartWeek = cheapest?.DepartDate && dateFormatHelper.DateToWeek(cheapest.DepartDate)
      return segmentLegOf(cheapest && { ...cheapest, DepartWeek })
    }),
    yuding,
    bookRecommended,
    ContinueOld: declineOffer,
  }
}
