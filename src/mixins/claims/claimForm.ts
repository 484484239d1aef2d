import { computed, reactive, toRefs } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { filled } from '@/common/endpoint'
import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import { Toast } from '@/common/feedback'
import { followChanges } from '@/common/orderNews'
import { bringsCostCenter, type DraftGroup, linkApplication } from '@/common/travel/reimbursementDraft'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { answerMixin } from '@/mixins/common/answer'
import type { Commitment } from '@/mixins/common/commitment'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { getAmount } from './amounts'
import { checkApplyCost, judged } from './checks'
import { claimantMixin } from './claimant'
import { groupChoicesMixin } from './groupChoices'
import { claimGroupsMixin } from './groups'
import { applicationWithNo, claimModules } from './modules'

/** Writes a travel or a daily claim. */
export function claimFormMixin(moduleName: keyof typeof claimModules) {
  const module = claimModules[moduleName]
  const page = usePage()
  const isTravel = Number(page.query.billType) === claimTypes.travel
  const type = isTravel ? claimTypes.travel : claimTypes.daily

  const groups = claimGroupsMixin(type, () => verdict.load())
  const choices = groupChoicesMixin(groups, type, group => isCostCenterFixed(group))
  const form = billFormMixin({
    module: moduleName,
    source: { ...module.source, type },
    amount: (): string => amounts.value.costAmount,
    commitment: (): Commitment => ({
      报销人: claimant.checkMemberName,
      ...loans.value && {
        核销借款: amounts.value.loanBillList.map(({ Remark, BillSerialNo }) => Remark || BillSerialNo).join('、'),
        企业应付: amounts.value.enterpriseAmount,
      },
    }),
    otherPerson: () => claimant.isWriter ? '' : String(claimant.checkMemberId),
    prefill(bill): void {
      claimant.prefillMember(bill)
      groups.prefillGroups(bill.ReimbursementBillDetailList)
      form.CollectionDetail = filled(bill.AccountDetial) ?? bill.CollectionInfo ?? {}
    },
  })
  const claimant = claimantMixin(module, () => form.info.value)

  const follow = followChanges(() => loans.load())
  /** What the claim may write off. Without it, all would be paid out. */
  const loans = answerMixin(() => ({
    memberId: claimant.checkMemberId,
    applications: [...new Set(groups.applyList.flatMap(({ BillSerialNo }) => BillSerialNo || []))],
  }), ({ memberId, applications }) => follow(async () => {
    const [open = [], ...found] = await Promise.all([
      module.openLoans(memberId),
      ...applications.map(async no => [no, await applicationWithNo(module, no)] as const),
    ])
    return { open, applications: new Map(found) }
  }))

  const applicationOf = ({ BillSerialNo }: DraftGroup) => loans.value?.applications.get(BillSerialNo)
  const isCostCenterFixed = (group: DraftGroup): boolean => group.isCostCenterFixed
    ?? (!!group.BillSerialNo && bringsCostCenter(applicationOf(group) ?? { ApplyCostCenter: group.CostCenter.Name }))
  const amounts = computed(() => getAmount(
    groups.applyList.map((group) => {
      const { NotWriteOffAmount = group.NotWriteOffAmount } = applicationOf(group) ?? {}
      return { ...group, NotWriteOffAmount }
    }),
    loans.value?.open,
    form.payerItem.Id > 0 ? form.payerItem.CETNCompanyName : undefined,
  ))

  const firstLack = (isForSubmit: boolean) =>
    checkApplyCost(groups.applyList, { needsApplication: isTravel, needsProject: claimant.isShowProject, isForSubmit })

  /** Whether the costs fit their applications. A travel claim learns it at once, others when a group is gone. */
  const verdict = answerMixin(() => firstLack(false)
    ? undefined
    : { memberId: claimant.checkMemberId, groups: groups.applyList.map(({ BillSerialNo, CostList }) => ({ BillSerialNo, CostList })) },
  ({ memberId, groups }) => {
    const ApplyBillList = groups.map(({ BillSerialNo, CostList }) =>
      ({ ApplyBillSerialNo: BillSerialNo, CostList: CostList.map(({ CostId }) => CostId) }))
    return module.validate({ BillType: String(type), ApplyBillList }, memberId)
  }, { isOnDemand: !isTravel })
  if (isTravel) useEntries().onReturn(verdict.load)

  const applyList = computed(() => groups.applyList.map(group => ({
    ...group,
    isCostCenterFixed: isCostCenterFixed(group),
    // A project counts only while the claimant's department asks for one.
    projectBelong: claimant.isShowProject ? group.projectBelong : { Id: 0, Code: '', Name: '' },
    CostList: group.CostList.map(cost => judged(cost, group.BillSerialNo, verdict.value)),
  })))

  const deleteApplyDetailBill = (index: number) => linkApplication(groups.applyList[index]!)

  function checkLoanBill() {
    const { costAmount } = amounts.value
    if (Number(costAmount)) navigateTo(module.loanList, { costAmount, memberId: claimant.checkMemberId })
    else Toast('请添加费用')
  }

  async function check(): Promise<boolean> {
    if (!await form.info.demand() || !await claimant.knowsProjectRule()) return false
    const lack = firstLack(true)
    const misfit = applyList.value.findIndex(({ CostList }) => CostList.some(({ isMisfit }) => isMisfit))
    return (!lack || passes(false, ...lack))
      && passes(misfit < 0, '费用不符合出差单日期', `报销明细(${misfit + 1})`, '费用明细')
      && form.has.remark('请输入申请描述')
      && passes(claimant.checkMemberId, '请选择报销人', '报销人')
      && await form.has.payer()
      && await form.has.department()
      && await form.has.account('请提供收款信息')
      // Another claim, or a loan paid out meanwhile, may have changed them.
      && (await loans.load() || passes(false, loans.failure!, '核销借款'))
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
    }, approvers).catch(groups.onRefused),
  })

  return reactive({
    ...toRefs(form),
    ...toRefs(claimant),
    ...toRefs(groups),
    applyList,
    ...choices,
    isTravel,
    loans,
    amounts,
    claimantText: computed(() => module.hasProjects
      ? [claimant.checkMemberName || '请选择报销人', claimant.checkMemberNameDep?.DepartmentName].filter(Boolean).join(' - ')
      : claimant.checkMemberName),
    deleteApplyDetailBill,
    checkLoanBill,
    submit,
  })
}

export type ClaimFormPage = ReturnType<typeof claimFormMixin>
