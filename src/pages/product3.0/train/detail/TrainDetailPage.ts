import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onLoad, onShow, usePage } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import type { TicketListParams, TrainNoInfo } from '@/common/endpoints/train/tickets'
import { globalData } from '@/common/globalData'
import { changeSettings, GetSettings } from '@/common/settings'
import { displayTimes, searchedCities } from '@/mixins/train/display'
import { addOftenUsedTrain, oftenUsedKey } from '@/mixins/train/oftenUsed'
import { reloadDetailKey, ticketListMixin } from '@/mixins/train/ticketList'

/** One direct train with its tickets. "index" is opened from the newest list, "detail" from the older one. */
function trainDetailPage(source: 'index' | 'detail') {
  const { query } = usePage()
  const isIndex = source === 'index'
  const isChangeTicket = query.isChangeTicket === 'true'

  const state = shallowReactive({ train: {} as Partial<TrainNoInfo> })
  const tickets = ticketListMixin({
    source,
    isChangeTicket: () => isChangeTicket,
    isReserve: isIndex ? () => query.IsToBeSold === 'true' : undefined,
    orderNo: () => query.orderNo,
    rechargeBookingInfo: () => query.rechargeBookingInfo,
    updateData: train => (state.train = { ...state.train, ...train }),
  })

  /** The tapped row shows until the reply has come, unless it is another train's. */
  function showListedTrain() {
    const row = globalData.trainNumberDetail
    if (row?.DepartTime && row.TrainId === query.trainid) state.train = row
  }

  onLoad(() => {
    const { trainid: TrainId, departId: DepartStationCode, arriveId: ArriveStationCode, departTime: DepartDate } = query
    changeSettings({ trainTicketListParams: { ArriveStationCode, DepartStationCode, DepartDate, TrainId } })
    showListedTrain()
    return tickets.fetchData()
  })

  let isFirstShow = true
  onShow(() => {
    const chosen = $dataManager.getOnceMemoryData<TicketListParams>(reloadDetailKey)
    const mustReload = (chosen || GetSettings().needReloadTrainDetail) && !isFirstShow
    isFirstShow = false
    if (!mustReload) return
    // Of this train another day may have been chosen in the order form.
    if (chosen?.TrainId === query.trainid) changeSettings({ trainTicketListParams: chosen })
    showListedTrain()
    return tickets.fetchData()
  })

  async function handleAddFrequentlyUsed() {
    await addOftenUsedTrain(state.train)
    state.train = { ...state.train, IsCommonlyUsed: 1 }
    $dataManager.setMemoryData(oftenUsedKey, state.train)
  }

  const trainDetailData = computed(() => ({ ...state.train, ...displayTimes(state.train) }))
  const navbarTitle = computed(() => searchedCities(state.train))
  return reactive({ ...toRefs(state), navbarTitle, trainDetailData, tickets, handleAddFrequentlyUsed })
}

export const TrainDetailIndexPage = () => trainDetailPage('index')
export const TrainDetailPageV3 = () => trainDetailPage('detail')
export type TrainDetailPage = ReturnType<typeof trainDetailPage>
