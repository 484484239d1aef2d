import { reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { isSameId } from '@/common/endpoint'
import type { PayAccount } from '@/common/endpoints/bills/accounts'
import { CreateRepaymentExpense } from '@/common/endpoints/bills/create'
import { listedNow } from '@/common/pagedList'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { pickerPage } from '@/mixins/pickers/picker'
import { askForAccountAgain, findAccount } from '../accounts/accountList'
import { chosenPayAccount } from '../accounts/handOver'
import { formatAmountInput } from '../fields/amount'
import { asChosen, type ChosenLoan, covers, fetchLoans, tooLittleChosen } from './loanPicker'
import { accountKinds } from './payee'
import { repaymentFormMixin } from './repaymentForm'

/** Pays money back against open loans. */
export function ExpenseCreateRepaymentPage() {
  const state = reactive({ payAccountInfo: {} as PayAccount, loanBillInfos: [] as ChosenLoan[] })
  const form = repaymentFormMixin('repayment', ({ RepaymentAccountInfo }) => {
    if (RepaymentAccountInfo?.Id) state.payAccountInfo = RepaymentAccountInfo
  }, () => ({
    借款单号: state.loanBillInfos.map(({ BillSerialNo }) => BillSerialNo).join('、'),
    还款账号: state.payAccountInfo.BankAccount,
  }))

  const { keepAs } = useEntries()
  const setLoans = (loans: ChosenLoan[]) => (state.loanBillInfos = loans)
  const setAccount = (account: PayAccount) => (state.payAccountInfo = account)
  keepAs('loans', () => state.loanBillInfos, setLoans)
  keepAs('payAccount', () => state.payAccountInfo.Id, async (id) => {
    if (isSameId(id, state.payAccountInfo.Id)) return
    setAccount({})
    await findAccount('repayment', accountKinds.unit, id).then(setAccount, askForAccountAgain)
  })
  const openLoans = pickerPage('/pages/expenseControl/costBillNoList', 'loans', setLoans)
  chosenPayAccount.onGiven(setAccount)
  onEvent('accountsListed', (accounts) => {
    const { Id } = state.payAccountInfo
    if (Id) setAccount(accounts.find(account => isSameId(account.Id, Id)) ?? state.payAccountInfo)
  })

  /** Only its id goes out: it may have been corrected since it was chosen, or since the bill that is sent again. */
  async function renewAccount() {
    const { Id, EnterpriseName } = state.payAccountInfo
    const now = await findAccount('repayment', accountKinds.unit, Id, EnterpriseName)
    if (now.Id) setAccount(now)
    return true
  }

  /** A claim may have written them off since they were chosen. */
  async function renewLoans() {
    setLoans((await listedNow(fetchLoans, state.loanBillInfos, 'BillSerialNo')).map(asChosen))
    return true
  }

  function hasAmount(message: string) {
    form.paymentAmount = formatAmountInput(form.paymentAmount)
    return passes(Number(form.paymentAmount), message, '还款金额')
  }

  function billNoSelect() {
    if (hasAmount('请先输入还款金额！')) openLoans(state.loanBillInfos, { paymentAmount: form.paymentAmount })
  }

  const submitApply = () => form.submitBill({
    check: async () => form.has.remark('请输入还款描述')
      && hasAmount('请输入还款金额')
      && await form.has.department()
      && passes(state.payAccountInfo.Id, '请选择还款账户信息', '收款信息')
      && await renewAccount()
      && passes(state.loanBillInfos.length, '请选择借款单号', '借款单号')
      && await renewLoans()
      // The amount may have been changed since.
      && passes(covers(state.loanBillInfos, form.paymentAmount), tooLittleChosen, '借款单号')
      && form.hasDate(),
    async send() {
      const params = {
        ...form.repaymentFields(),
        RepaymentAccountId: state.payAccountInfo.Id!,
        VerificationRecordList: state.loanBillInfos.map(({ BillSerialNo }) => BillSerialNo),
      }
      return (await $request({ apiName: CreateRepaymentExpense, params })).Data.SerialNo
    },
  })

  return reactive({ ...toRefs(form), ...toRefs(state), billNoSelect, submitApply })
}
