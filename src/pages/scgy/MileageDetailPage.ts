import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import { costSourceTypes } from '@/common/endpoints/bills/costs'
import { DelMilDetail, type MileagePoint, type MileageRecord, SelMileageById, UpdateTollFees } from '@/common/endpoints/car/mileage'
import { inform } from '@/common/feedback'
import { failureText, tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { createCostFrom } from '@/mixins/accountBook/allowanceHandOver'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { isSignedIn, journeyOf } from '@/mixins/mileage/journey'

export function MileageDetailPage() {
  const { mileageId = '' } = usePage().query
  /** Only who has the expense module makes costs. */
  const modules = memberAnswer(getEnterpriseConfigs)
  const state = reactive({ record: undefined as MileageRecord | undefined, isLoading: false, failure: undefined as string | undefined })
  const toll = reactive({ isOpen: false, amount: '', isBusy: false })
  const journey = computed(() => journeyOf(state.record?.scgyMileageDetailList))

  async function load() {
    Object.assign(state, { isLoading: true, failure: undefined })
    try {
      const { data } = await $request({ apiName: SelMileageById, params: { mileageId } })
      if (!data) return
      state.record = data
    }
    catch (error) {
      state.failure = failureText(error)
      throw error
    }
    finally {
      state.isLoading = false
    }
  }
  /** After a change the old amounts must not become a cost. */
  function refresh() {
    state.record = undefined
    return load()
  }
  onLoad(isSignedIn)
  onShow(() => mileageId && GetSettings().MemberInfo?.MemberId && load())

  async function deletePoint({ id }: MileagePoint) {
    // Without a reply it may be gone too.
    await $request({ apiName: DelMilDetail, params: { id } }).catch(tellRefusal)
    await refresh()
  }

  async function saveToll() {
    if (toll.isBusy) return
    toll.amount = formatAmountInput(toll.amount)
    const tollFees = Number(toll.amount || NaN)
    if (Number.isNaN(tollFees) || tollFees === Number(state.record?.tollFees)) return void inform('请输入修改金额', '确定')
    toll.isBusy = true
    const isSaved = await $request({ apiName: UpdateTollFees, params: { mileageId, tollFees } }).then(() => true, tellRefusal)
    toll.isBusy = false
    if (isSaved) toll.isOpen = false
    await refresh()
  }

  function showRoute() {
    const { startDetail: start, endDetail: end } = journey.value
    const query = { startPlaceId: start?.placeId, endPlaceId: end?.placeId, startPlace: start?.placeName, endPlace: end?.placeName }
    navigateTo('/pages/scgy/map-container', query)
  }

  return reactive({
    ...toRefs(state),
    mileageId,
    journey,
    toll,
    modules,
    canCreateCost: computed(() => !!shownSettings.value.needTravelBill && !!state.record && !state.record.isGenerateExpenses),
    load,
    deletePoint,
    editToll: () => void Object.assign(toll, { isOpen: true, amount: '' }),
    saveToll,
    showRoute,
    createCost: () => createCostFrom(costSourceTypes.mileage, [state.record!]),
  })
}
