import { computed, reactive, toRefs } from 'vue'
import type { CollectionAccount } from '@/common/endpoints/bills/accounts'
import { CreateLoanApplyBill, CreateLoanExpense, type NewLoan } from '@/common/endpoints/bills/create'
import type { LoanDetail } from '@/common/endpoints/bills/details'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { asCollectionAccount } from '../accounts/handOver'
import { formatAmountInput } from '../fields/amount'
import { type BillSource, billSources } from '../page/sources'
import { billFormMixin } from './billForm'
import { yearsFromToday } from './dates'
import { isChosenDate, noDate } from './noDate'

interface LoanModule {
  source: BillSource<LoanDetail>
  storedAccount(account: NonNullable<LoanDetail['Collection']>): CollectionAccount
  lastLoanDate(repaymentDate: string): string
  /** How many years ahead the repayment may lie. */
  repaymentYears: number
  create(loan: NewLoan, ApprovalerInfos: NewLoan['ApprovalerInfos']): Promise<string>
}

const loanModules: Record<'classic' | 'new', LoanModule> = {
  classic: {
    source: { type: 3, classic: billSources.loan.classic },
    storedAccount: account => account,
    lastLoanDate: () => yearsFromToday(5),
    repaymentYears: 5,
    async create(loan, ApprovalerInfos) {
      const { Result } = await $request({ apiName: CreateLoanApplyBill, params: { ...loan, ApplyBillSerialNo: '', ApprovalerInfos } })
      return Result.BillSerialNo
    },
  },
  new: {
    source: billSources.newLoan,
    storedAccount: asCollectionAccount,
    lastLoanDate: repaymentDate => isChosenDate(repaymentDate) ? repaymentDate : yearsFromToday(1),
    repaymentYears: 100,
    create: async params => (await $request({ apiName: CreateLoanExpense, params })).Data.SerialNo,
  },
}

/** Applies for a loan. */
export function loanFormMixin(module: keyof typeof loanModules) {
  const { source, storedAccount, lastLoanDate, repaymentYears, create } = loanModules[module]
  const state = reactive({ loanAmount: '', loanDate: noDate, repaymentDate: noDate })
  useEntries().keep(state, 'loanAmount', 'loanDate', 'repaymentDate')
  const form = billFormMixin({
    module,
    source,
    amount: () => formatAmountInput(state.loanAmount),
    prefill(bill) {
      state.loanAmount = String(bill.LoanAmount ?? '')
      form.CollectionDetail = storedAccount(bill.Collection ?? {})
    },
  })

  async function check(): Promise<boolean> {
    state.loanAmount = formatAmountInput(state.loanAmount)
    return form.has.remark('请输入借款描述')
      && passes(Number(state.loanAmount), '请输入借款金额', '借款金额')
      && passes(isChosenDate(state.loanDate), '请选择借款日期', '借款日期')
      && passes(isChosenDate(state.repaymentDate), '请选择还款日期', '还款日期')
      && await form.has.account('请选择收款账号')
      && await form.has.department()
      && await form.has.payer()
  }

  const submitApply = () => form.submitBill({
    check,
    send: approvers => create({
      ...form.billFields(),
      LoanAmount: state.loanAmount,
      LoanDate: state.loanDate,
      RepaymentDate: state.repaymentDate,
      CollectionInfoId: form.CollectionDetail.CollectionInfoId ?? 0,
      PayEnterpriseTaxNumId: form.payerItem.Id,
    }, approvers),
  })

  return reactive({
    ...toRefs(form),
    ...toRefs(state),
    lastLoanDate: computed(() => lastLoanDate(state.repaymentDate)),
    lastRepaymentDate: yearsFromToday(repaymentYears),
    submitApply,
  })
}

export type LoanFormPage = ReturnType<typeof loanFormMixin>
