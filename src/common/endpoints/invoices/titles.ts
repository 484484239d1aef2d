import { command, type Envelope, query, untyped } from '../../endpoint'

/** The buyer whom an invoice names. */
export interface InvoiceTitle {
  /** 0 a person, 1 a company, 2 a company that also gets special VAT invoices */
  Type: number
  Title: string
  /** Tax number. */
  No?: string
  RegisterAddress?: string
  CompanyTel?: string
  RegisterBank?: string
  BankNum?: string
}

export const SubmitInvoiceTitleInfo = command<InvoiceTitle & { Tid?: string }, Envelope>('b2b', 'Customer/SubmitInvoiceTitleInfo')
export const GetInvoiceTitleInfo = query<{ Tid: string }, Envelope & { TitleInfo: InvoiceTitle }>('b2b', 'Customer/GetInvoiceTitleInfo')

export const GetInvoiceTitleList = untyped('b2b', 'Customer/GetInvoiceTitleList')
export const DelInvoiceTitleInfo = untyped('b2b', 'Customer/DelInvoiceTitleInfo')
export const saveMemberInvoiceApi = untyped('norvant-m-api', 'member/invoice/save', 'POST')
export const pageMemberInvoiceApi = untyped('norvant-m-api', 'member/invoice/page', 'POST')
export const deleteMemberInvoiceApi = untyped('norvant-m-api', 'member/invoice/delete', 'POST')
