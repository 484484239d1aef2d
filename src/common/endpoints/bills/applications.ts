import { untyped } from '../../endpoint'

export const CreateTrevalApplyBill = untyped('b2b', 'CustomerBill/CreateTrevalApplyBill')
export const CreateDailyApplyBill = untyped('b2b', 'CustomerBill/CreateDailyApplyBill')
export const GetDailyApplyBillDetail = untyped('b2b', 'CustomerBill/GetDailyApplyBillDetail')
export const GetTravelApplyBillDetail = untyped('b2b', 'CustomerBill/GetTravelApplyBillDetail')
export const ConfirmTravel = untyped('b2b', 'CustomerBill/ConfirmTravel')
