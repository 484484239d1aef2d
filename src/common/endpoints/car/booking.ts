import { query, type Reply } from '../../endpoint'
import type { CarBookingInfo } from './prices'
import type { DidiOrderParams, Usability } from './submit'

/** What the first car form needs beside the rest. */
export interface FullBookingInfo extends CarBookingInfo {
  DefaultSupplierType?: number
  SupplierTypes?: number[]
  DepartmentInfoList?: { DepartmentId: number, DepartmentName: string }[]
  NeedTravelForm?: number
  /** The use types that go with a travel application. */
  NeedTravelFormUseType?: number[]
  NotifyTips?: string
}

export const GetBookingInfos = query<{ PayerType: number }, Reply<FullBookingInfo | null>>('car', 'api/order/GetBookingInfos')
export const ValidateBookableFast = query<DidiOrderParams, Reply<Usability | undefined>>('car', 'api/order/ValidateBookableFast')
