import { shallowReactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, navigateBack, usePage } from '@/kit/page'
import {
  type CheapestFlight,
  type FlightCheck,
  type FlightCheckParams,
  type LegParams,
  ValidateFlightOrder,
} from '@/common/endpoints/flight/cabins'
import { inform, Toast } from '@/common/feedback'
import { refusalText, tellRefusal } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import type { ListedCabin } from './cabinRows'
import type { ChosenFlight } from './handOver'

/** One tap on a cabin. */
export interface CabinBooking {
  leg: LegParams
  /** It is the cheaper flight that was offered in place of the first choice. */
  isRecommended?: boolean
  /** Holds it as the choice with which the user goes on. */
  keep(isWithinStandard: boolean): void
}

export interface CabinCheckHost<Offer> {
  /** 0 one way, 1 the way out, 2 the way back */
  lineType(): number
  /** With a way back: the cabin of the way out. */
  out?: ChosenFlight
  reload(): unknown
  /** The list: a cabin that is gone turns grey there. */
  rows(): ListedCabin[]
  /** With what was kept last; `isDeclined` when he has preferred that to the cheaper flight. */
  goOn(isDeclined: boolean): void
  /** The cheaper flight as its popup shows it. */
  offerOf(cheapest: CheapestFlight): Offer
  /** The offer goes with the answer on it, whatever that is. */
  closesOffer?: boolean
  /** Laid over the request. */
  ownParams?(): FlightCheckParams
}

export const noLeg = (): LegParams => ({ FlightInfoKey: '', FlightNo: '', PolicyId: '', SeatCode: '', SeatPrice: 0 })
const tell = (message = '') => inform(message)
/** Of a reply that neither lets the cabin pass nor names a leg that has failed. */
const tellUndecided = (message?: string) => Toast(message || '验舱验价失败，请重试')

/** Says so when the enterprise forbids what is over the standard. */
function isForbidden({ FlightOrderUnBooking, FlightOrderUnBookingMsg }: FlightCheck) {
  if (FlightOrderUnBooking === 1) void tell(FlightOrderUnBookingMsg)
  return FlightOrderUnBooking === 1
}

/** The service checks a cabin's seats, its price and the travel standard; one at a time. It may offer a cheaper flight instead. */
export function cabinCheckMixin<Offer extends object>(host: CabinCheckHost<Offer>) {
  const page = usePage()
  const state = shallowReactive({ recommendation: undefined as Offer | undefined, isRecommending: false })
  /** What was said of the first choice. */
  let verdict: FlightCheck = {}
  let booking = false

  /** The way back is checked with the way out that the form will order. */
  function legsWith(leg: LegParams) {
    if (host.lineType() !== 2) return { DepartParams: leg, BackParams: noLeg() }
    const { SelectBundledSaleProductTypeList, ...BackParams } = leg
    const DepartParams = host.out ? pick(host.out, ['FlightInfoKey', 'FlightNo', 'PolicyId', 'SeatCode', 'SeatPrice']) : noLeg()
    return { DepartParams, BackParams }
  }

  function goOn(isDeclined = false) {
    state.isRecommending = false
    host.goOn(isDeclined)
  }

  function grey({ PolicyId }: LegParams) {
    for (const row of host.rows()) if (String(row.PolicyId) === String(PolicyId)) row.disabled = true
  }

  function accepted(cabin: CabinBooking, reply: FlightCheck) {
    if (String(reply.IsOver) === '0') {
      const hasPassed = [reply.DepartValidate, 1, reply.BackValidate][host.lineType()] === 1
      if (!hasPassed) return tellUndecided(host.lineType() ? reply.BackValidateMsg : reply.DepartValidateMsg)
      cabin.keep(true)
      return goOn()
    }
    // The first choice stands until the recommended cabin really takes its place.
    if (!cabin.isRecommended) cabin.keep(false)
    const cheapest = reply.MinAllFlightAndSeat
    if (cheapest?.DepartCityName && cheapest.SeatItem) {
      verdict = reply
      return void Object.assign(state, { recommendation: host.offerOf(cheapest), isRecommending: true })
    }
    if (isForbidden(reply)) return
    if (cabin.isRecommended) cabin.keep(false)
    goOn()
  }

  /** Code 1 leaves the flight and code 2 reloads its cabins, both once the user has read why; others grey the cabin at once. */
  async function turnedDown(cabin: CabinBooking, reply: FlightCheck & { Msg?: string }) {
    const isWayOut = reply.DepartValidate === 0
    if (!isWayOut && reply.BackValidate !== 0) return tellUndecided(reply.Msg)
    const [code, message] = isWayOut ? [reply.DepartValidateCode, reply.DepartValidateMsg] : [reply.BackValidateCode, reply.BackValidateMsg]

    function act() {
      // Back to the cabins of the way out; a page for the reason may lie between.
      if (isWayOut && host.lineType() === 2 && host.out) navigateBack(host.out.Reson ? 4 : 2)
      else if (code === 2 || (isWayOut && cabin.isRecommended)) return host.reload()
      else if (code === 1) navigateBack()
      else grey(cabin.leg)
    }

    if (code !== 1 && code !== 2) await Promise.all([act(), tell(message)])
    else if ((await tell(message)).confirm && currentPage() === page) await act()
  }

  async function validateOrder(cabin: CabinBooking) {
    if (booking) return
    booking = true
    const reply = await covering(() => ask(ValidateFlightOrder, {
      ...legsWith(cabin.leg),
      ...host.ownParams?.(),
      ...cabin.isRecommended && { IsValidateTravelStandard: false },
      ExternalId: GetSettings().ProcessInstanceId ?? '',
    }), '验舱验价中...')
    booking = false
    if (cabin.isRecommended && host.closesOffer) state.isRecommending = false
    if (currentPage() !== page) return

    if (!reply) Toast(refusalText(null))
    else if (GetResultState(reply)) accepted(cabin, reply)
    else if (reply.Code === '2000') await turnedDown(cabin, reply)
    else {
      grey(cabin.leg)
      tellRefusal(reply)
    }
  }

  /** With the first choice. */
  function declineOffer() {
    if (booking) return
    if (host.closesOffer) state.isRecommending = false
    if (state.recommendation && !isForbidden(verdict)) goOn(true)
  }

  return { ...toRefs(state), validateOrder, declineOffer }
}
