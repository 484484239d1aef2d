import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import type { LoanBatch } from '@/common/endpoints/bills/create'
import { pageListMixin } from '@/mixins/lists/pageList'
import { passes } from '@/mixins/orderForm/passes'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { fetchBatches } from './batches'

export function RepaymentBatchPickerPage() {
  const { current = [], answer } = takeAskedRow<LoanBatch[]>()
  const selected = ref(current)
  selected.value = draft('ticks', () => selected.value)() ?? selected.value
  const paging = pageListMixin<LoanBatch>('BatchNumber', fetchBatches)
  onLoad(paging.reload)

  const others = (batch: LoanBatch) => selected.value.filter(({ BatchNumber }) => BatchNumber !== batch.BatchNumber)
  const isChosen = (batch: LoanBatch) => others(batch).length < selected.value.length

  function select(batch: LoanBatch) {
    selected.value = isChosen(batch) ? others(batch) : [...selected.value, batch]
  }

  /** One that was chosen earlier may have been paid back since, in part or whole. */
  function chosenNow() {
    const { rows, status } = paging.list
    return selected.value.flatMap(batch =>
      rows.find(({ BatchNumber }) => BatchNumber === batch.BatchNumber) ?? (status === 'noMore' ? [] : batch))
  }

  const { choose } = chooseMixin(answer)
  function onConfirm() {
    const batches = chosenNow()
    if (passes(batches.length, '请选择批次单号')) choose(batches)
  }

  return reactive({ ...paging, isChosen, select, onConfirm })
}
