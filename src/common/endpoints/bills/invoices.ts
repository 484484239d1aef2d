import { command, type Envelope, type NoParams, query, type Untold, type UntoldReply } from '../../endpoint'
import type { Coded } from './bills'

/** Something that the service has found wrong. */
export interface Finding {
  Key?: number | string
  Value?: string
  /** 10: found by the validation of a claim */
  ErrorType?: number
}

export const invoiceErrors = { none: 0, wrong: 1, void: 2, used: 3, tooOld: 4, unreadable: 5 } as const

/** One invoice that was found on a picture. */
export interface Invoice {
  /** 0 when it was not stored. */
  InvoiceId: number
  /** One of `invoiceErrors`. */
  ErrorType: number
  ErrorMsg?: string
  ErrorRemindInfoList?: Finding[]
  InvoiceImageUrl?: string
  InvoiceType?: number | string
  InvoiceTypeDesc?: string
  InvoiceCode?: string
  InvoiceNumber?: string
  InvoiceDate?: string
  CheckCode?: string | number
  /** Without tax. */
  IdentifyInvoiceAmount?: number
  TotalAmount?: number | string
  DetailName?: string
  IsVerified?: boolean
  /** 0: the picture could not be read. */
  DifferenceResult?: number
  NeedCheckCode?: boolean
  NeedInvoiceAmount?: number
}

export interface TypedInvoice {
  IsSingleIdentify: true
  ImageUrl: string
  InvoiceId: number
  InvoiceType: number | string
  InvoiceCode: string
  InvoiceNumber: string
  InvoiceDate: string
  CheckCode: string | 0
  InvoiceAmount: string
}

/** A picture to read, or one invoice as the member has corrected it. */
export type InvoiceParams = { ImageUrl: string } | TypedInvoice

export const AddCostInvoice = command<
  InvoiceParams,
  Envelope & { Result?: { invoices?: Invoice[] } }
>('b2b', 'CustomerBill/AddCostInvoice')
export const GetInvoiceTypeList = query<
  NoParams,
  Envelope & { Result?: { InvoiceTypeList?: Coded[] } }
>('b2b', 'CustomerBill/GetInvoiceTypeList')

export const DeleteCostInvoice = command<Untold, UntoldReply>('b2b', 'CustomerBill/DeleteCostInvoice')
