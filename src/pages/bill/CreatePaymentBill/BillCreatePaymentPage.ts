import { computed, reactive, toRefs } from 'vue'
import { asTime, currentTime } from '@/common/calendar/date'
import { CreatePaymentBill } from '@/common/endpoints/bills/create'
import type { BillOption } from '@/common/endpoints/bills/details'
import { $request } from '@/common/request'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import type { DateRecord } from '@/mixins/bills/form/dates'
import { noDate } from '@/mixins/bills/form/noDate'
import { accountKinds } from '@/mixins/bills/form/payee'
import { billSources } from '@/mixins/bills/page/sources'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'

/** Asks the enterprise to pay a unit or a person. */
export function BillCreatePaymentPage() {
  const state = reactive({
    paymentAmount: '',
    paymentDate: noDate,
    checkPurpose: undefined as BillOption | undefined,
    ownUrgent: undefined as BillOption | undefined,
  })
  useEntries().keep(state, 'paymentAmount', 'paymentDate', 'checkPurpose', 'ownUrgent')
  const form = billFormMixin({
    module: 'classic',
    source: billSources.payment,
    amount: () => formatAmountInput(state.paymentAmount),
    prefill({ PayAmount, PayTime, AccountDetial, PayerModel, PurposeOption, UrgentOption }) {
      state.paymentAmount = String(PayAmount ?? '')
      // One that has passed is chosen anew; today's may have come without its hour.
      state.paymentDate = PayTime && !asTime(PayTime).isBefore(currentTime(), 'day') ? PayTime : noDate
      if (AccountDetial?.CollectionInfoId) {
        form.paymentType = AccountDetial.CollectionType ?? accountKinds.person
        form.showCollection = AccountDetial
      }
      if (PayerModel?.Id) form.checkPayer(PayerModel)
      if (PurposeOption?.OptionId) state.checkPurpose = PurposeOption
      if (UrgentOption?.OptionId) state.ownUrgent = UrgentOption
    },
  })
  form.paymentType = accountKinds.unit
  const UrgentOptions = computed(() => form.info.value?.UrgentOptions ?? [])
  const checkUrgent = computed({ get: () => state.ownUrgent ?? UrgentOptions.value[0], set: urgency => (state.ownUrgent = urgency) })

  async function check(): Promise<boolean> {
    state.paymentAmount = formatAmountInput(state.paymentAmount)
    return form.has.remark('请输入付款描述')
      && passes(Number(state.paymentAmount), '请输入付款金额', '付款金额')
      && await form.has.department()
      && await form.has.payer()
      && await form.has.account('请提供收款信息')
      && passes(state.checkPurpose, '请选择付款用途', '付款用途')
  }

  const submitApply = () => form.submitBill({
    check,
    async send(ApprovalerInfos) {
      const params = {
        ...form.billFields(),
        PayAmount: state.paymentAmount,
        PayTime: state.paymentDate,
        CollectionId: form.showCollection.CollectionInfoId!,
        PayEnterpriseId: form.payerItem.Id,
        PaymentPurpose: state.checkPurpose!.OptionId,
        Urgency: checkUrgent.value?.OptionId,
        OtherImages: form.otherImageList,
        ApprovalerInfos,
      }
      return (await $request({ apiName: CreatePaymentBill, params })).Result.BillSerialNo
    },
  })

  return reactive({
    ...toRefs(form),
    ...toRefs(state),
    checkUrgent,
    PurposeOptions: computed(() => form.info.value?.PurposeOptions ?? []),
    UrgentOptions,
    bindDateChange: ({ f3 }: DateRecord) => (state.paymentDate = f3),
    submitApply,
  })
}
