import { reactive, ref, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { CreateRepaymentBill, type LoanBatch } from '@/common/endpoints/bills/create'
import { listedNow } from '@/common/pagedList'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { repaymentFormMixin } from '@/mixins/bills/form/repaymentForm'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { fetchBatches, putBatches, takeBatches } from './batches'

/** Pays whole batches back; the amount follows from them. */
export function BillRepaymentEditPage() {
  const priceNos = ref<LoanBatch[]>([])
  const form = repaymentFormMixin('finance', ({ LoanBatchList }) => setBatches(LoanBatchList ?? []))

  function setBatches(batches: LoanBatch[]): void {
    priceNos.value = batches
    form.paymentAmount = batches.length ? sumYuan(...batches.map(({ Amount }) => Amount)).toFixed(2) : ''
  }

  const { keepAs, onReturn } = useEntries()
  keepAs('batches', () => priceNos.value, batches => (priceNos.value = batches))
  onReturn(() => {
    const batches = takeBatches()
    if (batches.length) setBatches(batches)
  })

  /** Since they were chosen, or since the bill that is sent again, a part may have been paid back. */
  async function renewBatches() {
    setBatches(await listedNow(fetchBatches, priceNos.value, 'BatchNumber'))
    return true
  }

  function selectPriceNo() {
    putBatches(priceNos.value)
    navigateTo('/pages/bill/repaymentApplication/selectPriceNo')
  }

  const submitApply = () => form.submitBill({
    check: async () => form.has.remark('请输入还款描述')
      && passes(priceNos.value.length && form.paymentAmount, '请选择批次编号', '批次编号')
      && form.hasDate()
      && await form.has.department('请选择部门')
      && await renewBatches(),
    async send() {
      const params = { ...form.repaymentFields(), LoanBatchList: priceNos.value }
      return (await $request({ apiName: CreateRepaymentBill, params })).Result.BillSerialNo
    },
  })

  return reactive({ ...toRefs(form), priceNos, selectPriceNo, submitApply })
}
