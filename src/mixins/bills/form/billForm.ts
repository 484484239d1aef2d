import { computed, reactive, ref, toRefs, watch } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, onLoad, pages, redirectTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { filled } from '@/common/endpoint'
import type { ApprovalerInfos } from '@/common/endpoints/approval/flow'
import type { PayingUnit } from '@/common/endpoints/bills/accounts'
import type { BillDetail, LoanDetail } from '@/common/endpoints/bills/details'
import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import type { Department } from '@/common/endpoints/enterprise/costCenters'
import { Toast } from '@/common/feedback'
import { approvalFlowMixin } from '@/mixins/approvalFlow/approvalFlow'
import { answerMixin } from '@/mixins/common/answer'
import { type Commitment, promise } from '@/mixins/common/commitment'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { departmentPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { asCollectionAccount } from '../accounts/handOver'
import { type BillSource, fetchBill } from '../page/sources'
import { keepApprovers } from './keptApprovers'
import { type FormModule, formModules, type ModuleName } from './modules'
import { payeeMixin } from './payee'

/** What the form asks of the page of one type of bill. */
export interface BillFormHost<Detail extends BillDetail> {
  module: ModuleName
  /** The type of bill, and where one that is resubmitted is read. */
  source: BillSource<Detail>
  /** The sum by which the approvers are found. First read at load. */
  amount(): string | number
  /** What else a tap on "提交" commits the user to, as he reads it. */
  commitment?(): Commitment
  /** Whose the money is, if not the writer's, whose own account is preselected. */
  otherPerson?(): string
  /** For a resubmission; description, department, paying unit and pictures are taken already. */
  prefill(bill: Detail): void
}

export interface Submission {
  /** Tells the user of the first thing that is missing. */
  check(): boolean | Promise<boolean>
  /** Creates the bill, and gives its number. */
  send(ApprovalerInfos: ApprovalerInfos | null): Promise<string>
}

const travelApplication = 1
/** The classic list of bills has none. */
const travelList = '/pages/my/tripApplicationList/index'

const noDepartment: Department = { DepartmentId: 0, DepartmentName: '' }
const noPayer: PayingUnit = { Id: 0, CETNCompanyName: '', CETNComapnyTaxNum: '', CETNEnterpriseId: 0 }

/** What all forms on which a bill is written have in common. */
export function billFormMixin<Detail extends BillDetail>(host: BillFormHost<Detail>) {
  const page = usePage()
  const BillType = host.source.type
  const module: FormModule = formModules[host.module]
  const state = reactive({
    Remark: '',
    department: noDepartment,
    payerId: 0,
    otherImageList: [] as string[],
    previewAmount: 0 as string | number,
  })
  const entries = useEntries()
  entries.keep(state, 'Remark', 'department', 'payerId', 'otherImageList')

  const info = answerMixin(() => module.commonInfo && BillType, () => module.commonInfo!(), { row: '表单信息', neededIf: () => true })
  const { reSubmitSerialNo, enterpriseId } = page.query
  const stored = answerMixin(
    () => entries.isResumed ? undefined : reSubmitSerialNo,
    serialNo => fetchBill(host.source, serialNo, { enterpriseId, isReSubmit: true }),
    { row: '表单信息' },
  )

  /** Not while the bill to resubmit has still to come, and would replace them. */
  const takesEntries = computed(() => entries.isResumed || !reSubmitSerialNo || !!stored.value || stored.isRefused)

  const preselected = computed(() =>
    (filled(info.value?.CollectionInfoList) ?? info.value?.ReceiptAccountInfoList)?.find(({ IsSelected }) => IsSelected))
  const otherPerson = () => host.otherPerson?.() ?? ''
  const ownAccount = () =>
    preselected.value && BillType !== claimTypes.corporate && !otherPerson() ? asCollectionAccount(preselected.value) : undefined
  const payee = payeeMixin(module.hasNewAccounts ? 'expenseControl' : 'classic', ownAccount, otherPerson)

  // What is no longer on offer counts as not chosen.
  const departmentList = computed(() => info.value?.DepartmentList ?? [])
  const isSingleDep = computed(() => module.listsDepartments && departmentList.value.length === 1)
  const checkDepartmentItem = computed(() => {
    if (isSingleDep.value) return departmentList.value[0]!
    // The page of departments offers all of the enterprise's.
    if (!module.listsDepartments || BillType === travelApplication) return state.department
    return departmentList.value.find(({ DepartmentId }) => String(DepartmentId) === String(state.department.DepartmentId)) ?? noDepartment
  })
  const PayEnterpriseInfoList = computed(() => info.value?.PayEnterpriseInfoList ?? [])
  const payerItem = computed(() => PayEnterpriseInfoList.value.find(({ Id }) => String(Id) === String(state.payerId)) ?? noPayer)

  const needApprovalProcess = computed(() => module.sendsApprovers && !!info.value?.IsApplyBillApprovalProcess)
  const showsApproval = computed(() => module.sendsApprovers ? needApprovalProcess.value : !module.hidesFlow)
  const approval = approvalFlowMixin(() => ({
    isCreated: true,
    approvalOrderType: 2,
    billType: BillType,
    checkParam: { departmentId: showsApproval.value ? checkDepartmentItem.value.DepartmentId : 0, totalAmount: state.previewAmount },
  }), module.sendsApprovers ? 'approvalProcess' : 'ApprovalProcess')
  keepApprovers(approval, () => `${checkDepartmentItem.value.DepartmentId} ${Number(state.previewAmount)}`)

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

  const openDepartments = pickerPage(departmentPicker, 'department', ({ selectId, selectName = '', selectType }) => {
    state.department = { DepartmentId: selectId!, DepartmentName: selectName, CostCenterType: selectType }
  })
  function selectDep() {
    const { DepartmentId, DepartmentName, CostCenterType } = checkDepartmentItem.value
    openDepartments({ selectId: DepartmentId, selectName: DepartmentName, selectType: CostCenterType })
  }

  function prefill(bill: Detail & Pick<LoanDetail, 'PayEnterpriseId'>) {
    state.Remark = bill.Remark ?? ''
    state.department = { DepartmentId: bill.DepartmentId ?? 0, DepartmentName: bill.Department ?? '' }
    state.otherImageList = bill.OtherImages ?? []
    state.payerId = bill.PayEnterpriseId ?? 0
    host.prefill(bill)
    // Without a reply it stays as it was.
    payee.renewPayee().catch(() => {})
  }

  const isLeft = () => !pages.includes(page)
  let isFilled = false
  /** False, after a word, while the bill to resubmit has not come. Where it is refused, the form starts empty. */
  async function fill() {
    if (isFilled) return true
    await stored.settled()
    // After he has left, it would replace what he claims on the next form, and asking again would end the next page's request.
    if (isLeft() || !await stored.demand() || isLeft()) return false
    if (stored.value) prefill(stored.value)
    else Toast(stored.failure)
    isFilled = true
    await entries.resume()
    return true
  }

  async function load() {
    await covering(() => Promise.all([info.failure ? info.load() : info.settled(), fill()]))
  }
  onLoad(() => {
    isLoaded.value = true
    copyAmount()
    return load()
  })

  function payeeText() {
    const { CollectionName = '', BankAccount = '' } = payee.showCollection.value
    return `${CollectionName} ${BankAccount}`.trim()
  }
  /** What a tap on "提交" commits the user to. The sum is a text: less than he saw surprises whoever is paid. */
  const commitment = (): Commitment => ({
    金额: String(host.amount()),
    收款信息: payeeText(),
    ...needApprovalProcess.value ? approval.commitment() : { 审批人: '' },
    ...host.commitment?.(),
  })

  const waiting = submitMixin()
  const sending = creationMixin({ kind: `bill${BillType}`, thing: '单据', list: BillType === travelApplication ? travelList : module.list })
  let isSubmit = false

  async function submitBill({ check, send }: Submission) {
    if (isSubmit || currentPage() !== page) return
    isSubmit = true
    try {
      const isPromised = promise(commitment)
      // What a bill to send again holds, and the unit that pays for it, may come only after the tap.
      const isShown = takesEntries.value && (!module.commonInfo || !!info.value)
      let approvers: ApprovalerInfos | null = null
      const hasApprovers = () => !needApprovalProcess.value || !!(approvers = approval.getApprovalerList(true))
      async function isReady(): Promise<boolean> {
        const before = commitment()
        // A payee that he has just deleted, for instance: the check asks for another.
        const isEmptied = () => Object.entries(commitment()).some(([name, value]) => value === '' && before[name])
        if (!await fill() || !await check()) return false
        copyAmount()
        if (needApprovalProcess.value && !await approval.demand()) return false
        if (isEmptied()) return isReady()
        // They may have changed while he was asked.
        return hasApprovers() && passes(isShown, '表单信息刚加载出来，请核对后再提交') && await isPromised()
          && (isEmptied() ? isReady() : hasApprovers())
      }
      let mayGo = false
      if (!await waiting.submit(async () => (mayGo = await isReady()), '提交中...') || !mayGo) return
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
    department: async (message = '请选择所在部门') =>
      await info.demand() && passes(checkDepartmentItem.value.DepartmentId > 0, message, '所在部门'),
    payer: async () => await info.demand() && passes(payerItem.value.Id > 0, '请选择付款单位', '付款单位'),
    async account(message: string) {
      if (!await info.demand() || !passes(payee.showCollection.value.CollectionInfoId, message, '收款信息')) return false
      await payee.renewPayee()
      return true
    },
  }

  /** What every new bill carries. */
  const billFields = () => ({ Remark: state.Remark, DepartmentId: checkDepartmentItem.value.DepartmentId })

  return reactive({
    ...toRefs(state),
    ...payee,
    module,
    info,
    /** Why something that the form needs has not come. */
    failure: computed(() => info.failure ?? (takesEntries.value ? undefined : stored.failure)),
    takesEntries,
    load,
    departmentList,
    isSingleDep,
    checkDepartmentItem,
    PayEnterpriseInfoList,
    payerItem,
    showsApproval,
    approval,
    has,
    selectDep,
    checkDepartment: (department: Department) => (state.department = department),
    checkPayer: ({ Id }: PayingUnit) => (state.payerId = Id),
    billFields,
    submitBill,
  })
}

export type BillForm = ReturnType<typeof billFormMixin>
