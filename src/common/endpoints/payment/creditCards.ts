import { untyped } from '../../endpoint'

export const GetCreditCardPageInfos = untyped('common', 'api/credit/GetCreditCardPageInfos')
export const GetBlongBankInfos = untyped('common', 'api/credit/GetBlongBankInfos')
export const SubmitCreditCard = untyped('common', 'api/credit/SubmitCreditCard')
export const DeleteCreditCard = untyped('common', 'api/credit/DeleteCreditCard')
