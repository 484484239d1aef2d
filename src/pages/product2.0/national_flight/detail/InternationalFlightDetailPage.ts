import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { currentPage, navigateTo, onLoad, scrollPageTo, usePage } from '@/kit/page'
import {
  GetNationalFlightSeatList,
  GetNationalSegmentsInfos,
  GetNationalTicketDetails,
  type InternationalPrice,
} from '@/common/endpoints/flight/international'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, type Envelope, GetResultState } from '@/common/request'
import { formatInternationalTrip, type ShownTrip } from '@/components/flight/segments/format'
import { lowestPrice } from '@/mixins/flight/cabinRows'
import { answerMixin } from '@/mixins/common/answer'
import { chosenFlights } from '@/mixins/flight/handOver'
import { journeyAbroad } from '../journey'

/** With the tab that shows each. */
const cabinClasses: Record<string, { text: string, tab: number }> = {
  Y: { text: '经济舱', tab: 0 },
  S: { text: '超值经济舱', tab: 0 },
  C: { text: '商务舱', tab: 1 },
  F: { text: '头等舱', tab: 1 },
}
/** The `seatListType` of one list without tabs. */
export const combined = 2

export const cabinTextOf = ({ CabinClassList }: InternationalPrice) =>
  (CabinClassList ?? []).map(code => cabinClasses[code]?.text).join('+')

export function InternationalFlightDetailPage() {
  const page = usePage()
  const lineType = Number.parseInt(page.query.lineType ?? '') || 0
  const requestParam = journeyAbroad.take()
  const state = shallowReactive({
    goTravel: undefined as ShownTrip | undefined,
    backTravel: undefined as ShownTrip | undefined,
    /** Why the route, and why the prices did not load. */
    segmentsFailure: undefined as string | undefined,
    isLoaded: false,
    pricesFailure: undefined as string | undefined,
    /** The cheapest first. */
    prices: [] as InternationalPrice[],
    /** The tab that holds them all. */
    pricesTab: 0,
    seatListType: 0,
    isRuleOpen: false,
    /** The price whose rules he reads. */
    read: undefined as InternationalPrice | undefined,
  })
  const rules = answerMixin(
    () => state.read && { PolicyId: state.read.PolicyId, MRQueryKey: requestParam!.RedisKey },
    async params => (await ask(GetNationalTicketDetails, params))?.data ?? Promise.reject(),
    { isOnDemand: true },
  )
  const reasonOf = (reply: Envelope | undefined, otherwise: string) =>
    (!GetResultState(reply) && refusalText(reply ?? null)) || otherwise
  const tell = (message: string) => currentPage() === page && Toast(message)

  async function getSegments() {
    state.segmentsFailure = undefined
    const reply = await ask(GetNationalSegmentsInfos, requestParam!)
    const { GoTripSegmentInfo: go, BackTripSegmentInfo: back } = reply?.data ?? {}
    if (!go?.DepartDate) return void (state.segmentsFailure = reasonOf(reply, '获取航段详情失败'))
    state.goTravel = formatInternationalTrip(go)
    state.backTravel = back?.DepartDate ? formatInternationalTrip(back) : undefined
  }

  async function getPrices() {
    state.isLoaded = false
    const reply = await ask(GetNationalFlightSeatList, requestParam!)
    const data = reply?.data
    const [code = '', ...otherCodes] = data?.CabinClassDescList ?? []
    state.prices = [...data?.FlightPriceDetailList ?? []].sort((one, other) => one.SalePrice - other.SalePrice)
    state.seatListType = state.pricesTab = otherCodes.length ? combined : cabinClasses[code]?.tab ?? combined
    Object.assign(state, { isLoaded: true, pricesFailure: data ? undefined : reasonOf(reply, '获取报价详情失败') })
  }

  const load = () => Promise.all([state.goTravel || getSegments(), state.prices.length || getPrices()])
  onLoad(() => requestParam && load())

  function changeListType(index: number) {
    state.seatListType = index
    scrollPageTo(0, 0, page)
  }

  async function getRefundRule(price: InternationalPrice) {
    Object.assign(state, { read: price, isRuleOpen: true })
    rules.outdate()
    if (await rules.load() || !state.isRuleOpen) return
    state.isRuleOpen = false
    tell('获取机票详情失败')
  }

  /** The order form does the checking. */
  function book(price: InternationalPrice) {
    const out = { ...price, RedisKey: requestParam!.RedisKey }
    const toForm = () => navigateTo('/pages/product2.0/flight/writeOrder/writeOrder', { lineType, isInternational: 1 })
    // A round trip abroad is one fare.
    chosenFlights.give({ out, back: lineType === 2 ? out : undefined }, toForm)
  }

  const tabs = computed(() => (state.pricesTab === combined ? ['全部舱位'] : ['经济舱', '商务/头等舱']).map((name, index) => {
    const list = [index, combined].includes(state.pricesTab) ? state.prices : []
    return { name, list, price: lowestPrice(list.map(({ SalePrice }) => SalePrice)) }
  }))

  const ruleData = computed(() => rules.value)
  return reactive({ ...toRefs(state), lineType, isMissing: !requestParam, ruleData, tabs, load, changeListType, getRefundRule, book })
}
