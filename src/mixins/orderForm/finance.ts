import { computed, reactive, shallowRef } from 'vue'
import { onLoad, onShow, pages, usePage } from '@/kit/page'
import type { FinanceReason } from '@/common/endpoints/costs/financeReasons'
import { type CostBelonging, FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import type { FinanceCheckInfo } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { answerMixin } from '@/mixins/common/answer'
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

const readPicked = () => pick(GetSettings(), ['FinanceReason', 'travelCost', 'financeProject', 'financeDepItem'])

/** Of an order whose form shows no finance rows. */
export const noFinanceFields = { ConsumeReasonsId: 0, ProjectCentreId: 0, CostBelongInfo: { DepartmentId: 0, CostProjectId: 0 } }

interface FinanceForm {
  productType: number
  bookDepartmentId(): number | null | undefined
  /** Where the cost belongs is asked only while the enterprise wants rows for it. */
  needsRows?: boolean
}

/** Where the cost belongs, for enterprises that book through their finance system. Pickers leave the choices in the settings. */
export function financeCostBelongMixin(form: FinanceForm) {
  const page = usePage()
  const isOpenFinanceSystem = computed(() => Number(shownSettings.value.openFinanceSystem) === 1)
  /** The rules that come with the booking information. */
  const info = shallowRef<FinanceCheckInfo | null>()
  const rules = computed(() => (isOpenFinanceSystem.value && info.value?.FinanceConfig) || undefined)
  const needTripReason = computed(() => rules.value?.needTripReason === 1)
  const IsProjectCenterRequired = computed(() => !!rules.value && !!info.value?.IsProjectCenterRequired)
  const belongingConfig = computed(() => rules.value?.costBelongConfigs ?? [])
  const costBelongDepartRule = computed(() => rules.value?.costBelongDepartRule ?? 0)

  /** As the pickers have left them, without what follows from the project centre. */
  const picked = shallowRef<Partial<ReturnType<typeof readPicked>>>({})
  const checkFinanceReason = computed((): Partial<FinanceReason> => picked.value.FinanceReason ?? {})
  const checkCostcenterPorject = computed((): PickedItem => picked.value.travelCost ?? {})

  /** The department and the project that follow from the booker's department and the project centre. */
  const costBelonging = answerMixin(
    () => {
      const [bookMemberDepartId, projectId] = [form.bookDepartmentId(), checkCostcenterPorject.value.selectId]
      const isAsked = isOpenFinanceSystem.value && (!form.needsRows || belongingConfig.value.length)
      return isAsked && bookMemberDepartId && projectId
        ? { bookMemberDepartId, projectId, businessType: form.productType }
        : undefined
    },
    params => $request({ apiName: FinanceCostBelongInfo, params, config: { notNeedAbort: true } }).then(({ Data }) => Data, (refusal) => {
      // Not every form has a row for it. Whoever needs an answer that was lost is told then.
      if (refusal && pages.includes(page)) Toast(refusalText(refusal))
      throw refusal
    }),
    { row: '费用归属' },
  )
  const financeCostBelong = computed((): CostBelonging => costBelonging.value ?? { departCanEdit: 1, projectFollowProjectCenter: 0 })
  const checkFinanceProject = computed((): PickedItem =>
    financeCostBelong.value.projectFollowProjectCenter === 1 ? checkCostcenterPorject.value : picked.value.financeProject ?? {})
  const checkFinanceDepartment = computed((): PickedItem => {
    const { departId, departName, departCanEdit, multiConsumerDepart } = financeCostBelong.value
    const own = picked.value.financeDepItem ?? {}
    if (departCanEdit && own.selectId) return own
    // The departments of all who travel bear it, so there is none to choose.
    if (multiConsumerDepart) return { selectId: departId, selectName: rules.value?.consumeMemberDepartDesc }
    return departId ? { selectId: departId, selectName: departName } : own
  })

  const takeChoices = () => void (picked.value = readPicked())
  onShow(() => {
    takeChoices()
    if (!costBelonging.failure) return
    costBelonging.outdate()
    void costBelonging.load()
  })

  function createdHandle() {
    dropFinanceChoices()
    takeChoices()
  }
  onLoad(createdHandle)

  function restoreFinance(choices: typeof picked.value) {
    changeSettings(choices)
    takeChoices()
  }

  /** For a form that was reloaded under a picker, before its load drops what that has left. */
  const withPicked = (kept: typeof picked.value) =>
    ({ ...kept, ...Object.fromEntries(Object.entries(readPicked()).filter(([, choice]) => choice && Object.keys(choice).length)) })

  const hasDepartment = () => checkFinanceDepartment.value.selectId || financeCostBelong.value.multiConsumerDepart
  const followsRule = ({ rangeValue }: { rangeValue: number }) =>
    passes(rangeValue !== 1 || hasDepartment() || costBelongDepartRule.value, '请选择费用归属部门', '费用归属部门')
    && passes(rangeValue !== 2 || checkFinanceProject.value.selectId, '请选择费用归属项目', '费用归属项目')

  /** All that a form can demand which has no rows for the cost's department and project. */
  const checkReasonAndCentre = () =>
    passes(!needTripReason.value || checkFinanceReason.value.id, '请选择消费事由', '消费事由')
    && passes(!IsProjectCenterRequired.value || checkCostcenterPorject.value.selectId, '请选择项目中心', '项目中心')

  const checkBeLongCanSubmit = () => checkReasonAndCentre() && belongingConfig.value.every(followsRule)

  /** What an order tells the finance system. */
  const financeFields = () => ({
    ConsumeReasonsId: checkFinanceReason.value.id ?? 0,
    ProjectCentreId: checkCostcenterPorject.value.selectId ?? 0,
    CostBelongInfo: { DepartmentId: checkFinanceDepartment.value.selectId ?? 0, CostProjectId: checkFinanceProject.value.selectId ?? 0 },
  })

  return reactive({
    isOpenFinanceSystem,
    needTripReason,
    IsProjectCenterRequired,
    belongingConfig,
    costBelongDepartRule,
    checkFinanceReason,
    checkCostcenterPorject,
    checkFinanceProject,
    checkFinanceDepartment,
    costBelonging,
    financeCostBelong,
    createdHandle,
    financeInit: (booking: { FinanceCheckInfo?: FinanceCheckInfo | null }) => void (info.value = booking.FinanceCheckInfo),
    checkReasonAndCentre,
    checkBeLongCanSubmit,
    financeFields,
    financeChoices: () => picked.value,
    restoreFinance,
    withPicked,
  })
}
export type Finance = ReturnType<typeof financeCostBelongMixin>
