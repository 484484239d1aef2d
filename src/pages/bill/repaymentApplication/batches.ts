import { $dataManager } from '@/common/dataManager'
import { GetLoanBatchList, type LoanBatch } from '@/common/endpoints/bills/create'
import { $request } from '@/common/request'

export async function fetchBatches(Index: number) {
  const { Result } = await $request({ apiName: GetLoanBatchList, params: { Page: { Index, Size: 20 } } })
  return { rows: Result.LoanBatchList ?? [], isLast: Index >= (Result.PageInfo?.PageCount ?? 0) }
}

/** The chosen batches, on their way between the form and their list. */
export const putBatches = (batches: LoanBatch[]) => $dataManager.setMemoryData('selectedPriceNo', [...batches])
export const takeBatches = () => $dataManager.getOnceMemoryData<LoanBatch[]>('selectedPriceNo') ?? []
