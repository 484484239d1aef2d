import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { CreateTrevalApplyBill, getBudgetForTravellers, type TravellerBudget } from '@/common/endpoints/bills/create'
import type { TravelDetail } from '@/common/endpoints/bills/details'
import { queryTripTitleApi } from '@/common/endpoints/costs/tripTitles'
import { publicConfigKey } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { costCenterKinds } from '@/mixins/bills/fields/costCenter'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { costCenterMixin, costCenterPicker, nothingPicked, pickerPage } from '@/mixins/bills/form/pickers'
import { billSources } from '@/mixins/bills/page/sources'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'
import { passes } from '@/mixins/orderForm/passes'
import { companionsMixin } from './companions'
import { tripListMixin } from './tripList'
import { asEstimated, asSent, gapIn, storedTrips } from './trips'

/** Applies for a business trip. */
export function BillCreateTravelApplyPage() {
  const { MemberInfo, hideTravelBillInvoiceTitle = false } = GetSettings()
  const state = reactive({
    cityIsInput: false,
    InvoiceTitle: '',
    includeHotel: true,
    projectCenter: nothingPicked(),
    /** The department whose budget pays. */
    budgetDepartment: nothingPicked(),
    budgets: [] as TravellerBudget[],
  })
  useEntries({ outlivesLeaving: true }).keep(state, 'InvoiceTitle', 'includeHotel', 'projectCenter', 'budgetDepartment')
  const center = costCenterMixin({
    isAlwaysOpen: true,
    // The project's own line then offers no choice.
    chosen: item => item.selectType === costCenterKinds.project && (state.projectCenter = { ...item }),
  })
  const companions = companionsMixin()
  const trips = tripListMixin((): boolean => !!form.info.IsSelfDriving)
  const form = billFormMixin({
    module: 'classic',
    source: billSources.travel,
    amount: () => 1,
    prepare({ DepartmentList }) {
      const [only, second] = DepartmentList ?? []
      if (only && !second) state.budgetDepartment = { selectId: only.DepartmentId, selectName: only.DepartmentName }
      if (!trips.travelList.value.length) trips.addTravel()
    },
    beside: center.getCostCenter,
    prefill,
  })
  const isShowProject = computed(() => !!form.info.IsShowProject)
  // Until the enterprise has said otherwise.
  const IsShowEstimatedCost = computed(() => form.departmentList.length ? !!form.info.IsShowEstimatedCost : true)
  // Their lines show where the enterprise asks for them.
  const invoiceTitle = computed(() => hideTravelBillInvoiceTitle ? '' : state.InvoiceTitle)
  const budgetDepartment = computed(() => form.info.IsShowBudgetDepartment ? state.budgetDepartment : nothingPicked())
  /** A cost centre that is a project leaves no other to choose. */
  const isProjectFixed = computed(() => center.costCenter.value.selectType === costCenterKinds.project)

  function prefill(bill: TravelDetail): void {
    trips.setTrips(storedTrips(bill))
    companions.setPeers(bill.PeerList ?? [])
    center.prefillCostCenter(bill)
    const { ProjectId: selectId, ProjectName: selectName } = bill.ProjectInfo ?? {}
    if (selectId) state.projectCenter = { selectId, selectName, selectType: costCenterKinds.project }
    else if (isShowProject.value && isProjectFixed.value) state.projectCenter = { ...center.costCenter.value }
    state.budgetDepartment = { selectId: bill.BudgetDepartmentId ?? 0, selectName: bill.BudgetDepartmentName ?? '' }
  }

  onLoad(async () => {
    const titles = (await $request({ apiName: queryTripTitleApi }).catch(() => undefined))?.data
    if (titles?.length === 1) state.InvoiceTitle ||= titles[0]!
  })
  onLoad(async () => (state.cityIsInput = await GetEnterpriseConfig(publicConfigKey.travelBillCityIsInput)))
  useEntries().onChoiceEvent('selectInvoiceTitle', title => (state.InvoiceTitle = title))

  const openProjects = pickerPage('/components/costCenter', 'projectCenter', item => (state.projectCenter = item))
  const openBudgets = pickerPage(costCenterPicker, 'costTepItem', item => (state.budgetDepartment = item))

  const estimating = submitMixin()
  /** Whether there is a new estimate to show. */
  async function getBudgetDetail() {
    const travels = trips.travelList.value
    if (!passes(travels.length, '请先设置行程数据')) return false
    if (!travels.every((trip, index) => passes(!gapIn(trip), `请先完善行程(${index + 1})信息`, `行程(${index + 1})`, gapIn(trip)!))) return false
    const params = {
      travelInfos: travels.map(asEstimated),
      travelPassengers: [
        ...MemberInfo ? [{ passengerName: MemberInfo.CustomerName ?? MemberInfo.MemberName, customerId: MemberInfo.MemberId }] : [],
        ...companions.peerList.value.map(({ PeerName, PeerId }) => ({ passengerName: PeerName, customerId: PeerId })),
      ],
      includeHotel: state.includeHotel,
      budgetDepartmentId: budgetDepartment.value.selectId || null,
    }
    return estimating.submit(async () => {
      state.budgets = (await $request({ apiName: getBudgetForTravellers, params })).data?.travellerBudgetInfos ?? []
    })
  }

  const submitApply = () => form.submitBill({
    check: () => form.has.remark('请输入出差事由')
      && passes(trips.travelList.value.length, '请先设置行程数据')
      && trips.checkTrips()
      && passes(hideTravelBillInvoiceTitle || invoiceTitle.value, '请选择开票单位', '开票单位')
      && passes(IsShowEstimatedCost.value || center.costCenter.value.selectId, '请选择成本中心', '成本中心')
      && passes(!isShowProject.value || state.projectCenter.selectId, '请选择项目中心', '项目中心')
      && form.has.department()
      && passes(!form.info.IsShowBudgetDepartment || budgetDepartment.value.selectId! > 0, '请选择费用部门', '费用部门'),
    async send(ApprovalerInfos) {
      const params = {
        ...form.billFields(),
        CostCenter: center.sentCostCenter(),
        ProjectId: isShowProject.value ? state.projectCenter.selectId! : 0,
        Trevals: trips.travelList.value.map(asSent),
        PeerList: companions.peerList.value,
        IsEstimatedCostIncludeHotel: IsShowEstimatedCost.value && state.includeHotel,
        BudgetDepartmentId: budgetDepartment.value.selectId ?? 0,
        BudgetDepartmentName: budgetDepartment.value.selectName ?? '',
        IsNeedCostCenter: !IsShowEstimatedCost.value,
        InvoiceTitle: invoiceTitle.value,
        ApprovalerInfos,
      }
      return (await $request({ apiName: CreateTrevalApplyBill, params })).Result.BillSerialNo
    },
  })

  return reactive({
    ...toRefs(form),
    ...center,
    ...companions,
    ...trips,
    ...toRefs(state),
    hideTravelBillInvoiceTitle,
    isShowProject,
    IsShowEstimatedCost,
    isProjectFixed,
    checkInvoiceTitle: () => navigateTo('/pages/bill/invoiceTitle', { InvoiceTitle: state.InvoiceTitle }),
    // Beside a line of its own for the project, the cost centre is a department.
    checkCostCenter: () => center.checkCostCenter({ type: isShowProject.value ? costCenterKinds.department : 0 }),
    checkProject: () => openProjects(state.projectCenter, { type: costCenterKinds.project }),
    checkBudgetDepartment: () => openBudgets(state.budgetDepartment, { type: 3 }),
    getBudgetDetail,
    submitApply,
  })
}
