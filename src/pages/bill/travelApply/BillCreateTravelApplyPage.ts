import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { CreateTrevalApplyBill, getBudgetForTravellers, type TravellerBudget } from '@/common/endpoints/bills/create'
import type { TravelDetail } from '@/common/endpoints/bills/details'
import { queryTripTitleApi } from '@/common/endpoints/costs/tripTitles'
import { publicConfigKey } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { costCenterKinds } from '@/mixins/bills/fields/costCenter'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { costCenterMixin, nothingPicked } from '@/mixins/bills/form/pickers'
import { billSources } from '@/mixins/bills/page/sources'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'
import { passes } from '@/mixins/orderForm/passes'
import { costCenterPicker, ownCostCenterPicker, type PickedItem } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { companionsMixin } from './companions'
import { tripListMixin } from './tripList'
import { asEstimated, asSent, gapIn, storedTrips } from './trips'

/** Applies for a business trip. */
export function BillCreateTravelApplyPage() {
  const { MemberInfo } = GetSettings()
  const switches = memberAnswer(getPublicConfigSetting)
  const hideTravelBillInvoiceTitle = computed(() => !!shownSettings.value.hideTravelBillInvoiceTitle)
  const state = reactive({
    cityIsInput: false,
    ownTitle: '',
    includeHotel: true,
    ownProject: nothingPicked(),
    /** The department whose budget pays. */
    ownBudget: nothingPicked(),
    budgets: [] as TravellerBudget[],
  })
  useEntries({ outlivesLeaving: true }).keep(state, 'ownTitle', 'includeHotel', 'ownProject', 'ownBudget')
  const center = costCenterMixin({ isAlwaysOpen: true, isNeeded: () => !IsShowEstimatedCost.value })
  const companions = companionsMixin()
  const trips = tripListMixin((): boolean => !!form.info.value?.IsSelfDriving)
  const form = billFormMixin({
    module: 'classic',
    source: billSources.travel,
    amount: () => 1,
    commitment: () => ({ ...center.promisedCenter(), 开票单位: InvoiceTitle.value }),
    prefill,
  })
  const isShowProject = computed(() => !!form.info.value?.IsShowProject)
  // Until the enterprise has said otherwise.
  const IsShowEstimatedCost = computed(() => form.info.value?.IsShowEstimatedCost ?? !form.info.value)
  /** A cost centre that is a project leaves no other to choose. */
  const isProjectFixed = computed(() => center.costCenter.value.selectType === costCenterKinds.project)
  const projectCenter = computed(() => isProjectFixed.value ? center.costCenter.value : state.ownProject)

  // Their lines show where the enterprise asks for them.
  const titles = answerMixin(() => hideTravelBillInvoiceTitle.value ? undefined : 0, async () =>
    (await $request({ apiName: queryTripTitleApi })).data ?? [], { row: '开票单位' })
  const InvoiceTitle = computed(() => {
    const [only, second] = titles.value ?? []
    return hideTravelBillInvoiceTitle.value ? '' : state.ownTitle || (!second && only) || ''
  })
  const budgetDepartment = computed((): PickedItem => {
    if (!form.info.value?.IsShowBudgetDepartment) return nothingPicked()
    if (state.ownBudget.selectId || !form.isSingleDep) return state.ownBudget
    return { selectId: form.departmentList[0]!.DepartmentId, selectName: form.departmentList[0]!.DepartmentName }
  })

  function prefill(bill: TravelDetail): void {
    trips.setTrips(storedTrips(bill))
    companions.setPeers(bill.PeerList ?? [])
    center.prefillCostCenter(bill)
    const { ProjectId: selectId, ProjectName: selectName } = bill.ProjectInfo ?? {}
    if (selectId) state.ownProject = { selectId, selectName, selectType: costCenterKinds.project }
    state.ownBudget = { selectId: bill.BudgetDepartmentId ?? 0, selectName: bill.BudgetDepartmentName ?? '' }
  }

  onLoad(async () => (state.cityIsInput = await GetEnterpriseConfig(publicConfigKey.travelBillCityIsInput)))

  const openTitles = pickerPage<string>('/pages/bill/invoiceTitle', 'invoiceTitle', title => (state.ownTitle = title))
  const openProjects = pickerPage(ownCostCenterPicker, 'project', item => (state.ownProject = item))
  const openBudgets = pickerPage(costCenterPicker, 'budget', item => (state.ownBudget = item))

  const estimating = submitMixin()
  /** Whether there is a new estimate to show. */
  async function getBudgetDetail() {
    const travels = trips.travelList.value
    if (!passes(travels.length, '请先设置行程数据')) return false
    if (!travels.every((trip, index) => passes(!gapIn(trip), `请先完善行程(${index + 1})信息`, `行程(${index + 1})`, gapIn(trip)!))) return false
    if (!await trips.knowsCities()) return false
    const params = {
      travelInfos: travels.map(asEstimated),
      travelPassengers: [
        ...MemberInfo ? [{ passengerName: MemberInfo.CustomerName || MemberInfo.MemberName, customerId: MemberInfo.MemberId }] : [],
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
    check: async () => form.has.remark('请输入出差事由')
      && passes(trips.travelList.value.length, '请先设置行程数据')
      && trips.checkTrips()
      && await trips.knowsCities()
      && await switches.demand()
      && (!!InvoiceTitle.value || await titles.demand())
      && passes(hideTravelBillInvoiceTitle.value || InvoiceTitle.value, '请选择开票单位', '开票单位')
      && await form.info.demand()
      && await center.hasCostCenter()
      && passes(!isShowProject.value || projectCenter.value.selectId, '请选择项目中心', '项目中心')
      && await form.has.department()
      && passes(!form.info.value?.IsShowBudgetDepartment || budgetDepartment.value.selectId! > 0, '请选择费用部门', '费用部门'),
    async send(ApprovalerInfos) {
      const params = {
        ...form.billFields(),
        CostCenter: center.sentCostCenter(),
        ProjectId: isShowProject.value ? projectCenter.value.selectId! : 0,
        Trevals: trips.travelList.value.map(asSent),
        PeerList: companions.peerList.value,
        IsEstimatedCostIncludeHotel: IsShowEstimatedCost.value && state.includeHotel,
        BudgetDepartmentId: budgetDepartment.value.selectId ?? 0,
        BudgetDepartmentName: budgetDepartment.value.selectName ?? '',
        IsNeedCostCenter: !IsShowEstimatedCost.value,
        InvoiceTitle: InvoiceTitle.value,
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
    InvoiceTitle,
    projectCenter,
    budgetDepartment,
    hideTravelBillInvoiceTitle,
    isShowProject,
    IsShowEstimatedCost,
    isProjectFixed,
    checkInvoiceTitle: () => openTitles(InvoiceTitle.value),
    // Beside a line of its own for the project, the cost centre is a department.
    checkCostCenter: () => center.checkCostCenter({ type: isShowProject.value ? costCenterKinds.department : 0 }),
    checkProject: () => openProjects(projectCenter.value, { type: costCenterKinds.project }),
    checkBudgetDepartment: () => openBudgets(budgetDepartment.value, { type: 3 }),
    getBudgetDetail,
    submitApply,
  })
}
