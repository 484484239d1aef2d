import { type Endpoint, filled } from '@/common/endpoint'
import {
  type BillDetail,
  type ClassicDetailParams,
  type ClassicDetailReply,
  GetDailyApplyBillDetail,
  GetLoanApplyBillDetail,
  GetLoanExpenseDetail,
  GetPaymentBillDetail,
  GetRepaymentBillDetail,
  GetRepaymentExpenseDetail,
  GetTravelApplyBillDetail,
  GetTravelApplyExpenseDetail,
  type NewDetailParams,
  type NewDetailReply,
} from '@/common/endpoints/bills/details'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { setMemberId } from '@/common/members/login'
import { $request } from '@/common/request'

/** Where bills of one type are read. With both endpoints, the member's expense module chooses. */
export interface BillSource<Detail extends BillDetail> {
  type: number
  classic?: Endpoint<ClassicDetailParams, ClassicDetailReply<Detail>>
  newer?: Endpoint<NewDetailParams, NewDetailReply<Detail>>
  /** Under which name the classic endpoint is told the type. */
  typeKey?: 'BillType' | 'ExpenseType'
}

export const billSources = {
  travel: { type: 1, classic: GetTravelApplyBillDetail, newer: GetTravelApplyExpenseDetail },
  daily: { type: 2, classic: GetDailyApplyBillDetail },
  loan: { type: 3, classic: GetLoanApplyBillDetail, newer: GetLoanExpenseDetail },
  newLoan: { type: 3, newer: GetLoanExpenseDetail },
  payment: { type: 7, classic: GetPaymentBillDetail },
  repayment: { type: 9, classic: GetRepaymentBillDetail },
  newRepayment: { type: 9, newer: GetRepaymentExpenseDetail },
}

/** One record whichever module answers, with its number, its last change and its buttons each under one name. */
export async function fetchBill<Detail extends BillDetail>(
  { type, classic, newer, typeKey = 'BillType' }: BillSource<Detail>,
  serialNo: string,
  { enterpriseId = 0, isReSubmit: IsReSubmit = false }: { enterpriseId?: number | string, isReSubmit?: boolean } = {},
) {
  const { IsUserNewExpense } = await learnUnlessRefused(getCustomerIndexInfo)
  const newKeys = { ExpenseType: type, SerialNo: serialNo, IsReSubmit }
  // For members of the newer module, the classic service may go by either's names.
  const classicKeys = { [typeKey]: type, BillSerialNo: serialNo, ...IsUserNewExpense ? newKeys : { IsReSubmit } }
  const reply = newer && (!classic || IsUserNewExpense)
    ? await $request({ apiName: newer, params: setMemberId(newKeys, enterpriseId) })
    : await $request({ apiName: classic!, params: setMemberId(classicKeys, enterpriseId) })
  const { Result, Data, ButtonList } = reply as Partial<ClassicDetailReply<Detail> & NewDetailReply<Detail>>
  const bill = filled(Result) ?? filled(Data)
  if (!bill) throw { ...reply, Msg: reply.Msg || '未找到该单据' }
  return {
    ...bill,
    BillSerialNo: bill.BillSerialNo || bill.SerialNo || serialNo,
    UpdateTime: bill.UpdataDate || bill.UpdatDate || bill.UpdateTime,
    ButtonList: filled(ButtonList) ?? bill.ButtonList ?? [],
  }
}
