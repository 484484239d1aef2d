import { computed, ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, usePage } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { checkStandard } from '@/common/members/bookingPermission'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import type { TrainSearchRecord } from '@/common/travel/trainSearch'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import type { TrainPlace } from './bookingSearch'
import { whileSearching } from './lateAnswers'
import { type SearchFormHost, searchFormMixin } from './searchForm'
import { routeOf, searchRecordOf, swappedRoute, trainRouteProblem, withSearch } from './trainRoute'

const { train } = productTypeConfig
const nameOf = ({ cityName, name }: TrainPlace = {}) => (cityName && name) || ''

/** The places of a train search form are those of the settings record, to which the picker and the list write as well. */
export function trainRouteMixin(swapped = () => {}) {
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

  function mayQuery() {
    if (!checkStandard(train)) return false
    const problem = trainRouteProblem(departArea.value, arriveArea.value)
    Toast(problem)
    return !problem
  }

  function keepSearch() {
    const record = searchRecordOf()
    changeSettings({
      historyCityList1: withSearch(GetSettings().historyCityList1 ?? [], record),
      TrainTypeIndex: TrainTypeIndex.value,
    })
    return record
  }

  return {
    departArea,
    arriveArea,
    TrainTypeIndex,
    historyCityList: computed(() => shownSettings.value.historyCityList1 ?? []),
    selRecord: (record: TrainSearchRecord) => void changeSettings(routeOf(record)),
    changeArea,
    mayQuery,
    keepSearch,
  }
}

/** A train search form. */
export function trainSearchMixin(host: SearchFormHost) {
  const page = usePage()
  const { animation, swapped, openList } = searchFormMixin(host)
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const route = trainRouteMixin(swapped)

  const query = () => whileSearching(page, search)
  async function search() {
    const application = host.processInstanceId?.() ?? ''
    if (!route.mayQuery()) return
    // Only then it is known for sure what he may book.
    if (host.isTravelBussiness() === 1 && !(await checkNeedBindALiPay() && checkStandard(train))) return
    const record = route.keepSearch()
    await openList(withQuery('/pages/product3.0/train/list', { ispoint: host.ispoint?.() ?? 0 }), application, {
      ProductType: train,
      IsInternational: false,
      OrgCity: record.dcityName ?? '',
      DstCity: record.acityName ?? '',
    })
  }

  return {
    ...route,
    animation,
    /** 0 departure, 1 arrival */
    selectDeparture: (titleType: 0 | 1) => navigateTo('/pages/product3.0/train/departure/departure', { titleType }),
    query,
  }
}
