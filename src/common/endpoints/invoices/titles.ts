import { command, type Envelope, type NewReply, query } from '../../endpoint'
import type { Paged } from './invoices'
import type { PageRequest, Results } from './settlement'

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

export type ListedTitle = InvoiceTitle & { Tid: string }

export const GetInvoiceTitleList = query<Paged, Envelope & { TitleList?: ListedTitle[] }>('b2b', 'Customer/GetInvoiceTitleList')
export const DelInvoiceTitleInfo = command<{ Tid: string }, Envelope>('b2b', 'Customer/DelInvoiceTitleInfo')

export const titleKinds = { company: 1, person: 2 }

/** A title for electronic invoices. The tax number, address, phone and bank are a company's only. */
export interface MemberInvoiceTitle {
  id: number
  type: number
  invoiceTitle: string
  email: string
  invoiceTax?: string
  companyAddress?: string
  companyPhone?: string
  companyBankName?: string
}

export const saveMemberInvoiceApi = command<
  Omit<MemberInvoiceTitle, 'id'> & { id?: number, selectEnterpriseId?: number },
  Envelope
>('norvant-m-api', 'member/invoice/save', 'POST')
/** `type` 0 lists both kinds. */
export const pageMemberInvoiceApi = query<
  PageRequest & { selectEnterpriseId?: number, type: number },
  NewReply<Results<MemberInvoiceTitle>>
>('norvant-m-api', 'member/invoice/page', 'POST')
export const deleteMemberInvoiceApi = command<{ id: number }, Envelope>('norvant-m-api', 'member/invoice/delete', 'POST')
