import { computed, reactive, ref, watch } from 'vue'
import { inChannel } from '@/common/channels'
import { productTypeConfig } from '@/common/products'
import { approvalFlowMixin } from '@/mixins/approvalFlow/approvalFlow'
import { ownApprovers } from '@/mixins/approvalFlow/ownApprovers'
import { costModuleMixin } from '@/mixins/costs/costModule'
import type { Applications } from './applications'
import type { Attribution } from './attribution'
import type { Booking } from './booking'
import { turn } from './entries'
import type { OverStandard } from './overStandard'
import { passes } from './passes'

interface Parts {
  booking: Booking
  applications: Applications
  attribution: Attribution
  overStandard: OverStandard
  finance: { isOpenFinanceSystem: boolean }
}

const orderApproval = 1

/** What an enterprise wants to know of a business trip: its cost fields and approvers, and that nothing is missing. */
export function travelInfoMixin({ booking, applications, attribution, overStandard, finance }: Parts) {
  const { generation } = booking
  const isHotel = booking.productType === productTypeConfig.hotel

  const keepsCostFields = isHotel && generation.staysKeepCostFields
  const usesCostFields = computed(() =>
    !!booking.isTravelBussiness && !attribution.isDiyProject && (keepsCostFields || !finance.isOpenFinanceSystem))
  const showsCostFields = computed(() =>
    usesCostFields.value && !inChannel('withoutCostCenters', booking.refId) && booking.simplePassengerList.length > 0)
  const costs = costModuleMixin({
    persons: () => showsCostFields.value ? booking.simplePassengerList : [],
    instanceList: () => applications.instanceList,
  })

  const showsDepartment = computed(() => isHotel || !generation.hidesDepartment || !booking.isNeedBookReason)

  const showApproval = ref(false)
  watch(
    () => overStandard.IsUseZorvelApproval
      && overStandard.validatePassengerList.some(one => generation.needsApproval(one, overStandard.isOver)),
    isNeeded => (showApproval.value = isNeeded || generation.keepsApproval),
    { flush: 'sync' },
  )
  const approvalProcess = approvalFlowMixin(() => ({
    isCreated: true,
    approvalOrderType: orderApproval,
    billType: booking.productType,
    ...booking.productType === productTypeConfig.flight && { isInternational: booking.isInternational },
    checkParam: { departmentId: showApproval.value ? attribution.bookDepartmentId : 0 },
  }), generation.approvalLook)
  const approvalerInited = computed(() => approvalProcess.status !== 'loading')

  booking.keep('approvers', ...ownApprovers(approvalProcess), turn.checked)

  const reasonGiven = () => generation.typesReason ? overStandard.overRuleReason.trim() : overStandard.overRuleData.Reason ?? ''
  const hasReason = () => passes(!overStandard.isOver || reasonGiven(), '请输入超规原因', '超规原因')

  /** A ticket can go without a department, unless approvers have to be found by it. */
  function hasDepartment() {
    const id = attribution.bookDepartmentId
    return attribution.awaitsDepartment() || passes(id || (id === null && !isHotel && !showApproval.value), '请选择所属部门', '预订部门')
  }

  // Approvers and cost fields that are still coming are waited for.
  const hasApprovers = () => !showApproval.value || !approvalerInited.value || !!approvalProcess.getApprovalerList(true)

  /** An enterprise that asks for a typed reason instead offers no row to choose one. */
  const hasApplication = () => !applications.showsTravelForm || applications.checkApplyForm()

  const hasCosts = () => costs.loading || costs.check()

  const isAttributed = () => hasCosts() && hasReason() && hasDepartment() && attribution.validateSubject() && hasApprovers()

  const checkTravelInfo = () => !booking.isTravelBussiness || (hasApplication() && isAttributed())

  /** For the order's request. Some channels send no cost centre. */
  function travelFields({ withoutCostCenter = false } = {}) {
    const { selectId = 0, selectType = 0, selectName = '' } = attribution.diySubjectCostCenter
    const hasCostCenter = booking.isTravelBussiness && !usesCostFields.value && !withoutCostCenter
    return {
      DepartmentId: attribution.bookDepartmentId,
      CostCenter: hasCostCenter ? { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName } : null,
      ...usesCostFields.value && { CostCenterListV2: costs.groups },
      BreakRuleMsg: overStandard.isOver ? reasonGiven() : '',
      SubjectName: attribution.checkSubject.SubjectName,
      IsCustomerPaid: attribution.diyPayType === 1,
      OtherReson: attribution.travelReason,
      ApprovalerInfos: showApproval.value ? approvalProcess.getApprovalerList() : null,
    }
  }

  return reactive({
    showsDepartment,
    showsCostFields,
    costs,
    showApproval,
    approvalProcess,
    approvalerInited,
    checkCostModuleRequire: hasCosts,
    checkTravelInfo,
    travelFields,
  })
}
