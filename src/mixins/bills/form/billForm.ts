import { computed, reactive, ref, toRefs, watch } from 'vue'
import { currentPage, onLoad, redirectTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import type { ApprovalerInfos } from '@/common/endpoints/approval/flow'
import type { PayingUnit } from '@/common/endpoints/bills/accounts'
import type { BillCommonInfo } from '@/common/endpoints/bills/create'
import type { BillDetail, LoanDetail } from '@/common/endpoints/bills/details'
import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import type { Department } from '@/common/endpoints/enterprise/costCenters'
import { Loading } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { approvalFlowMixin } from '@/mixins/approvalFlow/approvalFlow'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { loadingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { departmentPicker } from '@/mixins/pickers/department'
import { asCollectionAccount } from '../accounts/handOver'
import { type BillSource, fetchBill } from '../page/sources'
import { keepApprovers } from './keptApprovers'
import { type FormModule, formModules, type ModuleName } from './modules'
import { payeeMixin } from './payee'
import { pickerPage } from './pickers'

/** What the form asks of the page of one type of bill. */
export interface BillFormHost<Detail extends BillDetail> {
  module: ModuleName
  /** The type of bill, and where one that is resubmitted is read. */
  source: BillSource<Detail>
  /** The sum by which the approvers are found. First read at load. */
  amount(): string | number
  /** After the common information, and before a stored bill is fetched. */
  prepare?(info: BillCommonInfo): unknown
  /** Loads beside that chain. */
  beside?(): Promise<unknown>
  /** For a resubmission; description, department, paying unit and pictures are taken already. */
  prefill(bill: Detail): void
}

export interface Submission {
  /** Tells the user of the first thing that is missing. */
  check(): boolean
  /** Creates the bill, and gives its number. */
  send(ApprovalerInfos: ApprovalerInfos | null): Promise<string>
}

const travelApplication = 1
/** The classic list of bills has none. */
const travelList = '/pages/my/tripApplicationList/index'

const noDepartment = { DepartmentId: 0, DepartmentName: '请选择所在部门' }
const noPayer = { Id: 0, CETNCompanyName: '请选择付款单位', CETNComapnyTaxNum: '', CETNEnterpriseId: 0 }

/** What all forms on which a bill is written have in common. */
export function billFormMixin<Detail extends BillDetail>(host: BillFormHost<Detail>) {
  const page = usePage()
  const BillType = host.source.type
  const module: FormModule = formModules[host.module]
  const payee = payeeMixin(module.hasNewAccounts ? 'expenseControl' : 'classic')
  const state = reactive({
    info: {} as BillCommonInfo,
    /** Why something that the form needs has not come. */
    failure: undefined as string | undefined,
    /** Not while what was entered before the app's end, or the bill to resubmit, has still to come and would replace it. */
    takesEntries: true,
    Remark: '',
    departmentList: [] as Department[],
    checkDepartmentItem: { DepartmentId: 0, DepartmentName: '' } as Department,
    PayEnterpriseInfoList: [] as PayingUnit[],
    payerItem: noPayer as PayingUnit,
    otherImageList: [] as string[],
    previewAmount: 0 as string | number,
  })
  const entries = useEntries()
  entries.keep(state, 'Remark', 'checkDepartmentItem', 'payerItem', 'otherImageList')
  const isSingleDep = computed(() => module.listsDepartments && state.info.DepartmentList?.length === 1)
  const needApprovalProcess = computed(() => module.sendsApprovers && !!state.info.IsApplyBillApprovalProcess)
  const showsApproval = computed(() => module.sendsApprovers ? needApprovalProcess.value : !module.hidesFlow)

  const approval = approvalFlowMixin(() => ({
    isCreated: true,
    approvalOrderType: 2,
    billType: BillType,
    checkParam: { departmentId: showsApproval.value ? state.checkDepartmentItem.DepartmentId : 0, totalAmount: state.previewAmount },
  }), module.sendsApprovers ? 'approvalProcess' : 'ApprovalProcess')
  keepApprovers(approval, () => `${state.checkDepartmentItem.DepartmentId} ${Number(state.previewAmount)}`)

  // An equal sum is left alone: a new flow forgets the approvers whom the user has chosen.
  function copyAmount() {
    if (Number(host.amount()) !== Number(state.previewAmount)) state.previewAmount = host.amount()
  }
  const timers = pageTimers()
  let pause: ReturnType<typeof timers.after>
  // The host's own state does not exist yet while this runs.
  const isLoaded = ref(false)
  watch(() => isLoaded.value && host.amount(), () => {
    timers.stop(pause)
    pause = timers.after(500, copyAmount)
  })

  const openDepartments = pickerPage(departmentPicker, 'travelTepItem', ({ selectId, selectName = '', selectType }) => {
    state.checkDepartmentItem = { DepartmentId: selectId!, DepartmentName: selectName, CostCenterType: selectType }
  })
  function selectDep() {
    const { DepartmentId, DepartmentName, CostCenterType } = state.checkDepartmentItem
    openDepartments({ selectId: DepartmentId, selectName: DepartmentName, selectType: CostCenterType })
  }

  function takeCommonInfo(info: BillCommonInfo) {
    state.info = info
    if (module.listsDepartments) state.departmentList = [noDepartment, ...info.DepartmentList ?? []]
    if (isSingleDep.value) state.checkDepartmentItem = { ...info.DepartmentList![0]! }
    state.PayEnterpriseInfoList = [noPayer, ...info.PayEnterpriseInfoList ?? []]
    const preselected = (info.CollectionInfoList ?? info.ReceiptAccountInfoList)?.find(({ IsSelected }) => IsSelected)
    if (preselected && BillType !== claimTypes.corporate && !payee.CollectionDetail.value.CollectionInfoId) {
      payee.CollectionDetail.value = asCollectionAccount(preselected)
    }
  }

  function prefill(bill: Detail & Pick<LoanDetail, 'PayEnterpriseId' | 'PayEnterpriseName' | 'PayEnterpriseTaxNo'>) {
    state.Remark = bill.Remark ?? ''
    state.checkDepartmentItem = { DepartmentId: bill.DepartmentId ?? 0, DepartmentName: bill.Department ?? '' }
    state.otherImageList = bill.OtherImages ?? []
    if (bill.PayEnterpriseId) {
      const { PayEnterpriseId: Id, PayEnterpriseName: CETNCompanyName = '', PayEnterpriseTaxNo: CETNComapnyTaxNum } = bill
      state.payerItem = { Id, CETNCompanyName, CETNComapnyTaxNum, CETNEnterpriseId: 0 }
    }
    host.prefill(bill)
  }

  /** One step after the other: a stored bill finds its choices in the lists that came before it. */
  async function fill() {
    takeCommonInfo(await module.commonInfo())
    await host.prepare?.(state.info)
    const { reSubmitSerialNo, enterpriseId } = page.query
    if (reSubmitSerialNo && !entries.isResumed) prefill(await fetchBill(host.source, reSubmitSerialNo, { enterpriseId, isReSubmit: true }))
    await entries.resume()
  }

  const { hideLoading } = loadingMixin()
  let missing = [fill, () => host.beside?.()]

  /** Asks again only for what has failed. */
  async function load() {
    isLoaded.value = true
    copyAmount()
    state.failure = undefined
    Loading('加载中...')
    const outcomes = await Promise.allSettled(missing.map(step => step()))
    hideLoading()
    missing = missing.filter((_, index) => outcomes[index]!.status === 'rejected')
    state.takesEntries = !missing.includes(fill)
    const failure = outcomes.find(outcome => outcome.status === 'rejected')
    if (!failure) return
    state.failure = failureText(failure.reason)
    throw failure.reason
  }
  onLoad(load)

  const waiting = submitMixin()
  const sending = creationMixin({ kind: `bill${BillType}`, thing: '单据', list: BillType === travelApplication ? travelList : module.list })
  let isSubmit = false

  async function submitBill({ check, send }: Submission) {
    if (isSubmit || currentPage() !== page) return
    isSubmit = true
    try {
      // What has not come would go out empty.
      if (state.failure) await load()
      if (currentPage() !== page || !check()) return
      copyAmount()
      if (needApprovalProcess.value && approval.status === 'loading' && !await waiting.submit(approval.settled, '提交中...')) return
      const approvers = needApprovalProcess.value ? approval.getApprovalerList(true) : null
      if (needApprovalProcess.value && !approvers) return
      let BillSerialNo = ''
      const isHere = await sending.submit(async () => (BillSerialNo = await send(approvers)), '提交中...')
      if (BillSerialNo) entries.forget()
      if (!isHere) return
      redirectTo(...module.pages[BillType]!({ BillSerialNo }))
    }
    finally {
      isSubmit = false
    }
  }

  /** Links of a page's chain of checks. */
  const has = {
    remark: (message: string) => passes(state.Remark.trim(), message, '描述'),
    department: (message = '请选择所在部门') => passes(state.checkDepartmentItem.DepartmentId > 0, message, '所在部门'),
    payer: () => passes(state.payerItem.Id > 0, '请选择付款单位', '付款单位'),
    account: (message: string) => passes(payee.showCollection.value.CollectionInfoId, message, '收款信息'),
  }

  /** What every new bill carries. */
  const billFields = () => ({ Remark: state.Remark, DepartmentId: state.checkDepartmentItem.DepartmentId })

  return reactive({
    ...toRefs(state),
    ...payee,
    module,
    isSingleDep,
    showsApproval,
    approval,
    has,
    load,
    selectDep,
    checkDepartment: (department: Department) => (state.checkDepartmentItem = department),
    checkPayer: (unit: PayingUnit) => (state.payerItem = unit),
    billFields,
    submitBill,
  })
}

export type BillForm = ReturnType<typeof billFormMixin>
