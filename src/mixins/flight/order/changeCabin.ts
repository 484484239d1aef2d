import { computed, reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { asDay, dateHelper } from '@/common/calendar/date'
import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import { type FlightListParams, GetFlightListV2 } from '@/common/endpoints/flight/list'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { failureText, refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, searchAnew } from '@/common/settings'
import { pick } from '@/common/utils/pick'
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
  const timers = pageTimers()
  const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')
  const strip = DateStripMixin({ productType: productTypeConfig.flight, setDate() {}, search() {} })
  const state = reactive({ loading: true, hasFailed: false, failure: '', date: '' })
  let newest = 0
  let listed: FlightSeatListParams = {}

  /** A recommended flight is another than the one whose cabins were listed. */
  function ownParams(): FlightSeatListParams {
    const { flight } = form.leg()
    const before = form.listed()
    if (!flight || [before.FlightNo, before.ShareFlightNo].includes(flight.FlightNo)) return before
    return { ...before, ...pick(flight, ['FlightNo', 'DepartAirportCode', 'ArriveAirportCode']), FlightCode: '', ShareFlightNo: '' }
  }

  /** The flight's own time of day on the chosen day, for the head of the next form. */
  function travelSegments() {
    const { flight, transfer } = form.leg()
    const departs = transfer?.FlightInfoForTransferList[0]?.DepartTime ?? flight?.DepartTime
    return { DepartDate: `${state.date} ${dateHelper.formatDateTime(departs, 'HH:mm:ss')}`.trim() }
  }
  const cabins = cabinListMixin({
    lineType: () => 0,
    isTransfer: () => !!form.leg().transfer,
    flight: () => ({ params: listed, search: form.search() }),
    leaveForm: form.leave,
    travelSegments,
  })

  async function fetchData(date: string) {
    const run = ++newest
    const { transfer } = form.leg()
    Object.assign(state, { date: asDay(date), loading: true, hasFailed: false })
    strip.setDateListData(state.date)
    listed = { ...ownParams(), DepartDate: state.date }

    const reply = await ask(GetFlightListV2, { ...form.search(), DepartDate: state.date, PageType: 1 })
    if (run !== newest) return
    timers.after(300, () => run === newest && (state.loading = false))
    state.hasFailed = !GetResultState(reply)
    if (state.hasFailed) {
      state.failure = failureText(reply ?? null)
      return Toast(refusalText(reply ?? null))
    }

    const key = transfer?.MatchKey ? `${transfer.MatchKey}${state.date}` : ''
    listed = { ...listed, RedisKey: reply?.FlightResponse?.RedisKey, FlightTransferRedisKey: key, FlightPolicyIdForTransfer: key }
    cabins.handleSeatTabChange(0)
    await cabins.fetchData()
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
    cabins,
    calendarProps,
    open: () => fetchData(form.day() || today()),
    fetchData,
    handleChangeFlight,
  })
}
