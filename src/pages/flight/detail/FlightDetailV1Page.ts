import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { onLoad, onShow, usePage } from '@/kit/page'
import {
  type Cabin,
  type CabinServices,
  GetCheckFlightStandard,
  GetFlightSeatList,
} from '@/common/endpoints/flight/cabins'
import { type FlightRules, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { succeeded } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { answerMixin } from '@/mixins/common/answer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { openedFlight } from '@/mixins/flight/handOver'
import { openedTripMixin } from '@/mixins/flight/openedTrip'
import { seatList1Mixin } from '@/mixins/flight/v1/seatList1'

/** `CabinLevelEnum`s by tab. */
const levels = [[1], [2, 3]]

export function FlightDetailV1Page() {
  const page = usePage()
  const lineType = Number.parseInt(page.query.lineType ?? '') || 0
  const opened = openedFlight.take()
  const flight = opened?.params ?? {}
  const IsInternational = !!flight.IsInternational
  const cabins = answerMixin(() => flight, async params => reactive(succeeded(await ask(GetFlightSeatList, params))), {
    isOnDemand: true,
    onAnswer({ SeatItems = [] }) {
      // Abroad the service is slow to find the rules, and keeps them once it has.
      if (IsInternational) for (const cabin of SeatItems) void ask(GetBaggageruleAndRefundModifyStipulate, ruleParamsOf(cabin))
    },
  })
  const seatList = computed(() => cabins.value?.SeatItems ?? [])
  const seats = seatList1Mixin({ lineType, opened, seatList: () => seatList.value, reload: getSeatList })
  const { submit } = submitMixin()
  const trip = openedTripMixin(() => flight, (out, back) => {
    page.title = `${out.DepartCityName}-${out.ArriveCityName}`
    return { out: segmentLegOf(out), back: segmentLegOf(back) }
  })
  const { tab } = toRefs(asLeft({ tab: 0 }))
  const state = shallowReactive({
    ruleIsShow: false,
    ruleData: undefined as FlightRules | undefined,
    checkItem: undefined as Cabin | undefined,
    isExcellentOpen: false,
    excellentItem: undefined as CabinServices | undefined,
  })

  onLoad(() => {
    if (!opened) return
    const loading = Promise.all([trip.load(), getSeatList()])
    void ask(GetCheckFlightStandard, {
      ...pick(flight, ['DepartAirportCode', 'ArriveAirportCode', 'DepartDate', 'ReturnDate']),
      ...pick(flight, ['FlightNo', 'IsInternational', 'FlightCode']),
    })
    return loading
  })

  onShow(() => opened && cabins.settled())
  onEvent('cabinGone', cabins.outdate)

  function getSeatList() {
    seats.isRecommending.value = false
    return cabins.renew()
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
    tab,
    lineType,
    IsInternational,
    showTax: !!flight.showInternationalPlaneTax,
    isMissing: !opened,
    trip,
    seatList,
    isloadingSeat: computed(() => !cabins.value && !cabins.failure),
    isHasData: computed(() => seatList.value.length > 0),
    noDataMsg: computed(() => cabins.failure ?? cabins.value?.Msg),
    shownSeats: computed(() => seatList.value.filter(({ CabinLevelEnum }) => levels[tab.value]?.includes(CabinLevelEnum))),
    getRefundRule,
    openPopup,
    retry: () => Promise.all([trip.failure && trip.renew(), !seatList.value.length && getSeatList()]),
  })
}
