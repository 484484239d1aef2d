import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad, pages, usePage } from '@/kit/page'
import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import { Toast } from '@/common/feedback'
import { type DraftGroup, eidtReimbursementApplyBill, getReimbursementApplyBill } from '@/common/travel/reimbursementDraft'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { getAmount } from './amounts'
import { checkApplyCost, markFindings } from './checks'
import { claimantMixin } from './claimant'
import { groupChoicesMixin } from './groupChoices'
import { claimGroupsMixin } from './groups'
import { claimModules } from './modules'

/** Writes a travel or a daily claim. */
export function claimFormMixin(moduleName: keyof typeof claimModules) {
  const module = claimModules[moduleName]
  const page = usePage()
  const isTravel = Number(page.query.billType) === claimTypes.travel
  const type = isTravel ? claimTypes.travel : claimTypes.daily

  const claimant = claimantMixin(module)
  const choices = groupChoicesMixin(type)
  const groups = claimGroupsMixin(type, validateBillCost)
  const form = billFormMixin({
    module: moduleName,
    source: { ...module.source, type },
    amount: (): string => amounts.value.costAmount,
    prepare: claimant.takeCommonInfo,
    prefill(bill) {
      claimant.prefillMember(bill)
      groups.prefillGroups(bill.ReimbursementBillDetailList)
      form.CollectionDetail = bill.AccountDetial ?? bill.CollectionInfo ?? {}
    },
  })
  onLoad(claimant.loans.load)

  /** A project counts only while the claimant's department asks for one. */
  const applyList = computed(() => claimant.isShowProject
    ? groups.applyList
    : groups.applyList.map(group => ({ ...group, projectBelong: { Id: 0, Code: '', Name: '' } })))

  const amounts = computed(() =>
    getAmount(groups.applyList, claimant.loans.value, form.payerItem.Id > 0 ? form.payerItem.CETNCompanyName : undefined))

  const firstLack = (isForSubmit: boolean) =>
    checkApplyCost(groups.applyList, { needsApplication: isTravel, needsProject: claimant.isShowProject, isForSubmit })

  let misfits: number[] = []
  let validations = 0
  /** A cost that does not fit blocks the claim only while it is part of it. */
  const hasMisfit = ({ CostList }: DraftGroup) => CostList.some(({ CostId }) => misfits.includes(CostId))

  async function validateBillCost() {
    if (firstLack(false)) return
    const run = ++validations
    misfits = []
    const draft = getReimbursementApplyBill()
    const ApplyBillList = groups.applyList
      .map(({ BillSerialNo, CostList }) => ({ ApplyBillSerialNo: BillSerialNo, CostList: CostList.map(({ CostId }) => CostId) }))
    const verdict = await module.validate({ BillType: String(type), ApplyBillList }, claimant.checkMemberId)
    // Over another claim the findings have no place: they are asked for again when this one shows.
    if (!verdict || run !== validations || !pages.includes(page) || draft !== getReimbursementApplyBill()) return
    misfits = markFindings(verdict)
    groups.readDraft()
  }
  if (isTravel) useEntries().onReturn(validateBillCost)

  function deleteApplyDetailBill(index: number) {
    eidtReimbursementApplyBill(index)
    groups.readDraft()
  }

  function checkLoanBill() {
    const { costAmount } = amounts.value
    if (Number(costAmount)) navigateTo(module.loanList, { costAmount, memberId: claimant.checkMemberId })
    else Toast('请添加费用')
  }

  function check(): boolean {
    const lack = firstLack(true)
    return passes(claimant.knowsProjectRule(), '项目信息加载中，请稍候', '报销人')
      && (!lack || passes(false, ...lack))
      && passes(!groups.applyList.some(hasMisfit), '费用不符合出差单日期', `报销明细(${groups.applyList.findIndex(hasMisfit) + 1})`, '费用明细')
      && form.has.remark('请输入申请描述')
      && passes(claimant.checkMemberId, '请选择报销人', '报销人')
      && form.has.payer()
      && form.has.department()
      && form.has.account('请提供收款信息')
      // Without them it would be paid out in full.
      && passes(claimant.loans.value || claimant.loans.failure, '借款信息加载中，请稍候', '核销借款')
      && passes(claimant.loans.value, '借款信息没有加载出来，请重新加载后提交', '核销借款')
  }

  const submit = () => form.submitBill({
    check,
    send: approvers => module.create({
      shared: {
        Remark: form.Remark,
        ReimbursementMemberId: claimant.checkMemberId,
        WriteOffAmount: amounts.value.writeOffAmount,
        EnterprisePayAmount: amounts.value.enterpriseAmount,
        OtherImages: form.otherImageList,
      },
      billType: String(type),
      departmentId: form.checkDepartmentItem.DepartmentId,
      amount: amounts.value.costAmount,
      loans: amounts.value.loanBillList.map(({ BillSerialNo }) => BillSerialNo),
      payerId: form.payerItem.Id,
      accountId: form.CollectionDetail.CollectionInfoId ?? 0,
      groups: applyList.value,
    }, approvers).catch((refusal) => {
      // Another claim may have used them up.
      void claimant.loans.load()
      return groups.onRefused(refusal)
    }),
  })

  return reactive({
    ...toRefs(form),
    ...toRefs(claimant),
    ...toRefs(groups),
    applyList,
    ...choices,
    isTravel,
    amounts,
    claimantText: computed(() => module.hasProjects
      ? `${claimant.checkMemberName || '请选择报销人'} - ${claimant.checkMemberNameDep.DepartmentName}`
      : claimant.checkMemberName),
    deleteApplyDetailBill,
    checkLoanBill,
    submit,
  })
}

export type ClaimFormPage = ReturnType<typeof claimFormMixin>
