import { computed, ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { checkStandard } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import type { TrainSearchRecord } from '@/common/travel/trainSearch'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import type { TrainPlace } from './bookingSearch'
import { type SearchFormHost, searchFormMixin } from './searchForm'
import { routeOf, searchRecordOf, swappedRoute, trainRouteProblem, withSearch } from './trainRoute'

const { train } = productTypeConfig
const nameOf = ({ cityName, name }: TrainPlace = {}) => (cityName && name) || ''

/** A train search form. It shows the places of the settings record, to which the picker and the list write as well. */
export function trainSearchMixin(host: SearchFormHost) {
  const { animation, swapped, openList } = searchFormMixin(host)
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const trip = useTrip()
  /** High-speed trains only; off at every visit. */
  const TrainTypeIndex = ref(false)
  TrainTypeIndex.value = draft('highSpeed', () => TrainTypeIndex.value)() ?? false
  const departArea = computed(() => nameOf(shownSettings.value.tapDepat))
  const arriveArea = computed(() => nameOf(shownSettings.value.tapArrive))

  function changeArea() {
    if (trainRouteProblem(departArea.value, arriveArea.value)) return
    changeSettings(swappedRoute(GetSettings()))
    swapped()
  }

  async function query() {
    if (!checkStandard(train)) return
    const problem = trainRouteProblem(departArea.value, arriveArea.value)
    if (problem) return Toast(problem)
    if (host.isTravelBussiness() === 1 && !await checkNeedBindALiPay()) return

    const record = searchRecordOf(GetSettings())
    changeSettings({
      historyCityList1: withSearch(GetSettings().historyCityList1 ?? [], record),
      TrainTypeIndex: TrainTypeIndex.value,
      requestTrainlist: record,
    })
    trip.ProcessInstanceId = host.processInstanceId?.() ?? ''
    await openList(withQuery('/pages/product3.0/train/list', { ispoint: host.ispoint?.() ?? 0 }), {
      ProductType: train,
      IsInternational: false,
      OrgCity: record.dcityName ?? '',
      DstCity: record.acityName ?? '',
    })
  }

  return {
    departArea,
    arriveArea,
    TrainTypeIndex,
    animation,
    historyCityList: computed(() => shownSettings.value.historyCityList1 ?? []),
    /** 0 departure, 1 arrival */
    selectDeparture: (titleType: 0 | 1) => navigateTo('/pages/product3.0/train/departure/departure', { titleType }),
    selRecord: (record: TrainSearchRecord) => void changeSettings(routeOf(record)),
    changeArea,
    query,
  }
}
