import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onLoad, scrollPageTo, usePage } from '@/kit/page'
import {
  cabinsOnDemand,
  type ChangeCabin,
  type ChangeFlight,
  type ChangeListParams,
  CheckFlightStandard,
  GetChangeFlightDetail,
  GetChangeFlightList,
} from '@/common/endpoints/flight/changeAndRefund'
import type { ApprovalFlags } from '@/common/endpoints/orders/changes'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { changeCalendarMixin, chosenChange, wantedChange } from '@/mixins/change/flight'
import { answerMixin } from '@/mixins/common/answer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { DateStripMixin } from '@/mixins/dates/dateStrip'

/** The `Rank` that each button of the sort bar sends first, and next. */
export const ranks = { time: [0, 1], price: [3, 2] } as const

export type Cabin = ChangeCabin & { disabled?: boolean }

export function FlightRebookListPage(openCalendar: () => unknown = () => {}) {
  const page = usePage()
  const { submit } = submitMixin()
  const wanted = wantedChange.take()
  const requestParam: ChangeListParams = reactive({
    OrderSerialNo: wanted?.OrderSerialNo ?? '',
    DepartDate: '',
    PassengerIds: wanted?.PassengerList ?? [],
    ChangeReasonCode: wanted?.reasonType.Code ?? 0,
    ChangeReason: wanted?.ChangeReason ?? '',
    ...toRefs(asLeft({ Rank: 0 })),
    FlightNo: '',
  })
  const state = reactive({
    title: '',
    /** The one flight whose cabins show. */
    opened: undefined as { FlightNo: string, cabins: Cabin[], isShowAll: boolean, subLoading: boolean } | undefined,
  })

  const found = answerMixin(() => ({ ...requestParam }), async (params) => {
    const { FlightResponse: flights } = succeeded(await ask(GetChangeFlightList, params))
    page.title = state.title = flights?.ArriveCityName ? `${flights.DepartCityName} - ${flights.ArriveCityName}` : useCommonStore().appName
    return { FlightList: [], RedisKey: '', ...flights }
  }, { isOnDemand: true })

  function getFlightChangeList() {
    state.opened = undefined
    scrollPageTo(0, 0, page)
    return found.renew()
  }

  const strip = DateStripMixin({
    productType: productTypeConfig.flight,
    ticketDay: {
      read: () => GetSettings().changeFlightDate?.fulldate,
      save: changeFlightDate => void changeSettings({ changeFlightDate }),
    },
    setDate: day => void (requestParam.DepartDate = day),
    search: () => void getFlightChangeList(),
  })
  onLoad(() => wanted && strip.initDateList())

  function handleFilter(by: keyof typeof ranks) {
    const [first, next] = ranks[by]
    requestParam.Rank = requestParam.Rank === first ? next : first
    return getFlightChangeList()
  }

  async function showSeats({ FlightNo, DisplayType, SeatItems = [] }: ChangeFlight) {
    if (state.opened?.FlightNo === FlightNo) return void (state.opened = undefined)
    state.opened = { FlightNo, cabins: SeatItems, isShowAll: false, subLoading: DisplayType === cabinsOnDemand && !SeatItems.length }
    const { opened } = state
    if (!opened.subLoading) return
    try {
      const { FlightResponse } = await $request({ apiName: GetChangeFlightDetail, params: { ...requestParam, FlightNo } })
      Object.assign(opened, { cabins: FlightResponse?.FlightDetail?.SeatItems ?? [], subLoading: false })
    }
    catch (error) {
      if (state.opened === opened) state.opened = undefined
      throw error
    }
  }

  async function handleRebook(cabin: Cabin) {
    if (cabin.disabled || !wanted) return
    const { FlightNo, PolicyId, SeatCode, MRQueryKey, SalePrice } = cabin
    const offer = { FlightInfoKey: found.value?.RedisKey ?? '', FlightNo, PolicyId, SeatCode }
    let flags: ApprovalFlags = {}
    const isAllowed = await submit(async () => (flags = await $request({ apiName: CheckFlightStandard, params: offer }))).catch((error) => {
      // Without a reply nothing is known against the cabin.
      cabin.disabled = !!error
      throw error
    })
    if (!isAllowed) return
    const { IsUseZorvelApproval, BookOverIsNeedApprovalFlow, BookNotOverIsNeedApprovalFlow } = flags
    chosenChange.give({
      ...wanted,
      ...offer,
      MRQueryKey,
      SalePrice,
      IsUseZorvelApproval,
      BookOverIsNeedApprovalFlow,
      BookNotOverIsNeedApprovalFlow,
    }, () => navigateTo('/pages/order3.0/flight/rebook/modifyApply'))
  }

  return reactive({
    ...toRefs(state),
    ...strip,
    ...changeCalendarMixin(openCalendar),
    requestParam,
    flightList: computed(() => found.value?.FlightList ?? []),
    loading: computed(() => found.isUnderWay),
    noDataMsg: computed(() => wanted ? found.failure ?? '' : '请先选择要改签的订单'),
    /** The search got no reply. */
    mayRetry: computed(() => !!found.failure && !found.isRefused),
    getFlightChangeList,
    handleFilter,
    showSeats,
    handleRebook,
  })
}
