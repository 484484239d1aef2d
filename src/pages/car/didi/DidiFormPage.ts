import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import { GetBookingInfos } from '@/common/endpoints/car/booking'
import type { CarUseType, DidiRegulation } from '@/common/endpoints/car/prices'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { whenKnown } from '@/common/members/answers'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { isBusinessBooking } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { applicationNames } from '@/mixins/applications/trips'
import { formApplications } from '@/mixins/car/booking/applications'
import { carChoices } from '@/mixins/car/booking/choices'
import { carHandOver } from '@/mixins/car/booking/handOver'
import { choosePlatform } from '@/mixins/car/booking/rules'
import { oneTap } from '@/mixins/car/oneTap'
import { checkAbnormal, isUnopposed } from '@/mixins/car/order/didiOrder'
import { beginRide } from '@/mixins/car/rideRecord'
import { locateRider } from '@/mixins/car/riderPosition'
import { mayChoose, useTypeKeys } from '@/mixins/car/useTypes'
import { promise } from '@/mixins/common/commitment'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { financeCostBelongMixin } from '@/mixins/orderForm/finance'
import { tripHold } from '@/mixins/orderForm/firstShow'
import { passes } from '@/mixins/orderForm/passes'
import { underWayMixin } from '@/mixins/orderForm/submission'
import { departmentPicker, noDepartment } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { pointsRideMixin } from '@/mixins/points/pointsRide'
import { carCostCenter } from './costCenter'

/** `UnusableCarReasonType` of an enterprise whose account is empty. */
const noBalance = 1

/** The first car form: a page of its own, with one cost centre in place of the cost fields. */
export function DidiFormPage() {
  const isBusiness = isBusinessBooking()
  const state = reactive({
    isInited: false,
    isUsable: true,
    DepartmentId: 0,
    DepartmentName: noDepartment,
  })
  const points = pointsRideMixin()
  const choices = carChoices({ isBusiness: () => isBusiness, namesRegulation: true, ask: () => ask(GetBookingInfos, { PayerType: 0 }) })
  const { info } = choices

  const NeedTravelForm = computed(() => (choices.isDidi ? choices.currentDidiType : choices.infoData)?.NeedTravelForm ?? 0)
  const isUseTravelForm = computed(() => {
    if (choices.isDidi) return NeedTravelForm.value > 0
    const { NeedTravelFormUseType: listed } = choices.infoData
    return (listed?.length ? listed : [useTypeKeys.business]).includes(choices.useTypeKey) && !choices.isAtWorkPlace
  })
  /** It says what a business ride needs, and the regulations do so for DiDi. */
  const isKnown = () => isBusiness && state.isInited && (!choices.isDidi || choices.didiUseTypeIsLoaded)
  const isTemporary = () => choices.useTypeKey === useTypeKeys.temporary
  const asksReason = computed(() => isTemporary() && !choices.isDidi)
  const applications = formApplications(choices, {
    NeedTravelForm: () => NeedTravelForm.value,
    isTemporary,
    kind: () => choices.useTypeKey,
    trip: () => isKnown() && isUseTravelForm.value
      ? { departDate: dateHelper.getCurrentTime('YYYY-M-D'), OrgCity: '', DstCity: '', IsAll: false }
      : undefined,
    request: ({ TravelDate }, trip) => ({ ...trip, TravelDate, OrgCity: undefined, DstCity: undefined }),
    matchIn: ([first]) => first,
    withoutMatch: () => [],
    tellMissing: Toast,
  })
  const cost = carCostCenter({
    applyId: () => isUseTravelForm.value ? applications.applyId.value : [],
    hasRow: () => !finance.isOpenFinanceSystem,
    isAsked: () => isKnown() && !applications.isFindingApplication.value,
  })
  const finance = financeCostBelongMixin({ productType: productTypeConfig.car, bookDepartmentId: () => undefined })
  const handOver = carHandOver(choices)
  underWayMixin(productTypeConfig.car)
  Object.assign(state, draft('department', () => pick(state, ['DepartmentId', 'DepartmentName']))())
  const openDepartments = pickerPage(departmentPicker, 'department', ({ selectId: DepartmentId, selectName: DepartmentName }) =>
    Object.assign(state, { DepartmentId, DepartmentName }))
  finance.restoreFinance(draft('finance', finance.financeChoices)())
  const isSingleDep = computed(() => choices.infoData.DepartmentInfoList?.length === 1)
  /** The button looks disabled. */
  const cptIsCanUse = computed(() => !state.isUsable || !choices.hasFewOrders || !choices.isCanUse || !choices.hasScene)

  onLoad(async () => {
    if (!isBusiness) points.getIntegralSummary()
    void locateRider().catch(() => {})
    await info.load()
  })

  watch(() => info.value, (data) => {
    if (!data) return
    state.isUsable = checkAbnormal(data)
    if (state.isInited) return
    state.isInited = true
    choices.start()
    choices.setPlatform(choosePlatform(choices.offered, globalData.platformType, data.DefaultSupplierType))
    choices.restore()
    const [department] = data.DepartmentInfoList ?? []
    if (isSingleDep.value) Object.assign(state, { DepartmentId: department?.DepartmentId, DepartmentName: department?.DepartmentName })
    finance.financeInit(data)
    handOver.startAnew()
  }, { flush: 'sync' })

  function checkUseType(useType: CarUseType) {
    if (mayChoose(useType.IsUsable, useType.UseTypeName)) choices.useTypeKey = useType.UseType
  }

  function checkDidiUseType(regulation: DidiRegulation) {
    if (mayChoose(regulation.IsUsable, regulation.RegulationName)) choices.didiRuleId = regulation.RegulationId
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

  const ride = () => [choices.platformType, choices.useTypeKey, choices.SceneType, choices.currentDidiType?.RegulationId]
  const { tap: submitOrder, isWaiting } = oneTap(ride, async (isMeant) => {
    const isKept = promise(() => ({
      手机号码: choices.contactPhone,
      ...isBusiness && {
        出差申请: isUseTravelForm.value ? applicationNames(applications.instanceList.value) : '',
        成本中心: cost.costCenter.value.CostCenterName,
        ...finance.financeCommitment(),
      },
    }), '用车')
    if (isBusiness && !await whenKnown(getPublicConfigSetting, () => true)) return
    if (isBusiness && choices.isDidi && !await choices.knowsRegulations()) return
    if (!await info.demand() || !await applications.demandApplication() || !await cost.proposal.demand()) return
    const isShort = !state.isUsable && choices.infoData.UnusableCarReasonType === noBalance
    const isComplete = isMeant() && isUnopposed(isBusiness && isShort && '您的公司账户余额不足，请充值后使用！')
      && state.isUsable && choices.hasFewOrders && choices.isCanUse
      && choices.checkPhone()
      && (!isBusiness || checkBusinessFields())
    if (!isComplete || !await isKept() || !isMeant()) return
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
    isTripAsked: tripHold(() => isBusiness && (choices.isFindingRules || applications.isFindingApplication.value)),
    asksReason,
    cptIsCanUse,
    failure: computed(() => state.isInited || info.isUnderWay ? undefined : info.failure),
    getBookingInfos: info.load,
    validateOrder: choices.setPlatform,
    checkUseType,
    checkDidiUseType,
    selectDep: () => openDepartments({ selectId: state.DepartmentId }),
    selectScene: (SceneType: number) => void (choices.SceneType = SceneType),
    checkLength,
    orderClick: handOver.orderClick,
    submitOrder,
    isWaiting,
  })
}
export type DidiFormRecord = ReturnType<typeof DidiFormPage>
