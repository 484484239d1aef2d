import { computed, reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad, onReachBottom, scrollPageTo, usePage } from '@/kit/page'
import { clampSearchDate, searchDay } from '@/common/calendar/searchDates'
import type { ShownDay } from '@/common/calendar/singleDateCalendar'
import { asDay, dateHelper } from '@/common/calendar/date'
import type { Train, TransferRoute } from '@/common/endpoints/train/search'
import { Confirm, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, type SavedDay, shownSettings } from '@/common/settings'
import { highSpeedTypes } from '@/componentsV3/common/search-filter/trainFilters'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { DateStripMixin, saveTrainDay } from '@/mixins/dates/dateStrip'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { pickedPlaces } from '@/mixins/search/lateAnswers'
import { listChoices } from '@/mixins/search/listChoices'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { routeParams } from '@/mixins/search/trainRoute'
import { openedTrain, openedTransfer, outdatedList, trainChange, type TrainChange } from '@/mixins/train/handOver'
import { storeSearch } from '@/mixins/train/storeSearch'
import { trainListMixin } from '@/mixins/train/trainList'
import { obstacleOf, transferListMixin } from '@/mixins/train/transferList'
import { titleSearchMixin } from './titleSearch'

export const trainTabList = [{ key: '0', label: '直达火车' }, { key: '1', label: '中转火车' }]

const routeOfChange = ({ DepartStation: from, ArriveStation: to }: TrainChange) => ({
  DepartStationCode: from?.Code ?? '',
  ArriveStationCode: to?.Code ?? '',
  DepartStationList: from?.Station ?? [],
  ArriveStationList: to?.Station ?? [],
})

async function offerRefresh(refresh: () => unknown) {
  const { confirm } = await Confirm('无法预订', '12306暂未提供票价信息，请选择其他车次或稍后尝试', '刷新票价', '取消', true)
  if (confirm) await refresh()
}

export function TrainListPageV3() {
  const page = usePage()
  const { ispoint = '0', orderNo = '', ApiUpgradeVersion = '', activeTab, showTrainTabs: tabsWanted = 'true' } = page.query
  const isChangeTicket = page.query.isChangeTicket === 'true'
  const change = isChangeTicket ? trainChange.take() ?? {} : undefined
  const saveDay = (day: SavedDay) => change ? void (change.DepartTime = day.fulldate) : saveTrainDay(day)
  memberAnswer(getPublicConfigSetting, () => tabsWanted === 'true')
  const showTrainTabs = computed(() => !!shownSettings.value.trainTransferOpen && tabsWanted === 'true')
  /** Some search has run, or the transfers were not offered yet: a tab that is opened searches again. */
  let hasConditionChange = !showTrainTabs.value

  const state = reactive({ trainTabIndex: showTrainTabs.value && activeTab === '1' ? '1' : '0', is12306Logining: false })
  const isTransfer = computed(() => state.trainTabIndex === '1')
  const toTop = () => scrollPageTo(0, 0, page)

  const choices = listChoices(() => pickedPlaces(productTypeConfig.train))
  choices.keep('tab', state, ['trainTabIndex'])
  const direct = trainListMixin({
    source: storeSearch('trainList'),
    choices,
    searchBegins() {
      choices.begin()
      hasConditionChange = true
      toTop()
    },
    found: (from, to) => setTitle(`${from} ⇀ ${to}`),
  })
  const transfer = transferListMixin({
    source: storeSearch('transferTrainList'),
    choices,
    isOffered: () => showTrainTabs.value,
    transferLoaded,
  })
  const strip = DateStripMixin({
    productType: productTypeConfig.train,
    ticketDay: change && { read: () => change.DepartTime, save: saveDay },
    setDate: DepartDate => (direct.requestParam.DepartDate = DepartDate),
    // The transfers are searched by themselves.
    search: () => void (isTransfer.value || direct.getTrainlist()),
  })
  const calendar = trainDateMixin()
  const mask = titleSearchMixin()
  const { titleSearch } = mask

  function setTitle(title: string) {
    page.title = isChangeTicket ? '改签车次列表' : title
  }

  onLoad(() => {
    const { TrainTypeIndex, DepartDateTrainJson } = GetSettings()
    const route = change ? routeOfChange(change) : routeParams()
    Object.assign(transfer.requestParam, route)
    Object.assign(direct.requestParam, route, change ? { ApiUpgradeVersion } : { RepairOrderSerialNo: orderNo })
    Object.assign(direct.requestParam, { pageType: isChangeTicket ? 3 : 0, TrainTypeList: TrainTypeIndex ? [...highSpeedTypes] : [] })

    const day = clampSearchDate(change ? change.DepartTime : DepartDateTrainJson?.fulldate, dateHelper.getCurrentTime())
    saveDay(searchDay(day))
    strip.initDateList(false)
    setTitle(page.title)
    choices.begin()
    if (!showTrainTabs.value) state.trainTabIndex = '0'
    // The face check opens the transfer tab, and a reply held from before it would ask for the sign-in again.
    return Promise.all([calendar.getDate(), direct.init(), isTransfer.value ? transfer.getTrainTransferList() : transfer.init()])
  })

  outdatedList.onGiven((part) => {
    if (part === 'transfers') return getTransferList()
    strip.initDateList(false)
    return direct.getTrainlist()
  })

  onReachBottom(() => isTransfer.value && transfer.showMore())

  // ---- tabs, and the rail account that the transfers need

  async function getTransferList() {
    if (!showTrainTabs.value) return
    hasConditionChange = true
    await transfer.getTrainTransferList()
  }
  const searchActiveTab = () => isTransfer.value ? getTransferList() : direct.getTrainlist()

  function transferLoaded() {
    state.is12306Logining = isTransfer.value && transfer.IsNeed12306Verify
    if (isTransfer.value) toTop()
  }

  async function handleTabClick({ key }: { key: string }) {
    state.trainTabIndex = key
    toTop()
    if (hasConditionChange) await searchActiveTab()
    else transferLoaded()
  }

  onEvent('login12306Success', () => {
    Toast('登录成功')
    state.is12306Logining = transfer.IsNeed12306Verify = false
  })

  function cancelBtnClick() {
    if (!state.is12306Logining) return
    state.is12306Logining = false
    return handleTabClick({ key: '0' })
  }

  // ---- another day, another route

  const prepareCalendar = () => calendar.setDateControlData(titleSearch.open ? titleSearch.depDate : direct.requestParam.DepartDate)

  function checkDateEvent({ fullDate, weekView }: ShownDay) {
    if (titleSearch.open) return void Object.assign(titleSearch, { depDate: asDay(fullDate), depWeek: weekView })
    saveDay({ fulldate: asDay(fullDate), week: weekView })
    strip.initDateList(false)
    return searchActiveTab()
  }

  function handleTitleSearchConfirm() {
    const { depAddressData: tapDepat, arrAddressData: tapArrive, depDate } = titleSearch
    // Left open overnight, the form may still have a day that has passed.
    const DepartDateTrainJson = searchDay(clampSearchDate(depDate, dateHelper.getCurrentTime()))
    changeSettings({ tapDepat, tapArrive, DepartDateTrainJson })
    if (tapDepat.cityName && tapArrive.cityName) setTitle(`${tapDepat.cityName} - ${tapArrive.cityName}`)
    const route = routeParams()
    direct.setParams({ ...route, RepairOrderSerialNo: orderNo })
    // The cities between belong to the old route.
    Object.assign(transfer.requestParam, route, { TransferCityList: [] })
    strip.initDateList(false)
    return Promise.all([direct.getTrainlist(), isTransfer.value && getTransferList()])
  }

  // ---- on to the tickets

  function toDetail(train: Train) {
    if (!train.Price) return offerRefresh(direct.getTrainlist)
    if (isChangeTicket && train.IsToBeSold) return
    const open = () => openedTrain.give(train, () => navigateTo('/pages/product3.0/train/detail/index', {
      trainid: train.TrainId,
      departId: train.DepartStationCode,
      arriveId: train.ArriveStationCode,
      departTime: train.DepartTime,
      isChangeTicket: String(isChangeTicket),
      ispoint,
      orderNo,
      rechargeBookingInfo: page.query.rechargeBookingInfo,
      IsToBeSold: String(train.IsToBeSold),
    }))
    if (change) trainChange.give(change, open)
    else open()
  }

  function toTransferDetail(route: TransferRoute) {
    if (!route.MinTotalPrice) return offerRefresh(getTransferList)
    const withTickets = route.Segments.filter(({ HaveTicket }) => HaveTicket).length
    if (!withTickets) return
    if (withTickets < route.Segments.length) return Toast(obstacleOf(route))
    openedTransfer.give(route, () => navigateTo('/pages/product3.0/train/detail/detailTransfer', { ispoint }))
  }

  return reactive({
    ...strip,
    ...calendar,
    ...mask,
    ...toRefs(state),
    pageTitle: computed(() => page.title),
    showTrainTabs,
    /** Its route was chosen with the change, so the title offers no other. */
    isChangeTicket,
    isTransfer,
    direct,
    transfer,
    getTransferList,
    handleTabClick,
    cancelBtnClick,
    prepareCalendar,
    checkDateEvent,
    handleTitleSearchConfirm,
    toDetail,
    toTransferDetail,
  })
}
