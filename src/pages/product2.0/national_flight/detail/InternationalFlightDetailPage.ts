import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { currentPage, navigateTo, onLoad, scrollPageTo, usePage } from '@/kit/page'
import {
  GetNationalFlightSeatList,
  GetNationalSegmentsInfos,
  GetNationalTicketDetails,
  type InternationalPrice,
} from '@/common/endpoints/flight/international'
import type { InternationalRules } from '@/common/endpoints/flight/rules'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, type Envelope, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { formatInternationalTrip, type ShownTrip } from '@/components/flight/segments/format'
import { lowestPrice } from '@/mixins/flight/cabinRows'
import { chosenFieldOf } from '@/mixins/flight/handOver'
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
    ruleData: undefined as InternationalRules | undefined,
    isRuleOpen: false,
  })
  let latestRule = 0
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

  async function getRefundRule({ PolicyId }: InternationalPrice) {
    const run = ++latestRule
    Object.assign(state, { ruleData: undefined, isRuleOpen: true })
    const data = (await ask(GetNationalTicketDetails, { PolicyId, MRQueryKey: requestParam!.RedisKey }))?.data
    if (run !== latestRule || !state.isRuleOpen) return
    if (data) return void (state.ruleData = data)
    state.isRuleOpen = false
    tell('获取机票详情失败')
  }

  /** The order form does the checking. */
  function book(price: InternationalPrice) {
    changeSettings({ [chosenFieldOf(lineType)]: { ...price, RedisKey: requestParam!.RedisKey } })
    navigateTo('/pages/product2.0/flight/writeOrder/writeOrder', { lineType, isInternational: 1 })
  }

  const tabs = computed(() => (state.pricesTab === combined ? ['全部舱位'] : ['经济舱', '商务/头等舱']).map((name, index) => {
    const list = [index, combined].includes(state.pricesTab) ? state.prices : []
    return { name, list, price: lowestPrice(list.map(({ SalePrice }) => SalePrice)) }
  }))

  return reactive({ ...toRefs(state), lineType, isMissing: !requestParam, tabs, load, changeListType, getRefundRule, book })
}
