import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, onShow, pages, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import { GetBookingInfos } from '@/common/endpoints/car/booking'
import type { CarUseType, DidiRegulation } from '@/common/endpoints/car/prices'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { whenKnown } from '@/common/members/answers'
import { getCurrentLocation } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { failureText, tellFailure } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, isBusinessBooking } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { formApplications } from '@/mixins/car/booking/applications'
import { carChoices } from '@/mixins/car/booking/choices'
import { carHandOver } from '@/mixins/car/booking/handOver'
import { choosePlatform } from '@/mixins/car/booking/rules'
import { lateDraft } from '@/mixins/car/lateDraft'
import { oneTap } from '@/mixins/car/oneTap'
import { checkAbnormal, isUnopposed } from '@/mixins/car/order/didiOrder'
import { platforms } from '@/mixins/car/ride'
import { beginRide } from '@/mixins/car/rideRecord'
import { mayChoose, useTypeKeys } from '@/mixins/car/useTypes'
import { promise } from '@/mixins/common/commitment'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { financeCostBelongMixin } from '@/mixins/orderForm/finance'
import { passes } from '@/mixins/orderForm/passes'
import { underWayMixin } from '@/mixins/orderForm/submission'
import { noDepartment } from '@/mixins/pickers/department'
import { pointsRideMixin } from '@/mixins/points/pointsRide'
import { carCostCenter } from './costCenter'

declare module '@/common/settings' {
  interface Settings {
    /** Where the car-hailing page may begin. */
    carMapDetailPosition?: { CoordType: string, CurrentLat: number, CurrentLon: number } | null
  }
}

/** `UnusableCarReasonType` of an enterprise whose account is empty. */
const noBalance = 1

/** The first car form: a page of its own, with one cost centre in place of the cost fields. */
export function DidiFormPage() {
  const page = usePage()
  const isBusiness = isBusinessBooking()
  const state = reactive({
    isInited: false,
    failure: undefined as string | undefined,
    isUsable: true,
    /** The application is being looked up, on which the cost centre hangs. */
    isLookingUp: true,
    DepartmentId: 0,
    DepartmentName: noDepartment,
  })
  const points = pointsRideMixin()
  const choices = carChoices({ isBusiness: () => isBusiness })
  let loads = 0

  const NeedTravelForm = computed(() => (choices.isDidi ? choices.currentDidiType : choices.infoData)?.NeedTravelForm ?? 0)
  const isUseTravelForm = computed(() => {
    if (choices.isDidi) return NeedTravelForm.value > 0
    const { NeedTravelFormUseType: listed } = choices.infoData
    return (listed?.length ? listed : [useTypeKeys.business]).includes(choices.useTypeKey) && !choices.isAtWorkPlace
  })
  const isTemporary = () => choices.useTypeKey === useTypeKeys.temporary
  const asksReason = computed(() => isTemporary() && !choices.isDidi)
  const applications = formApplications(choices, {
    NeedTravelForm: () => NeedTravelForm.value,
    isTemporary,
    trip: () => {
      const departDate = dateHelper.getCurrentTime('YYYY-M-D')
      return { departDate, OrgCity: '', DstCity: '', IsAll: false }
    },
    request: ({ TravelDate }) => ({ TicketModel: 0, ...globalData.externalParam, TravelDate, OrgCity: undefined, DstCity: undefined }),
    matchIn: ([first]) => first,
    withoutMatch: () => [],
    tellMissing: Toast,
  })
  // Before the finance fields, which would take a picked cost centre for their project centre.
  const cost = carCostCenter({
    applyId: () => isUseTravelForm.value ? applications.applyId.value : [],
    isAsked: () => isBusiness && !state.isLookingUp && !finance.isOpenFinanceSystem,
  })
  const finance = financeCostBelongMixin({ productType: productTypeConfig.car, bookDepartmentId: () => undefined })
  const handOver = carHandOver(choices, { reload: getBookingInfos })
  underWayMixin(productTypeConfig.car)
  const keptDepartment = draft('department', () => pick(state, ['DepartmentId', 'DepartmentName']))()
  Object.assign(state, keptDepartment)
  // It may have been picked while the form was away, and the load drops what was left for others.
  if (keptDepartment) takeDepartment()
  const takeKeptFinance = lateDraft('finance', finance.financeChoices, finance.withPicked)
  const isSingleDep = computed(() => choices.infoData.DepartmentInfoList?.length === 1)
  /** The button looks disabled. */
  const cptIsCanUse = computed(() => !state.isUsable || !choices.hasFewOrders || !choices.isCanUse || !choices.hasScene)

  onLoad(async () => {
    changeSettings({ applyData: [], isCostcenterBack: false, travelTepItem: undefined })
    if (!isBusiness) points.getIntegralSummary()
    void postion()
    await getBookingInfos()
  })

  function takeDepartment() {
    const { selectId, selectName } = GetSettings().travelTepItem ?? {}
    if (selectId) Object.assign(state, { DepartmentId: selectId, DepartmentName: selectName })
  }
  onShow(takeDepartment)

  async function postion() {
    const position = await getCurrentLocation().catch(() => null)
    if (!pages.includes(page)) return
    const carMapDetailPosition
      = position && { CoordType: position.type ?? 'gcj02', CurrentLat: position.latitude, CurrentLon: position.longitude }
    changeSettings({ carMapDetailPosition })
  }

  /** A later load renews what may stand in the way of a ride, and leaves the member's choices. */
  async function getBookingInfos() {
    const run = ++loads
    state.failure = undefined
    const reply = await ask(GetBookingInfos, { PayerType: 0 })
    if (run !== loads || !pages.includes(page)) return
    const data = GetResultState(reply) && reply?.Data
    state.failure = data || state.isInited ? undefined : failureText(reply ?? null)
    if (!data) return tellFailure(reply)
    state.isUsable = checkAbnormal(data)
    if (state.isInited) return void (choices.infoData = data)
    state.isInited = true
    choices.start(data)
    choices.setPlatform(choosePlatform(choices.offered, globalData.platformType, data.DefaultSupplierType))
    choices.restore()
    const [department] = data.DepartmentInfoList ?? []
    if (isSingleDep.value) Object.assign(state, { DepartmentId: department?.DepartmentId, DepartmentName: department?.DepartmentName })
    finance.financeInit(data)
    handOver.startAnew()
    const keptFinance = takeKeptFinance()
    if (keptFinance) finance.restoreFinance(keptFinance)
    if (!data.SupplierTypes?.includes(platforms.didi) || await choices.getDidiUseTypes()) await getExternalOrderInfos()
  }

  async function getExternalOrderInfos() {
    if (!isBusiness) return
    state.isLookingUp = true
    if (!isUseTravelForm.value) applications.clearApplySetting()
    else if (NeedTravelForm.value) await applications.GetExternalOrder()
    state.isLookingUp = false
  }

  async function knowsRegulations() {
    if (!choices.didiUseTypeIsLoaded && await choices.getDidiUseTypes()) await getExternalOrderInfos()
    return choices.didiUseTypeIsLoaded
  }

  async function validateOrder(code: number) {
    if (code === choices.platformType) return
    const wasDidi = choices.isDidi
    choices.setPlatform(code)
    if (choices.isDidi && !choices.regulations.length && !choices.didiResText) await choices.getDidiUseTypes()
    if (wasDidi || choices.isDidi) await getExternalOrderInfos()
  }

  async function checkUseType(useType: CarUseType) {
    if (!mayChoose(useType.IsUsable, useType.UseTypeName)) return
    choices.useTypeKey = useType.UseType
    applications.clearApplySetting()
    await getExternalOrderInfos()
  }

  async function checkDidiUseType(regulation: DidiRegulation) {
    if (!mayChoose(regulation.IsUsable, regulation.RegulationName)) return
    choices.currentDidiType = regulation
    await getExternalOrderInfos()
  }

  function checkLength(text: string) {
    if (passes(text.length <= 30, '最多可输入30个字符')) choices.travelChangeReason = text
    return choices.travelChangeReason
  }

  const checkBusinessFields = () => choices.hasScene
    && (!isUseTravelForm.value || applications.checkApplyForm())
    && applications.checkChangeReason()
    && passes(state.DepartmentId, noDepartment)
    && passes(finance.isOpenFinanceSystem || cost.costCenter.value.CostCenterId, '请选择成本中心')
    && passes(!asksReason.value || choices.useReason, '请填写用车事由')
    && finance.checkBeLongCanSubmit()

  const submitOrder = oneTap(async (isInFront) => {
    const isKept = promise(() => ({ 成本中心: cost.costCenter.value.CostCenterName || undefined }))
    if (isBusiness && !await whenKnown(getPublicConfigSetting, () => true)) return
    if (isBusiness && choices.isDidi && !await knowsRegulations()) return
    if (!await handOver.knowsOrders() || !await applications.demandApplication() || !await cost.proposal.demand()) return
    const isShort = !state.isUsable && choices.infoData.UnusableCarReasonType === noBalance
    const isComplete = isUnopposed(isBusiness && isShort && '您的公司账户余额不足，请充值后使用！')
      && state.isUsable && choices.hasFewOrders && choices.isCanUse
      && choices.checkContactPhone()
      && (!isBusiness || checkBusinessFields())
    if (!isComplete || !isInFront() || !await isKept()) return
    const tcCarParams: DidiOrderParams = {
      ...choices.orderFields({ reason: asksReason.value, changeReason: applications.asksChangeReason.value }),
      ...finance.financeFields(),
      ...isBusiness && {
        DepartmentId: state.DepartmentId,
        ExternalBusinessOrderIds: isUseTravelForm.value && NeedTravelForm.value ? applications.applyId.value : [],
        CostCenter: cost.costCenter.value,
      },
    }
    if (!choices.isOwn) return handOver.sendToDidi(tcCarParams, NeedTravelForm.value)
    if (!isBusiness) return points.toUseCar(tcCarParams)
    beginRide({ tcCarParams })
    handOver.gotoTcCar()
  })

  return reactive({
    ...toRefs(state),
    ...applications,
    ...cost,
    choices,
    finance,
    isBusiness,
    isSingleDep,
    NeedTravelForm,
    isUseTravelForm,
    asksReason,
    cptIsCanUse,
    getBookingInfos,
    validateOrder,
    checkUseType,
    checkDidiUseType,
    knowsRegulations,
    selectScene: (SceneType: number) => void (choices.SceneType = SceneType),
    checkLength,
    orderClick: handOver.orderClick,
    submitOrder,
  })
}
export type DidiFormRecord = ReturnType<typeof DidiFormPage>
