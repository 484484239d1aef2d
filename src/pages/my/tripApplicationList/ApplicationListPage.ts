import { reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onLoad, onPullDownRefresh } from '@/kit/page'
import { type BillRow, GetBillList } from '@/common/endpoints/bills/bills'
import { GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pageListMixin } from '@/mixins/lists/pageList'

const travelApplication = 1
const Size = 10

/** The member's own travel applications, from whichever expense module his enterprise has. */
export function ApplicationListPage() {
  /** `tab`: 0 unfinished, 1 finished */
  const state = reactive({ ...toRefs(asLeft({ tab: 0 })), keyword: '' })

  async function askFor(Index: number) {
    const [status, types, { keyword }, Page] = [state.tab + 1, [travelApplication], state, { Index, Size }]
    if ((await learnUnlessRefused(getCustomerIndexInfo)).IsUserNewExpense) {
      const params = { completeStatus: status, ExpenseTypes: types, SerialNo: keyword, Page }
      return (await $request({ apiName: GetExpenseList, params })).Data
    }
    const params = { CompleteStatus: status, BillTypes: types, BillSerialNo: keyword, Page }
    return (await $request({ apiName: GetBillList, params })).Result
  }

  const paging = pageListMixin<BillRow>('BillSerialNo', async (index) => {
    const { List, PageInfo } = await askFor(index) ?? {}
    const total = PageInfo?.DataCount ?? 0
    return { rows: List ?? [], total, isLast: total <= index * Size }
  })
  onLoad(paging.reload)
  onPullDownRefresh(paging.reload)

  function narrow(change: Partial<typeof state>) {
    Object.assign(state, change)
    paging.list.clear()
    return paging.reload()
  }

  function open({ BillSerialNo }: BillRow) {
    if (GetSettings().IsUserNewExpense) navigateTo('/pages/expenseControl/travelApplyDetail', { orderId: BillSerialNo })
    else navigateTo('/pages/bill/TravelApplyBillDetail', { BillSerialNo })
  }

  return reactive({ ...toRefs(state), ...paging, narrow, open })
}
