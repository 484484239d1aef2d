import { untyped } from '../../endpoint'

export const GetPayInfoByPayType = untyped('b2b', 'Common/GetPayInfoByPayType')
export const GetOrderInfoAfterPayment = untyped('b2b', 'Common/GetOrderInfoAfterPayment')
export const GetOrderPayInfo = untyped('b2b', 'Order/GetOrderPayInfo')
