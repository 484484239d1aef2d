import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onShow, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { type CarUseType, GetBookingInfosFast } from '@/common/endpoints/car/prices'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { isKnown } from '@/common/members/answers'
import { learn } from '@/common/members/asking'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { financeCostBelongMixin } from '@/mixins/orderForm/finance'
import { rowsHold } from '@/mixins/orderForm/firstShow'
import { tellOrderMayExist } from '@/mixins/orderForm/submission'
import { isOrderUnderWay } from '@/mixins/orderForm/underWay'
import { pointsRideMixin } from '@/mixins/points/pointsRide'
import { lateDraft } from '../lateDraft'
import { carDepartmentMixin } from '../order/department'
import { platforms } from '../ride'
import { rider, type Rider } from '../rider'
import { mayChoose, needsReason, useTypeKeys } from '../useTypes'
import { formApplications } from './applications'
import { carChoices } from './choices'
import { carHandOver } from './handOver'
import { carOrdering } from './ordering'
import { choosePlatform } from './rules'

export interface CarBookingHost {
  /** 1 business, 0 private */
  carIsTravelBussiness(): number
  /** The home's purpose; 1 is personal consumption. */
  tabType?(): number
}

const { car } = productTypeConfig

/** The car form of the second home and of the line index. It starts with `reloadParam`. */
export function carBookingMixin(host: CarBookingHost) {
  const page = usePage()
  const store = useIndexCarStore()
  const config = useConfigStore()
  const points = pointsRideMixin()
  const isBusiness = () => host.carIsTravelBussiness() === 1
  const isPersonalTab = () => host.tabType?.() === 1
  const state = reactive({
    isInited: false,
    failure: undefined as string | undefined,
    passengerList: [] as Rider[],
  })
  let enterpriseId: number | undefined
  let isBegun = false

  const choices = carChoices({ isBusiness, ask: () => ask(GetBookingInfosFast, { PayerType: 0 }) })
  const NeedTravelForm = computed(() => {
    const chosen = choices.isDidi ? choices.currentDidiType : choices.isAtWorkPlace ? undefined : choices.checkUserTypeItem
    return chosen?.NeedTravelForm ?? 0
  })
  const isTemporary = () =>
    choices.isDidi ? !!choices.currentDidiType?.IsTemporaryForBusinessTrip : choices.useTypeKey === useTypeKeys.temporary
  const applications = formApplications(choices, {
    NeedTravelForm: () => isBusiness() ? NeedTravelForm.value : 0,
    isTemporary,
    kind: () => [choices.platformType, !choices.isDidi && [choices.useTypeKey, choices.SceneType]],
    trip: () => ({
      departDate: choices.isOwn ? store.carUseTimeInfo.timeVal : '',
      OrgCity: '',
      DstCity: (choices.isOwn && store.locationInfo.CityName) || '',
      IsAll: false,
    }),
    request: (usual, { ExternalIdList }) => ({ ...usual, TravelDate: '', DstCity: '', IsAll: true, ExternalIdList }),
    withoutMatch() {
      // Whoever has gone on to another use type stays at his form.
      const isUntouched = choices.checkUserTypeItem === choices.useTypes.find(({ IsUsable }) => IsUsable)
      if (!choices.infoData.IsCanChangeTravel) {
        // With no page below, the way back would start the app anew.
        void inform('行程不符，请确认行程后再预订！')
          .then(() => isUntouched && currentPage() === page && pages.length > 1 && navigateBack())
      }
      return []
    },
  })
  const department = carDepartmentMixin(() => isBusiness() && state.passengerList.length > 0)
  const finance = financeCostBelongMixin({ productType: car, bookDepartmentId: () => undefined })
  const costs = costModuleMixin({
    persons: () => isBusiness() && !finance.isOpenFinanceSystem ? state.passengerList : [],
    instanceList: () => applications.instanceList.value,
  })
  costs.restore(lateDraft('costs', () => costs.changeData)() ?? [])
  finance.restoreFinance(draft('finance', finance.financeChoices)())
  const handOver = carHandOver(choices, {
    picksPlaces: () => !isBusiness() || GetSettings().isOpenBonusPoints === 0,
  })

  const isShowUseReason = computed(() => {
    const { useTypeKey: UseType, SceneType, currentDidiType } = choices
    if (!isBusiness() || isPersonalTab() || !Object.values(useTypeKeys).includes(UseType)) return false
    return choices.isDidi ? !!currentDidiType?.IsReasonRequired : needsReason({ UseType, SceneType }, config.appConfig)
  })

  watch(() => choices.platformType, value => (store.carPlatFormType = value), { immediate: true })
  watch(isBusiness, (isBusiness) => {
    if (!isBusiness || !state.isInited) return
    if (!isKnown(getPublicConfigSetting)) return init()
  })

  async function init() {
    enterpriseId = GetSettings().EnterpriseId
    choices.reset()
    state.isInited = false
    // They tell what a business ride has to name.
    state.failure = isBusiness() ? await learn(getPublicConfigSetting).then(() => undefined, failureText) : undefined
    if (state.failure) return
    state.isInited = inChannel('withoutCars')
    if (state.isInited) return
    state.passengerList = [rider()]
    points.getIntegralSummary()
    isBegun = true
    await choices.info.load()
  }

  async function reloadParam() {
    if (!isBegun || failure.value || !isSameId(GetSettings().EnterpriseId, enterpriseId)) await init()
  }
  onShow(() => isBegun && reloadParam())

  const failure = computed(() => state.failure ?? (state.isInited || choices.info.isUnderWay ? undefined : choices.info.failure))

  watch(() => choices.info.value, (data) => {
    if (!data || state.isInited) return
    state.isInited = true
    choices.start()
    const { offered } = choices
    choices.setPlatform(offered[0] === platforms.didi ? platforms.didi : choosePlatform(offered, globalData.platformType))
    if (choices.restore() && isOrderUnderWay(car)) tellOrderMayExist(car, 'leftBehind')
    handOver.startAnew()
    finance.financeInit(data)
  }, { flush: 'sync' })

  function checkUseType(useType: CarUseType) {
    if (!mayChoose(useType.IsUsable, useType.UseTypeName)) return
    Object.assign(choices, { useTypeKey: useType.UseType, useReason: '' })
  }

  const selectScene = (SceneType: number) => void Object.assign(choices, { SceneType, useReason: '' })
  const ddUseTypeChange = (index: number) =>
    void Object.assign(choices, { didiRuleId: choices.didiUseTypes[index]?.RegulationId, useReason: '' })

  const { areRowsDrawn, ...hold } = rowsHold(() => isBusiness() && (costs.loading || choices.isFindingRules
    || department.isFindingDepartment.value || applications.isFindingApplication.value))
  const ordering = carOrdering(choices, {
    applications,
    department,
    finance,
    costs,
    points,
    handOver,
    carIsTravelBussiness: () => host.carIsTravelBussiness(),
    isInited: () => state.isInited,
    NeedTravelForm: () => NeedTravelForm.value,
    isShowUseReason: () => isShowUseReason.value,
    areRowsDrawn: () => areRowsDrawn.value,
  })

  return reactive({
    ...toRefs(state),
    failure,
    ...applications,
    ...department,
    ...ordering,
    choices,
    costs,
    finance,
    NeedTravelForm,
    isShowUseReason,
    isBusiness: computed(isBusiness),
    ...hold,
    showsApplication: computed(() => NeedTravelForm.value > 0 && !isPersonalTab()),
    init,
    reloadParam,
    validateOrder: choices.setPlatform,
    checkUseType,
    selectScene,
    ddUseTypeChange,
    orderClick: handOver.orderClick,
  })
}
export type CarBooking = ReturnType<typeof carBookingMixin>
