import { computed, reactive, toRefs } from 'vue'
import { navigateTo, pages, usePage } from '@/kit/page'
import { asDay, dateHelper } from '@/common/calendar/date'
import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import { type FlightListParams, GetFlightListV2 } from '@/common/endpoints/flight/list'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { changeSettings, searchAnew } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { answerMixin } from '@/mixins/common/answer'
import { DateStripMixin } from '@/mixins/dates/dateStrip'
import { cabinListMixin } from '../cabinList'
import { flightListPage } from '../handOver'
import type { Leg } from './legs'

interface Form {
  leg(): Leg
  day(): string
  /** Whose cabins were listed last before it opened. */
  listed(): FlightSeatListParams
  /** The search that has found the flight. */
  search(): Partial<FlightListParams> | undefined
  /** The way to another cabin or flight begins. */
  leave(): void
}

/** The cabins of a form's flight, on its own day or on another. Booking one of them opens a new form. */
export function changeCabinMixin(form: Form) {
  const page = usePage()
  const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')
  const strip = DateStripMixin({ productType: productTypeConfig.flight, setDate() {}, search() {} })
  const state = reactive({ date: '' })

  /** The flights of that day: its cabins are listed under their key. */
  const found = answerMixin(
    () => state.date ? { ...form.search(), DepartDate: state.date, PageType: 1 } : undefined,
    async params => ({ RedisKey: succeeded(await ask(GetFlightListV2, params)).FlightResponse?.RedisKey }),
    { isOnDemand: true },
  )

  /** A recommended flight is another than the one whose cabins were listed. */
  function ownParams(): FlightSeatListParams {
    const { flight } = form.leg()
    const before = form.listed()
    if (!flight || [before.FlightNo, before.ShareFlightNo].includes(flight.FlightNo)) return before
    return { ...before, ...pick(flight, ['FlightNo', 'DepartAirportCode', 'ArriveAirportCode']), FlightCode: '', ShareFlightNo: '' }
  }

  function listed(): FlightSeatListParams {
    const { MatchKey } = form.leg().transfer ?? {}
    const key = MatchKey ? `${MatchKey}${state.date}` : ''
    const keys = { ...found.value, FlightTransferRedisKey: key, FlightPolicyIdForTransfer: key }
    return { ...ownParams(), DepartDate: state.date, ...keys }
  }

  /** The flight's own time of day on the chosen day, for the head of the next form. */
  function travelSegments() {
    const { flight, transfer } = form.leg()
    const departs = transfer?.FlightInfoForTransferList?.[0]?.DepartTime || flight?.DepartTime
    return { DepartDate: `${state.date} ${dateHelper.formatDateTime(departs, 'HH:mm:ss')}`.trim() }
  }
  const cabins = cabinListMixin({
    lineType: () => 0,
    isTransfer: () => !!form.leg().transfer,
    flight: () => found.value && { params: listed(), search: form.search() },
    leaveForm: form.leave,
    travelSegments,
  })

  async function fetchData(date: string) {
    state.date = asDay(date)
    strip.setDateListData(state.date)
    cabins.handleSeatTabChange(0)
    cabins.outdate()
    const isFound = await found.renew()
    if (!pages.includes(page)) return
    if (isFound) await cabins.settled()
    else Toast(found.failure)
  }

  function handleChangeFlight() {
    form.leave()
    searchAnew()
    changeSettings({ DepartDateFlightJson: { fulldate: state.date, week: dateHelper.getWeek(state.date, today()) } })
    navigateTo(flightListPage, { lineType: 0 })
  }

  const calendarProps = computed(() => ({
    date: today(),
    numMonths: 12,
    defaultSelectedDate: [state.date],
    selectedMark: ['出发'],
    disabledDate: (day: string) => day < today(),
  }))

  return reactive({
    ...toRefs(state),
    dateList: strip.dateList,
    /** Why there is no list for the cabins to stand in. */
    failure: computed(() => found.failure),
    cabins,
    calendarProps,
    open: () => fetchData(form.day() || today()),
    fetchData,
    handleChangeFlight,
  })
}
