import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, onShow, usePage } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import type { TicketListParams, TrainNoInfo } from '@/common/endpoints/train/tickets'
import { changeSettings, inSearch } from '@/common/settings'
import { stationPlace } from '@/mixins/search/trainRoute'
import { displayTimes, searchedCities } from '@/mixins/train/display'
import { openedTrain, outdatedTickets, rebookedTrain, shownTrainNo } from '@/mixins/train/handOver'
import { addOftenUsedTrain } from '@/mixins/train/oftenUsed'
import { ticketListMixin } from '@/mixins/train/ticketList'

/** One direct train with its tickets. "index" is opened from the newest list, "detail" from the older one. */
function trainDetailPage(source: 'index' | 'detail') {
  const { query, matter } = usePage()
  const isIndex = source === 'index'
  const isChangeTicket = query.isChangeTicket === 'true'

  const listed = openedTrain.take()
  const { trainid: TrainId = '', departId: DepartStationCode = '', arriveId: ArriveStationCode = '', departTime: DepartDate = '' } = query
  let shown: TicketListParams = draft('shown', () => shown)() ?? { ArriveStationCode, DepartStationCode, DepartDate, TrainId }
  rebookedTrain.onGiven(train => void (shown = train))

  const state = shallowReactive({ train: {} as Partial<TrainNoInfo> })
  draft(shownTrainNo, () => state.train.TrainNo)
  const tickets = ticketListMixin({
    source,
    train: () => shown,
    trainSign: () => listed?.TrainSign,
    isChangeTicket: () => isChangeTicket,
    isReserve: isIndex ? () => query.IsToBeSold === 'true' : undefined,
    orderNo: () => query.orderNo,
    rechargeBookingInfo: () => query.rechargeBookingInfo,
    updateData(train) {
      state.train = { ...state.train, ...train }
      if (!listed) takeRoute(train)
    },
  })

  /** Who comes by a link may have searched for another route. Forms look for further trains on that of the search. */
  const takeRoute = (train: TrainNoInfo) => inSearch(matter.search, () => changeSettings({
    tapDepat: stationPlace(train.DepartStationName, train.DepartStationCode, train.DepCityName),
    tapArrive: stationPlace(train.ArriveStationName, train.ArriveStationCode, train.ArrCityName),
  }))

  let loadedDay: string | undefined
  function load() {
    loadedDay = shown.DepartDate
    // The tapped row shows until the reply has come, unless it is another day's.
    state.train = listed && asDay(listed.DepartTime) === asDay(loadedDay) ? listed : {}
    return tickets.fetchData()
  }
  onLoad(load)

  outdatedTickets.onGiven(load)
  onShow(() => {
    if (loadedDay && loadedDay !== shown.DepartDate) return load()
  })

  async function handleAddFrequentlyUsed() {
    await addOftenUsedTrain(state.train)
    state.train = { ...state.train, IsCommonlyUsed: 1 }
  }

  const trainDetailData = computed(() => ({ ...state.train, ...displayTimes(state.train) }))
  const navbarTitle = computed(() => searchedCities(state.train))
  return reactive({ ...toRefs(state), navbarTitle, trainDetailData, tickets, handleAddFrequentlyUsed })
}

export const TrainDetailIndexPage = () => trainDetailPage('index')
export const TrainDetailPageV3 = () => trainDetailPage('detail')
export type TrainDetailPage = ReturnType<typeof trainDetailPage>
