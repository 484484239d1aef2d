import { command, type Envelope, type NoParams, orderCommand, query, type Reply } from '../../endpoint'

export interface SavedCard {
  CreditID: number
  BelongBank: string
  /** With its middle hidden. */
  CreditNumber: string
}

export interface Guarantee {
  /** The saved card; 0 for a new one. */
  Id: number
  ProductType: number
  OrderSerialNo: string
  CreditNumber: string
  BelongBank: string
  /** "YYYY-MM" */
  ValidDate: string
  HolderName: string
  /** 0 identity card, 1 passport, 2 other */
  IdType: number
  IdNumber: string
  /** The CVV2. */
  VeryfyCode: string
  /** The card is to be saved. */
  IsOften: boolean
}

export const GetCreditCardPageInfos = query<
  NoParams,
  Reply<{ CreditCards?: SavedCard[], Desc?: string }>
>('common', 'api/credit/GetCreditCardPageInfos')
export const GetBlongBankInfos = query<
  NoParams,
  Reply<{ BlongBanks?: { Name: string, Type: string }[] }>
>('common', 'api/credit/GetBlongBankInfos')
export const SubmitCreditCard = orderCommand<Guarantee, Envelope>('common', 'api/credit/SubmitCreditCard')
export const DeleteCreditCard = command<{ CreditID: number }, Envelope>('common', 'api/credit/DeleteCreditCard')
