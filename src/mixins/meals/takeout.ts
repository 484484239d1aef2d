import { computed, reactive, toRefs, watch } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, onShow } from '@/kit/page'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { type MealBookingInfo, unusableReasons, WaimaiGetBookingInfo, WaimaiPresave } from '@/common/endpoints/meals/takeout'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import { inform, Toast } from '@/common/feedback'
import { isKnown, learn } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { checkPrivilegeStaff } from '@/common/members/memberExtras'
import { productTypeConfig } from '@/common/products'
import { failureText, refusalOf, refusalText } from '@/common/refusals'
import { $request, ask, GetResultState } from '@/common/request'
import { GetSettings, shownSettings, isPrivileged } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { pick } from '@/common/utils/pick'
import { applicationNames } from '@/mixins/applications/trips'
import { answerMixin } from '@/mixins/common/answer'
import { type Commitment, promise } from '@/mixins/common/commitment'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { noFinanceFields } from '@/mixins/orderForm/finance'
import { bookingValidationMixin } from '@/mixins/orderForm/v1/bookingValidation'
import { need } from '@/mixins/orderForm/applicationRules'
import { passes } from '@/mixins/orderForm/passes'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { mealApplicationsMixin } from './applications'
import { openMealPage } from './leaving'
import { purposesMixin } from './purposes'

const generations = {
  2: { refusalTitle: '', reloadsOnShow: true, blocksPrivate: true, knowsPrivilege: false },
  3: { refusalTitle: '提示', reloadsOnShow: false, blocksPrivate: false, knowsPrivilege: true },
}

const productType = productTypeConfig.takeout

/** Collects what the enterprise wants to know of a meal, saves it ahead, and opens the partner's ordering page. */
export function TakeoutPage(generation: keyof typeof generations) {
  const rules = generations[generation]
  const config = useConfigStore()
  const { MemberInfo: member, openFinanceSystem, needTravelForm = 0 } = GetSettings()
  const kit = bookingValidationMixin({ productType, isFinance: Number(openFinanceSystem) === 1, isChargedAsOne: true })
  kit.NeedTravelForm = needTravelForm
  /** What a business meal may be for, and what it has to name. */
  const permissions = memberAnswer(getCustomerIndexInfo, () => !!kit.isTravelBussiness)
  const switches = memberAnswer(getPublicConfigSetting, () => !!kit.isTravelBussiness)
  watch(() => shownSettings.value.openFinanceSystem, isOpen => (kit.isFinance = Number(isOpen) === 1))
  const purpose = purposesMixin(rules.refusalTitle)
  const { selectBusinessTrip, demandApplication, checkApplyForm } = mealApplicationsMixin(kit)
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const { submit } = submitMixin()
  const state = reactive({
    phone: '',
    /** The number is bound already. */
    phoneDisable: false,
    /** The service has answered: what it says decides which rows there are. */
    isDepartmentKnown: false,
    /** Why the department did not load. */
    departmentFailure: '',
  })
  /** What may be ordered, and what has not come to its end. */
  const info = answerMixin(() => ({}), async () => {
    const [reply] = await Promise.all([ask(WaimaiGetBookingInfo, {}), learn(getCustomerIndexInfo).catch(() => {})])
    if (reply && kit.isOpen()) takePermissions()
    if (reply && GetResultState(reply)) return reply.data
    if (kit.isOpen()) Toast(refusalText(refusalOf(reply), ''))
    throw reply ?? null
  }, { isOnDemand: true })
  const abOrderList = computed(() => info.last?.processOrderList ?? [])
  const obstacle = computed(() => {
    const { isUsable, unusableWaimaiReasonType: reason = -1 }: Partial<MealBookingInfo> = info.last ?? {}
    return !isUsable && Object.values(unusableReasons).includes(reason) ? reason : undefined
  })
  const isEnough = computed(() => obstacle.value !== unusableReasons.lowBalance)
  /** Nothing stands against a new order. */
  const isSubmit = computed(() => !abOrderList.value.length && (obstacle.value === undefined || !isEnough.value))

  const passengerList = [{ CustomerId: member?.MemberId, Id: 0, Name: member?.MemberName ?? '' }]
  const hasPrivilege = computed(() => rules.knowsPrivilege && isPrivileged())
  const needsApplication = computed(() => kit.NeedTravelForm === need.required)
  const showsApplication = computed(() => purpose.isOnTrip && (needsApplication.value
    || (hasPrivilege.value ? !!config.appConfig.privilegeStaffShowTravelForm : kit.NeedTravelForm > 0)))
  const instanceListForCost = computed(() => showsApplication.value ? kit.instanceList : [])
  const costs = costModuleMixin({
    persons: () => kit.isTravelBussiness && !kit.isFinance ? passengerList : [],
    instanceList: () => instanceListForCost.value,
  })

  // ---- loading

  kit.keep('phone', () => state.phone, phone => void (state.phoneDisable || (state.phone = phone)))
  kit.keep('purpose', () => pick(purpose, ['useTypeKey', 'useReason']), (kept) => {
    Object.assign(purpose, kept)
    purpose.initMethod()
  })
  kit.keep('costs', () => costs.changeData, costs.restore)

  onLoad(() => {
    void getCarDepartmentName()
    if (rules.knowsPrivilege) void checkPrivilegeStaff()
    if (!rules.reloadsOnShow) void info.load()
  })

  onShow(() => {
    // An unfinished order may have come to its end meanwhile.
    if (rules.reloadsOnShow || abOrderList.value.length) void info.load()
  })

  /** All that decides which rows there are. */
  const areRowsKnown = computed(() => state.isDepartmentKnown && !!(info.last || info.failure))
  watch(areRowsKnown, () => (kit.isLoaded = true), { flush: 'sync' })

  async function getCarDepartmentName() {
    const reply = await ask(getMyDepartmentsApi, {})
    if (!kit.isOpen()) return
    state.isDepartmentKnown = true
    state.departmentFailure = GetResultState(reply) ? '' : failureText(reply ?? null)
    if (state.departmentFailure) return Toast(refusalText(refusalOf(reply), ''))
    const { IsCanChange, DepartmentId = 0, DepartmentName } = reply?.Data ?? {}
    kit.isSingleDep = !IsCanChange
    if (DepartmentName && !kit.bookDepartmentId) Object.assign(kit, { DepartmentName, bookDepartmentId: DepartmentId })
  }

  watch(() => info.value, (data) => {
    if (!data || !kit.isOpen()) return
    if (data.phone) Object.assign(state, { phone: data.phone, phoneDisable: true })
    if (obstacle.value !== undefined) void inform(data.warningMsg ?? '')
    kit.financeInit(data)
  }, { flush: 'sync' })

  function retry() {
    state.departmentFailure = ''
    costs.retry()
    return Promise.all([switches.failure && switches.load(), getCarDepartmentName(), info.load()])
  }

  function takePermissions() {
    if (!isKnown(getCustomerIndexInfo)) return
    kit.NeedTravelForm = GetSettings().needTravelForm ?? 0
    purpose.initMethod()
    if (purpose.hasUseTypeSelect) return
    kit.isTravelBussiness = 0
  }

  // ---- ordering

  const isBlocked = computed(() =>
    kit.isTravelBussiness ? !isSubmit.value || !purpose.hasUseTypeSelect : rules.blocksPrivate && !isSubmit.value)

  function checkBalance() {
    if (!isEnough.value) void inform('您的公司账户余额不足，请充值后使用！')
    return isEnough.value
  }

  async function knowsRules() {
    const areNew = !isKnown(getCustomerIndexInfo)
    if (!await permissions.demand() || !await switches.demand()) return false
    if (areNew) takePermissions()
    return !!kit.isTravelBussiness
  }

  const commitment = (): Commitment => ({
    // The number that is bound may replace a typed one.
    手机号码: state.phone,
    ...kit.tripCommitment(),
    出差申请: applicationNames(instanceListForCost.value),
    ...costs.commitment(),
  })

  /** Whether all has come that may fill a row. */
  const demandRows = async () => (!showsApplication.value || await demandApplication())
    && await costs.demand()
    && await kit.demandAnswers()
    && kit.isOpen()

  const checkBusiness = async (isKept: () => Promise<boolean>) => await knowsRules()
    && await checkNeedBindALiPay()
    && !isBlocked.value
    && checkBalance()
    && await demandRows()
    && (!showsApplication.value || checkApplyForm())
    && kit.checkDepartment()
    && costs.check()
    && passes(!purpose.isOther || purpose.useReason, '请填写外卖事由')
    && kit.checkBeLongCanSubmit()
    && await isKept()

  const businessFields = () => ({
    DepartmentId: kit.bookDepartmentId,
    DepartmentLevel: 2,
    Reason: purpose.reason(),
    UseType: purpose.useTypeKey,
    ExternalBusinessOrderIds: showsApplication.value ? kit.applicationIds : [],
    CostCenterListV2: costs.groups,
    ...noFinanceFields,
    ...kit.financeFields(),
  })

  async function submitOrder() {
    if (!kit.isRestored() || !passes(state.phone, '请输入手机号')) return
    const isKept = promise(commitment, '点单')
    if (!(kit.isTravelBussiness ? await covering(() => checkBusiness(isKept)) : !isBlocked.value)) return
    const { isTravelBussiness: IsTravelBussiness } = kit
    const common = { Phone: state.phone, PayDomain: getCurrentWebsiteUrl(), IsTravelBussiness }
    const params = { ...common, ...IsTravelBussiness ? businessFields() : {} }
    let url = ''
    if (await submit(async () => ({ url } = (await $request({ apiName: WaimaiPresave, params })).data))) openMealPage(url)
    else if (url) Toast('您已离开页面，外卖尚未下单')
  }

  return reactive({
    ...toRefs(state),
    abOrderList,
    kit,
    purpose,
    costs,
    instanceListForCost,
    failure: computed(() => state.departmentFailure || (!info.isUnderWay && info.failure) || permissions.failure || switches.failure || ''),
    /** All rows are there, so that none pushes the button away. From then on the form stays. */
    isReady: computed<boolean>(wasReady => wasReady || (areRowsKnown.value && !costs.loading)),
    isBlocked,
    isApplicationOptional: computed(() => hasPrivilege.value && !needsApplication.value),
    showsApplication,
    getBookInfoAsync: info.load,
    retry,
    selectBusinessTrip,
    submitOrder,
    orderClick: openMealPage,
  })
}
export type Takeout = ReturnType<typeof TakeoutPage>
