import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { emitEvent } from '@/kit/events'
import { onLoad, onPullDownRefresh, onReachBottom, onShow, scrollPageTo, usePage } from '@/kit/page'
import { getReadFlagApi, getTripListApi, type Trip, tripTypes, updateReadFlagApi } from '@/common/endpoints/orders/trips'
import { pagedList } from '@/common/pagedList'
import { productTypeConfig } from '@/common/products'
import { $request, askForMember, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { useCommonStore } from '@/common/store/common'
import { currentTrips, pageSize, tripListMixin, tripsIn } from '@/mixins/trips/tripList'

const { toTravel, failed, underWay, history } = tripTypes

const allTabs = [
  { type: toTravel, label: '待出行', channelLabel: '待入住', msg: '您暂无行程' },
  { type: failed, label: '失败订单', msg: '您暂无失败订单', tips: '' },
  { type: underWay, label: '行程中', channelLabel: '入住中', msg: '您没有进行中的行程' },
  { type: history, label: '历史', msg: '您没有任何订单' },
]

export function TripListPage() {
  const page = usePage()
  const store = useCommonStore()
  const isForMeal = Number(page.query.productType) === productTypeConfig.takeout
  const choice = asLeft({ selectTabType: isForMeal ? underWay : toTravel, selectProductType: 0, isOwn: false })
  const state = reactive({
    ...toRefs(choice),
    /** The whole list area waits for the first four replies, or for the history of another product. */
    isWaiting: true,
  })
  let reloads = 0

  async function fetchTrips(SearchTripType: number, Index: number, isFirst: boolean) {
    const isHistory = SearchTripType === history
    const ProductType = isHistory ? state.selectProductType : 0
    const Page = isHistory ? { Index, Size: pageSize } : isFirst ? null : undefined
    const track = isFirst ? $Sensors.requestTrackCurry() : undefined
    const params = { SearchTripType, ProductType, Page }
    const { Data } = await $request({ apiName: getTripListApi, params, config: { notNeedAbort: true } })
    track?.('获取行程列表', getTripListApi)
    const { WaitingList, ExcutingList, SuccessList } = Data?.ToTravelModel ?? {}
    const trips = SearchTripType === toTravel ? { rows: [...WaitingList ?? [], ...ExcutingList ?? []], isLast: true } : tripsIn(Data, Index)
    return { ...trips, SuccessList: SuccessList ?? [] }
  }

  const lists = allTabs.map(({ type }) => {
    let calls = 0
    return pagedList('OrderSerialNo', index => fetchTrips(type, index, !calls++))
  })
  const defaultTabType = computed(() => allTabs.findIndex(({ type }) => type === state.selectTabType))
  const list = computed(() => lists[defaultTabType.value]!)
  const isHistory = computed(() => state.selectTabType === history)
  const isFiltered = computed(() => isHistory.value && !!state.selectProductType)
  const { load, drawn, notice } = currentTrips(lists)
  const SuccessList = computed(() => drawn(list.value, list.value.answer?.SuccessList ?? []))
  const isEmpty = computed(() => !list.value.rows.length && !SuccessList.value.length)

  /** A meal's order has no page of its own: who is led to it sees the tab that holds it, unless he has chosen one. */
  function showMeal(orderNo: string) {
    const isMeal = (trip: Trip) => trip.OrderSerialNo === orderNo
    const holdsMeal = ({ rows, answer }: typeof lists[number]) =>
      [...rows, ...answer?.SuccessList.flatMap(day => day.SuccessTripList ?? []) ?? []].some(isMeal)
    const holder = holdsMeal(list.value) ? undefined : allTabs[lists.findIndex(holdsMeal)]
    if (holder) state.selectTabType = holder.type
  }

  async function loadAllTabs() {
    await Promise.all(lists.map(list => load(list, list.reload)))
    if (reloads) return
    if (isForMeal && page.query.orderNo && !choice.isOwn) showMeal(page.query.orderNo)
    state.isWaiting = false
  }

  async function getList() {
    const run = ++reloads
    const isDone = await load(list.value, list.value.reload)
    if (run === reloads) state.isWaiting = false
    return isDone
  }

  async function getErrorOrderCount() {
    const reply = await askForMember(getReadFlagApi, {})
    if (GetResultState(reply)) store.setHasErrorOrderCount(reply!.Data ?? 0)
  }

  async function markFailuresSeen() {
    const reply = await askForMember(updateReadFlagApi, {})
    if (GetResultState(reply) && reply!.Data) store.setHasErrorOrderCount(0)
  }

  function handleSwitchTab({ type }: { type: number }) {
    Object.assign(choice, { selectTabType: type, isOwn: true })
    scrollPageTo(0)
    return Promise.all([type === failed && markFailuresSeen(), getList()])
  }

  function handleProductTypeChange(type: number) {
    scrollPageTo(0)
    Object.assign(state, { selectProductType: type, isWaiting: true })
    list.value.clear()
    return getList()
  }

  const refresh = async () => (await Promise.all([getList(), getErrorOrderCount()]))[0]
  const shared = tripListMixin(refresh)
  onLoad(() => Promise.all([loadAllTabs(), getErrorOrderCount()]))
  onShow(() => emitEvent('refreshCommonlyUsedList'))
  onPullDownRefresh(refresh)
  const next = () => load(list.value, list.value.next)
  onReachBottom(() => isHistory.value ? next() : undefined)

  return reactive({
    ...shared,
    ...toRefs(state),
    showTabar: page.query.notNeedTabar !== '1',
    tabs: computed(() => allTabs.map(({ channelLabel, ...tab }) => ({
      ...tab,
      label: (store.QuvexTraceId && channelLabel) || tab.label,
      showPoint: tab.type === failed && store.hasErrorOrderCount > 0,
    }))),
    defaultTabType,
    isHistory,
    isFiltered,
    showsProducts: computed(() => isHistory.value && !store.QuvexTraceId),
    // An empty tab stays so while it is asked for again, but one that failed does not.
    isLoaded: computed(() => {
      const { status, answer, failure } = list.value
      return !state.isWaiting && (status !== 'loading' || !isEmpty.value || (!!answer && !failure))
    }),
    failure: computed(() => list.value.failure),
    notice: computed(() => notice(list.value)),
    trips: computed(() => drawn(list.value, list.value.rows)),
    SuccessList,
    isEmpty,
    getList,
    next,
    handleSwitchTab,
    handleProductTypeChange,
    toHistory: () => handleSwitchTab({ type: history }),
  })
}
