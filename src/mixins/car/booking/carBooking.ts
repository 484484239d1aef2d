import { computed, reactive, toRefs, watch } from 'vue'
import { currentPage, navigateBack, onShow, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { type CarUseType, GetBookingInfosFast } from '@/common/endpoints/car/prices'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { isKnown } from '@/common/members/answers'
import { learn } from '@/common/members/asking'
import { productTypeConfig } from '@/common/products'
import { failureText, tellFailure } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { financeCostBelongMixin } from '@/mixins/orderForm/finance'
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
  let enterpriseId: unknown
  let loads = 0

  const choices = carChoices({ isBusiness })
  const NeedTravelForm = computed(() => {
    const chosen = choices.isDidi ? choices.currentDidiType : choices.isAtWorkPlace ? undefined : choices.checkUserTypeItem
    return chosen?.NeedTravelForm ?? 0
  })
  const isTemporary = () =>
    choices.isDidi ? !!choices.currentDidiType?.IsTemporaryForBusinessTrip : choices.useTypeKey === useTypeKeys.temporary
  const applications = formApplications(choices, {
    NeedTravelForm: () => NeedTravelForm.value,
    isTemporary,
    trip: () => ({
      departDate: choices.isOwn ? store.carUseTimeInfo.timeVal : '',
      OrgCity: '',
      DstCity: (choices.isOwn && store.locationInfo.CityName) || '',
      IsAll: false,
    }),
    request: usual => ({ ...usual, TravelDate: '', DstCity: '', IsAll: true, ExternalIdList: globalData.externalParam?.ExternalIdList }),
    onChosen: () => void department.getCarDepartmentName(),
    withoutMatch() {
      if (!choices.infoData.IsCanChangeTravel) {
        // With no page below, the way back would start the app anew.
        void inform('行程不符，请确认行程后再预订！')
          .then(() => currentPage() === page && pages.length > 1 && navigateBack())
      }
      return []
    },
  })
  const department = carDepartmentMixin()
  const finance = financeCostBelongMixin({ productType: car, bookDepartmentId: () => undefined })
  const costs = costModuleMixin({
    persons: () => isBusiness() && !finance.isOpenFinanceSystem ? state.passengerList : [],
    instanceList: () => applications.instanceList.value,
  })
  costs.restore(lateDraft('costs', () => costs.changeData)() ?? [])
  const takeKeptFinance = lateDraft('finance', finance.financeChoices, finance.withPicked)
  const handOver = carHandOver(choices, {
    picksPlaces: () => !isBusiness() || GetSettings().isOpenBonusPoints === 0,
    reload: getBookingInfos,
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
    if (!department.DepartmentId.value) return Promise.all([department.getCarDepartmentName(), getExternalOrderInfos()])
  })

  async function init() {
    const { EnterpriseId } = changeSettings({ isCostcenterBack: false })
    // A load that has failed is repeated for the same one.
    if (EnterpriseId !== enterpriseId) department.forgetDepartment()
    enterpriseId = EnterpriseId
    choices.reset()
    applications.clearApplySetting()
    state.isInited = false
    // They tell what a business ride has to name.
    state.failure = isBusiness() ? await learn(getPublicConfigSetting).then(() => undefined, failureText) : undefined
    if (state.failure) return
    finance.createdHandle()
    state.isInited = inChannel('withoutCars')
    if (state.isInited) return
    state.passengerList = [rider()]
    points.getIntegralSummary()
    await Promise.all([getBookingInfos(), isBusiness() && department.getCarDepartmentName()])
  }

  async function reloadParam() {
    if (!loads || state.failure || GetSettings().EnterpriseId !== enterpriseId) await init()
  }
  onShow(() => loads && reloadParam())

  /** A later load renews what may stand in the way of a ride, and leaves the member's choices. */
  async function getBookingInfos() {
    const run = ++loads
    const reply = await ask(GetBookingInfosFast, { PayerType: 0 })
    if (run !== loads || !pages.includes(page)) return
    const data = GetResultState(reply) && reply?.Data
    state.failure = data || state.isInited ? undefined : failureText(reply ?? null)
    if (!data) return tellFailure(reply)
    if (state.isInited) return void (choices.infoData = data)
    state.isInited = true
    choices.start(data)
    const { offered } = choices
    choices.setPlatform(offered[0] === platforms.didi ? platforms.didi : choosePlatform(offered, globalData.platformType))
    if (choices.restore() && isOrderUnderWay(car)) tellOrderMayExist(car, 'leftBehind')
    handOver.startAnew()
    finance.financeInit(data)
    const keptFinance = takeKeptFinance()
    if (keptFinance) finance.restoreFinance(keptFinance)
    const regulations = offered.includes(platforms.didi) && choices.getDidiUseTypes()
    if (!choices.isDidi || await regulations) await getExternalOrderInfos()
    await regulations
  }

  async function getExternalOrderInfos() {
    if (isBusiness() && NeedTravelForm.value) await applications.GetExternalOrder()
  }

  async function knowsRegulations() {
    if (!choices.didiUseTypeIsLoaded && await choices.getDidiUseTypes()) await getExternalOrderInfos()
    return choices.didiUseTypeIsLoaded
  }

  async function validateOrder(code: number) {
    if (code === choices.platformType) return
    choices.setPlatform(code)
    applications.clearApplySetting()
    if (!choices.isDidi) return void (isBusiness() && await department.getCarDepartmentName())
    if (!choices.regulations.length && !choices.didiResText) await choices.getDidiUseTypes()
    if (choices.useTypeKey === useTypeKeys.temporary) await getExternalOrderInfos()
  }

  function startOver() {
    choices.useReason = ''
    applications.clearApplySetting()
  }

  function checkUseType(useType: CarUseType) {
    if (!mayChoose(useType.IsUsable, useType.UseTypeName)) return
    choices.useTypeKey = useType.UseType
    startOver()
  }

  function selectScene(SceneType: number) {
    choices.SceneType = SceneType
    startOver()
  }

  function ddUseTypeChange(index: number) {
    const wasTemporary = isTemporary()
    Object.assign(choices, { currentDidiType: choices.didiUseTypes[index], useReason: '' })
    if (wasTemporary !== isTemporary() || !NeedTravelForm.value) applications.clearApplySetting()
  }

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
    knowsRegulations,
  })

  return reactive({
    ...toRefs(state),
    ...applications,
    ...department,
    ...ordering,
    choices,
    costs,
    finance,
    NeedTravelForm,
    isShowUseReason,
    isBusiness: computed(isBusiness),
    showsApplication: computed(() => NeedTravelForm.value > 0 && !isPersonalTab()),
    init,
    reloadParam,
    validateOrder,
    checkUseType,
    selectScene,
    ddUseTypeChange,
    knowsRegulations,
    orderClick: handOver.orderClick,
  })
}
export type CarBooking = ReturnType<typeof carBookingMixin>
