import { reactive, toRefs } from 'vue'
import type { RepaymentDetail } from '@/common/endpoints/bills/details'
import type { Commitment } from '@/mixins/common/commitment'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { formatAmountInput } from '../fields/amount'
import { billSources } from '../page/sources'
import { billFormMixin } from './billForm'
import { yearsFromToday } from './dates'
import { isChosenDate, noDate } from './noDate'

/** What both repayments share: one is set against the member's loans, the other against the finance system's batches. */
export function repaymentFormMixin(
  module: 'repayment' | 'finance',
  prefill: (bill: RepaymentDetail) => void,
  commitment?: () => Commitment,
) {
  const state = reactive({ paymentAmount: '', paymentDate: noDate })
  useEntries().keep(state, 'paymentAmount', 'paymentDate')
  const form = billFormMixin({
    module,
    source: module === 'repayment' ? billSources.newRepayment : { ...billSources.repayment, typeKey: 'ExpenseType' },
    amount: () => formatAmountInput(state.paymentAmount),
    commitment,
    prefill(bill) {
      state.paymentAmount = String(bill.RepaymentAmount ?? '')
      state.paymentDate = bill.RepaymentDate || noDate
      prefill(bill)
    },
  })

  return reactive({
    ...toRefs(form),
    ...toRefs(state),
    rePayEndDate: yearsFromToday(1),
    hasDate: () => passes(isChosenDate(state.paymentDate), '请选择还款日期', '还款时间'),
    repaymentFields: () =>
      ({ ...form.billFields(), RepaymentAmount: state.paymentAmount, RepaymentDate: state.paymentDate, OtherImages: form.otherImageList }),
  })
}
