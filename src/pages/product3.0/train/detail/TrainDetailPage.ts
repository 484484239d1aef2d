import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onLoad, onShow, usePage } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import type { TrainNoInfo } from '@/common/endpoints/train/tickets'
import { globalData } from '@/common/globalData'
import { changeSettings, GetSettings, takeSetting } from '@/common/settings'
import { displayTimes, searchedCities } from '@/mixins/train/display'
import { addOftenUsedTrain, oftenUsedKey } from '@/mixins/train/oftenUsed'
import { ticketListMixin } from '@/mixins/train/ticketList'

/** One direct train with its tickets. "index" is opened from the newest list, "detail" from the older one. */
function trainDetailPage(source: 'index' | 'detail') {
  const { query, luggage } = usePage()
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
    const trainTicketListParams = { ArriveStationCode, DepartStationCode, DepartDate, TrainId }
    // After a reload it has its own: another day than the address names may have been booked from an order form.
    const hasOwn = luggage && GetSettings().trainTicketListParams?.TrainId === TrainId
    if (!hasOwn) changeSettings({ trainTicketListParams })
    return load()
  })

  let shownDay: string | undefined
  const askedDay = () => GetSettings().trainTicketListParams?.DepartDate
  function load() {
    shownDay = askedDay()
    showListedTrain()
    return tickets.fetchData()
  }

  onShow(() => {
    const mustReload = takeSetting('needReloadTrainDetail')
    if (shownDay && (mustReload || shownDay !== askedDay())) return load()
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
