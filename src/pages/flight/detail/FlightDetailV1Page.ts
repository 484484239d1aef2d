import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { currentPage, navigateBack, onLoad, onShow, usePage } from '@/kit/page'
import {
  type Cabin,
  type CabinServices,
  GetCheckFlightStandard,
  GetFlightSeatList,
  GetSegmentsInfos,
} from '@/common/endpoints/flight/cabins'
import { type FlightRules, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { inform } from '@/common/feedback'
import { refusalText, succeeded } from '@/common/refusals'
import { $request, ask, GetResultState } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { type SegmentLegInfo, segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { answerMixin } from '@/mixins/common/answer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { openedFlight, takeReloadSeatList } from '@/mixins/flight/handOver'
import { progressMixin } from '@/mixins/flight/v1/progress'
import { seatList1Mixin } from '@/mixins/flight/v1/seatList1'

/** `CabinLevelEnum`s by tab. */
const levels = [[1], [2, 3]]

export function FlightDetailV1Page() {
  const page = usePage()
  const lineType = Number.parseInt(page.query.lineType ?? '') || 0
  const opened = openedFlight.take()
  const flight = opened?.params ?? {}
  const IsInternational = !!flight.IsInternational
  const cabins = answerMixin(() => flight, async params => reactive(succeeded(await ask(GetFlightSeatList, params))), { isOnDemand: true })
  const seatList = computed(() => cabins.value?.SeatItems ?? [])
  const seats = seatList1Mixin({ lineType, opened, seatList: () => seatList.value, reload: getSeatList })
  const { loadingSeatProgress, startLoading, endLoading } = progressMixin()
  const { submit } = submitMixin()
  const state = shallowReactive({
    detailInfo: {} as SegmentLegInfo,
    backInfo: {} as SegmentLegInfo,
    /** Why the flight cannot be shown. */
    failure: '',
    tab: 0,
    ruleIsShow: false,
    ruleData: undefined as FlightRules | undefined,
    checkItem: undefined as Cabin | undefined,
    isExcellentOpen: false,
    excellentItem: undefined as CabinServices | undefined,
  })

  onLoad(() => {
    if (!opened) return
    const loading = Promise.all([getSegmentsInfo(), getSeatList()])
    void ask(GetCheckFlightStandard, {
      ...pick(flight, ['DepartAirportCode', 'ArriveAirportCode', 'DepartDate', 'ReturnDate']),
      ...pick(flight, ['FlightNo', 'IsInternational', 'FlightCode']),
    })
    return loading
  })

  onShow(async () => {
    if (takeReloadSeatList() && opened) await getSeatList()
  })

  async function getSegmentsInfo() {
    state.failure = ''
    const reply = await ask(GetSegmentsInfos, flight)
    if (reply && GetResultState(reply)) {
      Object.assign(state, { detailInfo: segmentLegOf(reply.Result), backInfo: segmentLegOf(reply.BackTripSegmentInfo) })
      page.title = `${reply.Result.DepartCityName}-${reply.Result.ArriveCityName}`
      return
    }
    state.failure = refusalText(reply ?? null) || '航班信息已失效，请重新查询'
    if (reply && currentPage() === page && (await inform(state.failure)).confirm) navigateBack()
  }

  async function getSeatList(): Promise<void> {
    seats.isRecommending.value = false
    startLoading()
    cabins.outdate()
    await cabins.load()
    endLoading()
    // Abroad the service is slow to find the rules, and keeps them once it has.
    if (IsInternational) for (const cabin of seatList.value) void ask(GetBaggageruleAndRefundModifyStipulate, ruleParamsOf(cabin))
  }

  const ruleParamsOf = ({ PolicyId, MRQueryKey }: Cabin) =>
    ({ IsInternational, PlaneTypeList: flight.PlaneTypeCode, MRQueryKey: IsInternational ? String(PolicyId) : MRQueryKey })

  async function getRefundRule(cabin: Cabin) {
    state.ruleIsShow = await submit(async () => {
      const rules = await $request({ apiName: GetBaggageruleAndRefundModifyStipulate, params: ruleParamsOf(cabin) })
      // Here an empty list of allowances gives way to the rule texts.
      const BaggageAllowanceList = rules.BaggageAllowanceList?.length ? rules.BaggageAllowanceList : undefined
      Object.assign(state, { checkItem: cabin, ruleData: { ...rules, BaggageAllowanceList, SpecialRules: rules.SpecialRules ?? [] } })
    })
  }

  function openPopup({ YouXiangServiceEntity: excellentItem }: Cabin) {
    Object.assign(state, { excellentItem, isExcellentOpen: !!excellentItem?.YouXiangServiceInfo?.Name })
  }

  return reactive({
    ...seats,
    ...toRefs(state),
    lineType,
    IsInternational,
    showTax: !!flight.showInternationalPlaneTax,
    isMissing: !opened,
    loadingSeatProgress,
    seatList,
    isloadingSeat: computed(() => !cabins.value && !cabins.failure),
    isHasData: computed(() => seatList.value.length > 0),
    noDataMsg: computed(() => cabins.failure ?? cabins.value?.Msg),
    shownSeats: computed(() => seatList.value.filter(({ CabinLevelEnum }) => levels[state.tab]?.includes(CabinLevelEnum))),
    getRefundRule,
    openPopup,
    retry: () => Promise.all([state.failure && getSegmentsInfo(), !seatList.value.length && getSeatList()]),
  })
}
