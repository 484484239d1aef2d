import { computed, reactive, shallowRef, toRefs } from 'vue'
import { navigateTo, onLoad, onShow } from '@/kit/page'
import { inChannel } from '@/common/channels'
import type { FinanceReason } from '@/common/endpoints/costs/financeReasons'
import { type CostBelonging, FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import type { FinanceCheckInfo } from '@/common/endpoints/orderForm/types'
import { Loading } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { loadingMixin } from '@/mixins/common/pageRequests'
import type { PickedItem } from '@/mixins/pickers/department'
import { passes } from './passes'

declare module '@/common/settings' {
  interface Settings {
    /** The project centre, and the project to which the cost belongs. */
    travelCost?: PickedItem
    financeProject?: PickedItem
  }
}

/** What was chosen for another trip. */
export const dropFinanceChoices = () => changeSettings({ FinanceReason: {}, travelCost: {}, financeProject: {}, financeDepItem: {} })

/** Where the cost belongs, for enterprises that book through their finance system. Pickers leave the choices in the settings. */
export function financeCostBelongMixin(form: { productType: number, bookDepartmentId(): number | null | undefined }) {
  const { hideLoading } = loadingMixin()
  const state = reactive({
    checkFinanceReason: {} as Partial<FinanceReason>,
    checkCostcenterPorject: {} as PickedItem,
    checkFinanceProject: {} as PickedItem,
    checkFinanceDepartment: {} as PickedItem,
    financeCostBelong: { departCanEdit: 1, projectFollowProjectCenter: 0 } as CostBelonging,
  })
  const isOpenFinanceSystem = computed(() => Number(shownSettings.value.openFinanceSystem) === 1)
  /** The rules that come with the booking information. */
  const info = shallowRef<FinanceCheckInfo | null>()
  const rules = computed(() => (isOpenFinanceSystem.value && info.value?.FinanceConfig) || undefined)
  const needTripReason = computed(() => rules.value?.needTripReason === 1)
  const IsProjectCenterRequired = computed(() => !!rules.value && !!info.value?.IsProjectCenterRequired)
  const belongingConfig = computed(() => rules.value?.costBelongConfigs ?? [])
  const costBelongDepartRule = computed(() => rules.value?.costBelongDepartRule ?? 0)
  onLoad(() => void dropFinanceChoices())

  const readPicked = () => pick(GetSettings(), ['FinanceReason', 'travelCost', 'financeProject', 'financeDepItem'])
  /** As the pickers have left them, without what follows from the project centre. */
  let picked: Partial<ReturnType<typeof readPicked>> = {}

  function takeChoices() {
    picked = readPicked()
    const { FinanceReason, travelCost, financeProject, financeDepItem } = picked
    state.checkFinanceReason = FinanceReason ?? {}
    state.checkCostcenterPorject = travelCost ?? {}
    state.checkFinanceProject = financeProject ?? {}
    state.checkFinanceDepartment = financeDepItem ?? {}
    return getFinanceDepartment()
  }
  onShow(takeChoices)

  function restoreFinance(choices: typeof picked) {
    changeSettings(choices)
    void takeChoices()
  }

  /** The department and the project that follow from the booker's department and the project centre. */
  async function getFinanceDepartment() {
    const bookMemberDepartId = form.bookDepartmentId()
    const projectId = state.checkCostcenterPorject.selectId
    if (!bookMemberDepartId || !projectId) return
    Loading()
    const params = { bookMemberDepartId, projectId, businessType: form.productType }
    const { Data } = await $request({ apiName: FinanceCostBelongInfo, params })
    hideLoading()
    if (Data.projectFollowProjectCenter === 1) state.checkFinanceProject = state.checkCostcenterPorject
    // It comes on every return to the form, also from the page on which the booker has just chosen another department.
    const isOwnChoice = Data.departCanEdit && picked.financeDepItem?.selectId
    if (Data.departId && !isOwnChoice) state.checkFinanceDepartment = { selectId: Data.departId, selectName: Data.departName }
    state.financeCostBelong = Data
  }

  const followsRule = ({ rangeValue }: { rangeValue: number }) =>
    passes(rangeValue !== 1 || state.checkFinanceDepartment.selectId || costBelongDepartRule.value, '请选择费用归属部门', '费用归属部门')
    && passes(rangeValue !== 2 || state.checkFinanceProject.selectId, '请选择费用归属项目', '费用归属项目')

  /** All that a form can demand which has no rows for the cost's department and project. */
  const checkReasonAndCentre = () =>
    passes(!needTripReason.value || state.checkFinanceReason.id, '请选择消费事由', '消费事由')
    && passes(!IsProjectCenterRequired.value || state.checkCostcenterPorject.selectId, '请选择项目中心', '项目中心')

  const checkBeLongCanSubmit = () => checkReasonAndCentre() && belongingConfig.value.every(followsRule)

  /** What an order tells the finance system. */
  const financeFields = () => ({
    ConsumeReasonsId: state.checkFinanceReason.id ?? 0,
    ProjectCentreId: state.checkCostcenterPorject.selectId ?? 0,
    CostBelongInfo: { DepartmentId: state.checkFinanceDepartment.selectId ?? 0, CostProjectId: state.checkFinanceProject.selectId ?? 0 },
  })

  return reactive({
    ...toRefs(state),
    createdHandle: dropFinanceChoices,
    isOpenFinanceSystem,
    needTripReason,
    IsProjectCenterRequired,
    belongingConfig,
    costBelongDepartRule,
    consumeMemberDepartDesc: computed(() => rules.value?.consumeMemberDepartDesc ?? ''),
    financeInit: (booking: { FinanceCheckInfo?: FinanceCheckInfo | null }) => void (info.value = booking.FinanceCheckInfo),
    getFinanceDepartment,
    checkReasonAndCentre,
    checkBeLongCanSubmit,
    financeFields,
    financeChoices: () => picked,
    restoreFinance,
  })
}

interface FormQuery {
  /** Of the page that asks: it decides which flight form opens. */
  generation: 2 | 3
  /** Flights: 0 one way, 2 there and back. */
  lineType?: number
  ispoint?: number
  isInternational?: boolean
  /** Trains. */
  bookType?: number
}

/** Opens the order form of a product that has just been chosen. Rides and meals have none. */
export function toNewerOrderForm(productType: number, { generation, lineType = 0, ispoint = 0, isInternational, bookType = 0 }: FormQuery) {
  const query = { ispoint, isInternational: isInternational ? 1 : 0 }
  if (productType === productTypeConfig.hotel) {
    const isLite = inChannel('firstHotelForm')
    navigateTo(isLite ? '/pages/hotel/writeOrder/writeOrder' : '/pages/product2.0/hotel/writeOrder/writeOrder', query)
  }
  else if (productType === productTypeConfig.flight) {
    navigateTo(`/pages/product${generation}.0/flight/writeOrder/writeOrder`, { lineType, ...query })
  }
  else if (productType === productTypeConfig.train) {
    navigateTo('/pages/product3.0/train/writeOrder/writeOrder', { ...query, bookType: generation === 2 ? bookType : undefined })
  }
}
