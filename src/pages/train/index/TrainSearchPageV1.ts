import { computed, reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onLoad, onShow } from '@/kit/page'
import { checkStandard, initBookMethod } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { checkLogin } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import type { TrainSearchRecord } from '@/common/travel/trainSearch'
import { pick } from '@/common/utils/pick'
import { bookingSearchMixin, type TrainPlace } from '@/mixins/search/bookingSearch'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { routeOf, searchRecordOf, stationListOf, trainRouteProblem, withSearch } from '@/mixins/search/trainRoute'

const { train } = productTypeConfig

/** A recent search brings its own, since its names have lost their "站". */
const stationsOf = (place: TrainPlace = {}) => place.DepartStationList ?? place.ArriveStationList ?? stationListOf(place)
const bare = (place: TrainPlace = {}) => pick(place, ['id', 'szm', 'name', 'type', 'cityName'])

/** It shows the places of the settings record, to which the picker and a travel application write as well. */
export function TrainSearchPageV1() {
  const trip = useTrip()
  const calendar = trainDateMixin()
  const getDate = () => calendar.getDate().catch(tellRefusal)
  const booking = bookingSearchMixin({ productType: train, getDate })
  /** High-speed trains only; off at every visit. */
  const TrainTypeIndex = ref(false)
  TrainTypeIndex.value = draft('highSpeed', () => TrainTypeIndex.value)() ?? false
  const departArea = computed(() => shownSettings.value.tapDepat?.name ?? '')
  const arriveArea = computed(() => shownSettings.value.tapArrive?.name ?? '')
  const problem = () => trainRouteProblem(departArea.value, arriveArea.value)

  onLoad(() => {
    if (!initBookMethod(train)) trip.bookingMethod = 0
    return booking.getAreaByProcessInstanceCode(train)
  })

  let hasShown = false
  onShow(() => {
    if (hasShown && booking.isLoaded.value) void getDate()
    hasShown = true
  })

  function changeArea() {
    if (problem()) return
    const { tapDepat: from, tapArrive: to } = GetSettings()
    changeSettings({
      tapDepat: { ...bare(to), DepartStationList: stationsOf(to) },
      tapArrive: { ...bare(from), ArriveStationList: stationsOf(from) },
    })
  }

  function query() {
    if (!checkStandard(train)) return
    if (problem()) return Toast(problem())
    const { tapDepat, tapArrive, historyCityList1: history = [] } = GetSettings()
    const record: TrainSearchRecord = {
      ...searchRecordOf({ tapDepat, tapArrive }),
      dId: tapDepat?.id,
      DepartStationList: stationsOf(tapDepat),
      ArriveStationList: stationsOf(tapArrive),
    }
    changeSettings({ historyCityList1: withSearch(history, record), TrainTypeIndex: TrainTypeIndex.value, requestTrainlist: record })
    checkLogin('/pages/train/list/list')
  }

  return reactive({
    calendar,
    TrainTypeIndex,
    departArea,
    arriveArea,
    historyCityList: computed(() => shownSettings.value.historyCityList1 ?? []),
    selectDeparture: (title: 0 | 1) => navigateTo('/pages/train/departure/departure', { title }),
    selRecord: (record: TrainSearchRecord) => void changeSettings(routeOf(record)),
    changeArea,
    query,
  })
}
