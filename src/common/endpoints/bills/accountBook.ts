import { type Envelope, type NoParams, query, type Untold, type UntoldReply } from '../../endpoint'

/** What the member still has to account for. */
export interface AccountBook {
  /** Loans that are not paid back. */
  MyLoanAmount?: number
  /** Costs that he has not claimed. */
  MyCostAmount?: number
  /** Claimed, and not yet paid. */
  ReimbursementAmount?: number
  WriteOffAmount?: number
  NotWriteOffAmount?: number
}

export const GetMyAccountBook = query<NoParams, Envelope & { Result?: AccountBook }>('b2b', 'CustomerBill/GetMyAccountBook')

export const GetApplyBillStatistics = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetApplyBillStatistics')
export const GetLoanBillStatistics = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetLoanBillStatistics')
export const GetReimbursementBillStatistics = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetReimbursementBillStatistics')
