import { reactive, ref, toRefs } from 'vue'
import { CreateRepaymentBill, type LoanBatch } from '@/common/endpoints/bills/create'
import { listedNow } from '@/common/pagedList'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { repaymentFormMixin } from '@/mixins/bills/form/repaymentForm'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { pickerPage } from '@/mixins/pickers/picker'
import { fetchBatches } from './batches'

/** Pays whole batches back; the amount follows from them. */
export function BillRepaymentEditPage() {
  const priceNos = ref<LoanBatch[]>([])
  const form = repaymentFormMixin('finance', ({ LoanBatchList }) => setBatches(LoanBatchList ?? []))

  function setBatches(batches: LoanBatch[]): void {
    priceNos.value = batches
    form.paymentAmount = batches.length ? sumYuan(...batches.map(({ Amount }) => Amount)).toFixed(2) : ''
  }

  useEntries().keepAs('batches', () => priceNos.value, batches => (priceNos.value = batches))
  const openBatches = pickerPage('/pages/bill/repaymentApplication/selectPriceNo', 'batches', setBatches)

  /** Since they were chosen, or since the bill that is sent again, a part may have been paid back. */
  async function renewBatches() {
    setBatches(await listedNow(fetchBatches, priceNos.value, 'BatchNumber'))
    return true
  }

  const submitApply = () => form.submitBill({
    check: async () => form.has.remark('请输入还款描述')
      && await renewBatches()
      && passes(priceNos.value.length && form.paymentAmount, '请选择批次编号', '批次编号')
      && form.hasDate()
      && await form.has.department('请选择部门'),
    async send() {
      const params = { ...form.repaymentFields(), LoanBatchList: priceNos.value }
      return (await $request({ apiName: CreateRepaymentBill, params })).Result.BillSerialNo
    },
  })

  return reactive({ ...toRefs(form), priceNos, selectPriceNo: () => openBatches(priceNos.value), submitApply })
}
