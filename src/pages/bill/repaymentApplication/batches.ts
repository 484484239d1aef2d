import { GetLoanBatchList } from '@/common/endpoints/bills/create'
import { $request } from '@/common/request'

export async function fetchBatches(Index: number) {
  const { Result } = await $request({ apiName: GetLoanBatchList, params: { Page: { Index, Size: 20 } } })
  return { rows: Result.LoanBatchList ?? [], isLast: Index >= (Result.PageInfo?.PageCount ?? 0) }
}
