import { computed, reactive, shallowRef } from 'vue'
import { onShow, pages, usePage } from '@/kit/page'
import type { FinanceReason } from '@/common/endpoints/costs/financeReasons'
import { type CostBelonging, FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import type { FinanceCheckInfo } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { type Settings, shownSettings } from '@/common/settings'
import { costCenterKinds } from '@/mixins/bills/fields/costCenter'
import { answerMixin } from '@/mixins/common/answer'
import type { Commitment } from '@/mixins/common/commitment'
import { costCenterPicker, type PickedItem, reasonPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { passes } from './passes'

/** What the user has chosen on the pickers, without what follows from the project centre. */
export interface FinanceChoices {
  /** Those of another enterprise mean nothing here. */
  enterprise?: Settings['EnterpriseId']
  reason?: FinanceReason
  center?: PickedItem
  department?: PickedItem
  project?: PickedItem
}

/** Of an order whose form shows no finance rows. */
export const noFinanceFields = { ConsumeReasonsId: 0, ProjectCentreId: 0, CostBelongInfo: { DepartmentId: 0, CostProjectId: 0 } }

interface FinanceForm {
  productType: number
  bookDepartmentId(): number | null | undefined
  /** Where the cost belongs is asked only while the enterprise wants rows for it. */
  needsRows?: boolean
  /** There is no row to choose the cost's department: only the service can tell it. */
  lacksDepartmentRow?: boolean
}

/** Where the cost belongs, for enterprises that book through their finance system. */
export function financeCostBelongMixin(form: FinanceForm) {
  const page = usePage()
  const isOpenFinanceSystem = computed(() => Number(shownSettings.value.openFinanceSystem) === 1)
  /** The rules that come with the booking information. */
  const info = shallowRef<FinanceCheckInfo | null>()
  const rules = computed(() => (isOpenFinanceSystem.value && info.value?.FinanceConfig) || undefined)
  const needTripReason = computed(() => rules.value?.needTripReason === 1)
  const IsProjectCenterRequired = computed(() => !!rules.value && !!info.value?.IsProjectCenterRequired)
  const belongingConfig = computed(() => rules.value?.costBelongConfigs ?? [])
  /** Whether a ride can't be booked without its rows. */
  const isFinanceAsking = computed(() => needTripReason.value || IsProjectCenterRequired.value || belongingConfig.value.length > 0)
  const costBelongDepartRule = computed(() => rules.value?.costBelongDepartRule ?? 0)
  const needsDepartment = () =>
    !costBelongDepartRule.value && belongingConfig.value.some(({ rangeValue }) => rangeValue === costCenterKinds.department)

  const own = shallowRef<FinanceChoices>({})
  const enterprise = () => shownSettings.value.EnterpriseId
  const picked = computed(() => own.value.enterprise === enterprise() ? own.value : {})
  const pick = (choice: FinanceChoices) => void (own.value = { ...picked.value, ...choice, enterprise: enterprise() })
  const checkFinanceReason = computed((): Partial<FinanceReason> => picked.value.reason ?? {})
  const checkCostcenterPorject = computed((): PickedItem => picked.value.center ?? {})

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
      if (refusal && pages.includes(page)) Toast(refusalText(refusal, ''))
      throw refusal
    }),
    form.lacksDepartmentRow ? { row: '项目中心', neededIf: needsDepartment } : { row: '费用归属' },
  )
  const financeCostBelong = computed((): CostBelonging => costBelonging.value ?? { departCanEdit: 1, projectFollowProjectCenter: 0 })
  /** Until the answer has come, nobody knows whether his own choice holds. */
  const ownBearers = computed(() => costBelonging.isUnderWay && !costBelonging.value ? {} : picked.value)
  const checkFinanceProject = computed((): PickedItem =>
    financeCostBelong.value.projectFollowProjectCenter === 1 ? checkCostcenterPorject.value : ownBearers.value.project ?? {})
  const checkFinanceDepartment = computed((): PickedItem => {
    const { departId, departName, departCanEdit, multiConsumerDepart } = financeCostBelong.value
    const chosen = ownBearers.value.department ?? {}
    if (departCanEdit && chosen.selectId) return chosen
    // The departments of all who travel bear it, so there is none to choose.
    if (multiConsumerDepart) return { selectId: departId, selectName: rules.value?.consumeMemberDepartDesc }
    return departId ? { selectId: departId, selectName: departName } : chosen
  })

  onShow(() => {
    if (!costBelonging.failure) return
    void costBelonging.renew()
  })

  const openReasons = pickerPage<FinanceReason>(reasonPicker, 'reason', reason => pick({ reason }))
  const openCenters = pickerPage(costCenterPicker, 'projectCenter', center => pick({ center }))
  const openDepartments = pickerPage(costCenterPicker, 'financeDepartment', department => pick({ department }))
  const openProjects = pickerPage(costCenterPicker, 'financeProject', project => pick({ project }))
  const { department, project } = costCenterKinds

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

  /** What a tap commits him to that may follow from an answer, by the rows that the enterprise wants. */
  const financeCommitment = (): Commitment => Object.fromEntries(belongingConfig.value.map(({ rangeValue }) => rangeValue === department
    ? ['费用归属部门', checkFinanceDepartment.value.selectName]
    : ['费用归属项目', checkFinanceProject.value.selectName]))

  return reactive({
    isOpenFinanceSystem,
    needTripReason,
    IsProjectCenterRequired,
    belongingConfig,
    isFinanceAsking,
    costBelongDepartRule,
    checkFinanceReason,
    checkCostcenterPorject,
    checkFinanceProject,
    checkFinanceDepartment,
    costBelonging,
    financeCostBelong,
    financeInit: (booking: { FinanceCheckInfo?: FinanceCheckInfo | null }) => void (info.value = booking.FinanceCheckInfo),
    checkReasonAndCentre,
    checkBeLongCanSubmit,
    financeFields,
    financeCommitment,
    financeChoices: () => own.value,
    restoreFinance: (choices: FinanceChoices = {}) => void (own.value = choices),
    chooseFinanceReason: () =>
      openReasons(picked.value.reason, { productType: form.productType, checkReasonId: checkFinanceReason.value.id ?? 0 }),
    chooseProjectCenter: () => openCenters(picked.value.center, { financeType: project, isSelf: 1 }),
    chooseFinanceDepartment: () =>
      openDepartments(picked.value.department, { financeType: department, isSelf: Number(costBelongDepartRule.value === 0) }),
    chooseFinanceProject: () => openProjects(picked.value.project, { financeType: project }),
  })
}
export type Finance = ReturnType<typeof financeCostBelongMixin>
