import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { currentPage, navigateTo, onLoad, scrollPageTo, usePage } from '@/kit/page'
import {
  GetNationalFlightSeatList,
  GetNationalSegmentsInfos,
  GetNationalTicketDetails,
  type InternationalPrice,
} from '@/common/endpoints/flight/international'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { ask, type Envelope, GetResultState } from '@/common/request'
import { formatInternationalTrip } from '@/components/flight/segments/format'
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
  const chosen = asLeft({ tab: undefined as number | undefined })
  const state = shallowReactive({
    isRuleOpen: false,
    /** The price whose rules he reads. */
    read: undefined as InternationalPrice | undefined,
  })
  /** Only what came counts, whatever the reply's code. */
  const lacking = (reply: Envelope | undefined, what: string) =>
    Promise.reject({ Msg: GetResultState(reply) ? what : failureText(reply ?? null, what) } satisfies Partial<Envelope>)

  const trip = answerMixin(() => requestParam, async (params) => {
    const reply = await ask(GetNationalSegmentsInfos, params)
    const go = formatInternationalTrip(reply?.data?.GoTripSegmentInfo)
    return go?.DepartDate ? { go, back: formatInternationalTrip(reply?.data?.BackTripSegmentInfo) } : lacking(reply, '获取航段详情失败')
  }, { isOnDemand: true })
  const offers = answerMixin(() => requestParam, async (params) => {
    const reply = await ask(GetNationalFlightSeatList, params)
    if (!reply?.data) return lacking(reply, '获取报价详情失败')
    const { CabinClassDescList: [code = '', ...otherCodes] = [], FlightPriceDetailList = [] } = reply.data
    return {
      /** The cheapest first. */
      prices: [...FlightPriceDetailList].sort((one, other) => one.SalePrice - other.SalePrice),
      /** The tab that holds them all. */
      tab: otherCodes.length ? combined : cabinClasses[code]?.tab ?? combined,
    }
  }, { isOnDemand: true })
  const rules = answerMixin(
    () => state.read && { PolicyId: state.read.PolicyId, MRQueryKey: requestParam!.RedisKey },
    async params => (await ask(GetNationalTicketDetails, params))?.data ?? Promise.reject(),
    { isOnDemand: true },
  )
  const tell = (message: string) => currentPage() === page && Toast(message)

  /** What has come stays. */
  const load = () => Promise.all([trip, offers].map(answer => answer.value || answer.renew()))
  onLoad(load)

  function changeListType(index: number) {
    chosen.tab = index
    scrollPageTo(0, 0, page)
  }

  async function getRefundRule(price: InternationalPrice) {
    Object.assign(state, { read: price, isRuleOpen: true })
    if (await rules.renew() || !state.isRuleOpen) return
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

  const seatListType = computed(() => {
    const { tab = 0 } = offers.value ?? {}
    return tab === combined ? tab : chosen.tab ?? tab
  })
  const tabs = computed(() => {
    const { prices = [], tab = combined } = offers.value ?? {}
    return (tab === combined ? ['全部舱位'] : ['经济舱', '商务/头等舱']).map((name, index) => {
      const list = [index, combined].includes(tab) ? prices : []
      return { name, list, price: lowestPrice(list.map(({ SalePrice }) => SalePrice)) }
    })
  })

  return reactive({
    ...toRefs(state),
    seatListType,
    lineType,
    isMissing: !requestParam,
    trip,
    offers,
    rules,
    tabs,
    load,
    changeListType,
    getRefundRule,
    book,
  })
}
