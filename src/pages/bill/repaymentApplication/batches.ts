import { $dataManager } from '@/common/dataManager'
import type { LoanBatch } from '@/common/endpoints/bills/create'

/** The chosen batches, on their way between the form and their list. */
export const putBatches = (batches: LoanBatch[]) => $dataManager.setMemoryData('selectedPriceNo', [...batches])
export const takeBatches = () => $dataManager.getOnceMemoryData<LoanBatch[]>('selectedPriceNo') ?? []
