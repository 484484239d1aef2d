import { computed, reactive, ref } from 'vue'
import { navigateTo, onLoad, onPullDownRefresh, onReachBottom, onShow, scrollPageTo, usePage } from '@/kit/page'
import { searchDay } from '@/common/calendar/searchDates'
import type { ShownDay } from '@/common/calendar/singleDateCalendar'
import { asDay, dateHelper } from '@/common/calendar/date'
import {
  SearchTransferTrains,
  type Train,
  type TrainFilter,
  type TransferRoute,
  type TransferTrainsParams,
} from '@/common/endpoints/train/search'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { filterCountOf, highSpeedTypes, without } from '@/componentsV3/common/search-filter/trainFilters'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { DateStripMixin, saveTrainDay } from '@/mixins/dates/dateStrip'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { searchRecordOf } from '@/mixins/search/trainRoute'
import { openedTrain, openedTransfer, outdatedList } from '@/mixins/train/handOver'
import { directTrainsMixin } from '@/mixins/train/older/directTrains'
import { filtersOf } from '@/mixins/train/older/filters'
import { detailQueryOf } from '@/mixins/train/older/rows'
import { searchSource } from '@/mixins/train/storeSearch'
import { obstacleOf, transferListMixin } from '@/mixins/train/transferList'

export const trainTabList = [{ label: '直达火车' }, { label: '中转换乘' }]

/** This list asks by itself, and in the service's own order. */
const unsorted = { TransferCityList: ['不限'], Sorts: { FastSorts: [], CommonSorts: [] } }
const ownSearch = () => searchSource(params => ask(SearchTransferTrains, { ...params as TransferTrainsParams, ...unsorted }))

export function TrainList2Page() {
  const page = usePage()
  const { orderNo = '', rechargeBookingInfo, showTrainTabs: tabsWanted = 'true' } = page.query
  const ispoint = Number(page.query.ispoint) || 0
  memberAnswer(getPublicConfigSetting, () => tabsWanted === 'true')
  const showTrainTabs = computed(() => !!shownSettings.value.trainTransferOpen && tabsWanted === 'true')
  const trainTabIndex = ref(0)

  const direct = directTrainsMixin({ firstRows: 10, moreRows: 10 })
  const { requestParam, choices } = direct
  choices.keepAs('tab', () => trainTabIndex.value, index => (trainTabIndex.value = showTrainTabs.value ? index : 0))
  const transfer = transferListMixin({ source: ownSearch(), choices, isOffered: () => showTrainTabs.value, transferLoaded: () => {} })
  const calendar = trainDateMixin()
  const strip = DateStripMixin({
    productType: productTypeConfig.train,
    setDate: DepartDate => (requestParam.DepartDate = DepartDate),
    search: () => !trainTabIndex.value && direct.getTrainlist(),
  })

  onLoad(() => {
    const today = dateHelper.getCurrentTime('YYYY-MM-DD')
    if (!GetSettings().DepartDateTrainJson?.fulldate) changeSettings({ DepartDateTrainJson: searchDay(today) })
    direct.takeStoredSearch()
    requestParam.RepairOrderSerialNo = orderNo
    const route = pick(requestParam, ['DepartStationCode', 'ArriveStationCode', 'DepartStationList', 'ArriveStationList'])
    Object.assign(transfer.requestParam, route)
    strip.initDateList(false)
    return Promise.all([calendar.getDate(), direct.getTrainlist(), getTransferList()])
  })

  onShow(() => {
    const { dName, aName } = searchRecordOf()
    direct.setTitle(dName, aName)
  })
  outdatedList.onGiven(part => part === 'day' ? showDay() : getTransferList())

  onPullDownRefresh(() => void searchActiveTab())
  onReachBottom(() => (trainTabIndex.value ? transfer : direct).showMore())

  async function getTransferList() {
    if (!trainTabIndex.value) return
    scrollPageTo(0, 0, page)
    await transfer.getTrainTransferList()
  }

  function searchActiveTab() {
    return trainTabIndex.value ? getTransferList() : direct.getTrainlist()
  }

  function handleTabClick(index: number) {
    trainTabIndex.value = index
    return searchActiveTab()
  }

  function checkDateEvent({ fullDate, weekView }: ShownDay) {
    saveTrainDay({ fulldate: asDay(fullDate), week: weekView })
    return showDay()
  }

  /** Another day has been saved. */
  function showDay() {
    strip.initDateList(false)
    return searchActiveTab()
  }

  function confirmFilter(lists: TrainFilter) {
    Object.assign(requestParam, filtersOf(lists))
    return direct.getTrainlist()
  }

  function chip(name: string, field: 'TrainTypeList' | 'TrainDepartTimeList', ids: number[]) {
    const isOn = ids.every(id => requestParam[field].includes(id))
    function toggle() {
      requestParam[field] = [...without(requestParam[field], ids), ...isOn ? [] : ids]
      return direct.getTrainlist()
    }
    return { name, isOn, toggle }
  }

  const quickFilters = computed(() => [
    ...['上午', '下午', '晚上'].map((name, index) => chip(name, 'TrainDepartTimeList', [index + 2])),
    ...direct.trains.some(({ TrainNo }) => /[GD]/.test(TrainNo)) ? [chip('高铁动车', 'TrainTypeList', highSpeedTypes)] : [],
  ])

  function toDetail(train: Train) {
    if (!train.HaveTicket) return
    const query = { ...detailQueryOf(train), ispoint, orderNo, rechargeBookingInfo }
    openedTrain.give(train, () => navigateTo('/pages/product3.0/train/detail/detail', query))
  }

  function toTransferDetail(route: TransferRoute) {
    if (!route.Segments.some(({ HaveTicket }) => HaveTicket)) return
    if (route.Segments.some(({ HaveTicket }) => !HaveTicket)) return Toast(obstacleOf(route))
    const query = { ispoint, DepartTime: route.DepartTime }
    openedTransfer.give(route, () => navigateTo('/pages/product3.0/train/detail/detailTransfer', query))
  }

  return reactive({
    ...strip,
    calendar,
    direct,
    transfer,
    isPoints: ispoint === 1,
    showTrainTabs,
    trainTabIndex,
    quickFilters,
    filterCount: computed(() => filterCountOf(requestParam)),
    getTransferList,
    handleTabClick,
    checkDateEvent,
    confirmFilter,
    toDetail,
    toTransferDetail,
  })
}
