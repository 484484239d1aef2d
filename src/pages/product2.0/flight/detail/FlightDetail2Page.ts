import { reactive, shallowReactive, toRefs } from 'vue'
import { currentPage, navigateBack, onLoad, onShow, scrollPageTo, usePage } from '@/kit/page'
import { type Cabin, type CabinServices, GetCheckFlightStandard, GetSegmentsInfos } from '@/common/endpoints/flight/cabins'
import { inform } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { ruleLookup } from '@/components/flight/order/ruleLookup'
import { formatFlightSegments, type ShownDirect } from '@/components/flight/segments/format'
import { openedFlight, takeReloadSeatList } from '@/mixins/flight/handOver'
import { seatList2Mixin } from '@/mixins/flight/v2/seatList2'

export function FlightDetail2Page() {
  const page = usePage()
  const lineType = Number.parseInt(page.query.lineType ?? '') || 0
  const ispoint = Number(page.query.ispoint) || 0
  const opened = openedFlight.take()
  const requestParam = opened?.params ?? {}
  const seats = seatList2Mixin({ lineType, ispoint, opened })
  const state = shallowReactive({
    travelSegments: undefined as ShownDirect | undefined,
    /** Why the flight cannot be shown. */
    failure: '',
    itemGiftDetail: undefined as CabinServices | undefined,
    isGiftOpen: false,
  })

  let ruleKey: string | undefined
  const rules = ruleLookup(() => ({ MRQueryKey: ruleKey, PlaneTypeList: requestParam.PlaneTypeCode }), { isAlwaysFresh: true })

  onLoad(() => {
    if (!opened) return
    const loading = Promise.all([getSegmentsInfo(), seats.getSeatList()])
    void ask(GetCheckFlightStandard, { ...requestParam, QueryType: lineType === 2 ? 1 : 0 })
    return loading
  })

  onShow(async () => {
    if (takeReloadSeatList() && opened) await seats.getSeatList()
  })

  async function getSegmentsInfo() {
    state.failure = ''
    const reply = await ask(GetSegmentsInfos, requestParam)
    state.travelSegments = reply && GetResultState(reply) ? formatFlightSegments(reply.Result) : undefined
    if (state.travelSegments) return
    state.failure = refusalText(reply ?? null) || '航班信息已失效，请重新查询'
    if (reply && currentPage() === page && (await inform(state.failure)).confirm) navigateBack()
  }

  function changeListType(index: number) {
    seats.seatListType.value = index
    scrollPageTo(0, 0, page)
  }

  function getRefundRule({ MRQueryKey }: Cabin) {
    ruleKey = MRQueryKey
    return rules.open()
  }

  return reactive({
    ...seats,
    ...toRefs(state),
    lineType,
    isPoints: ispoint === 1,
    isMissing: !opened,
    rules,
    changeListType,
    getRefundRule,
    openGift: (seat: Cabin) => Object.assign(state, { itemGiftDetail: seat.YouXiangServiceEntity, isGiftOpen: true }),
    retry: () => Promise.all([state.failure && getSegmentsInfo(), seats.cabins.failure && seats.getSeatList()]),
  })
}
