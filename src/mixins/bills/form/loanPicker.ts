import { computed, reactive } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import type { BillRow } from '@/common/endpoints/bills/bills'
import { GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import { $request } from '@/common/request'
import { type Amount, sumYuan, toFen } from '@/common/utils/money'
import { pageListMixin } from '@/mixins/lists/pageList'
import { passes } from '@/mixins/orderForm/passes'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { loanStatuses } from '../list/modules'

export type ChosenLoan = Pick<BillRow, 'BillSerialNo' | 'NotWriteOffAmount'>
export const covers = (loans: ChosenLoan[], amount: Amount) =>
  toFen(sumYuan(...loans.map(({ NotWriteOffAmount }) => NotWriteOffAmount))) >= toFen(amount)
export const tooLittleChosen = '已选借款单未核销金额小于还款金额！'

export async function fetchLoans(Index: number) {
  const params = { Page: { Index, Size: 10 }, BigExpenseType: 3, ExpenseTypes: [3], ExpenseStatus: loanStatuses.open }
  const { Data } = await $request({ apiName: GetExpenseList, params })
  const { DataCount: total, PageCount = 0 } = Data.PageInfo ?? {}
  return { rows: Data.List ?? [], total, isLast: Index >= PageCount }
}

export const asChosen = ({ BillSerialNo, NotWriteOffAmount }: BillRow): ChosenLoan => ({ BillSerialNo, NotWriteOffAmount })

/** Chooses as many open loans as a repayment needs. */
export function ExpenseCostBillNoListPage() {
  const { paymentAmount } = usePage().query
  const { current, answer } = takeAskedRow<ChosenLoan[]>()
  const kept = draft('ticks', (): string[] => [...ticked])()
  const ticked = reactive(new Set(kept ?? current?.map(({ BillSerialNo }) => BillSerialNo)))

  const paging = pageListMixin<BillRow>('BillSerialNo', fetchLoans)
  onLoad(paging.reload)

  const isChosen = ({ BillSerialNo }: BillRow) => ticked.has(BillSerialNo)
  const chosen = computed(() => paging.list.rows.filter(isChosen))
  const isCovered = () => covers(chosen.value, paymentAmount)

  function selectCheck({ BillSerialNo }: BillRow) {
    if (!ticked.delete(BillSerialNo) && passes(!isCovered(), '已选借款单未核销金额已满足还款金额！')) ticked.add(BillSerialNo)
  }

  const { choose } = chooseMixin<BillRow[]>(loans => answer(loans.map(asChosen)))

  function selectOk() {
    if (passes(isCovered(), tooLittleChosen)) choose(chosen.value)
  }

  return reactive({ ...paging, isChosen, selectCheck, selectOk })
}
