import { navigateTo } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type Invoice, invoiceErrors } from '@/common/endpoints/bills/invoices'
import { askedRow, onAnswer } from '@/mixins/pickers/picker'
import { membersCostModule } from './modules'

/** What the invoice form has made of an invoice: the whole of one that was verified, what was typed of one that was only saved. */
export interface Correction {
  old: Invoice
  invoice: Partial<Invoice>
  isVerified?: boolean
}

export const recognitionPage = '/pages/bill/invoiceIdentify/invoiceIdentify'

export const isCorrectable = ({ ErrorType }: Invoice) => ErrorType === invoiceErrors.wrong || ErrorType === invoiceErrors.unreadable

export const editInvoice = (invoice: Invoice) => askedRow.give({ row: 'invoice', current: invoice }, () =>
  navigateTo(membersCostModule().pages.invoice, {
    invoiceId: invoice.InvoiceId,
    invoiceCode: invoice.InvoiceCode ?? '',
    invoiceNumber: invoice.InvoiceNumber ?? '',
    checkCode: invoice.CheckCode ?? '',
    invoiceDate: invoice.InvoiceDate ?? '',
    invoiceAmount: invoice.IdentifyInvoiceAmount ?? '',
    needCheckCode: invoice.NeedCheckCode,
    needInvoiceAmount: invoice.NeedInvoiceAmount,
    invoiceType: invoice.InvoiceType ?? '',
    invoiceTypeDesc: invoice.InvoiceTypeDesc ?? '',
  }))

/** What recognition could not read, the user has typed. */
const corrected = { ErrorType: invoiceErrors.none, DifferenceResult: undefined }

/** What was not stored has no id, and is known by all that recognition says of it. */
const isSame = (one: Invoice, other: Invoice) =>
  one.InvoiceId ? isSameId(one.InvoiceId, other.InvoiceId) : JSON.stringify(one) === JSON.stringify(other)

function withCorrection(invoices: Invoice[], { old: former, invoice, isVerified }: Correction): Invoice[] {
  const old = invoices.find(one => isSame(one, former))
  if (!old) return invoices
  if (!isVerified) return invoices.map(one => one === old ? { ...old, ...invoice, ...corrected } : one)
  const verified = { ...invoice as Invoice, InvoiceImageUrl: invoice.InvoiceImageUrl || old.InvoiceImageUrl }
  return [...invoices.filter(one => one !== old), verified]
}

/**
 * Takes the invoice form's result: a verified invoice moves to the end, a saved one is usable in its place. At once, since the next
 * invoice may be under correction already.
 */
export const followCorrections = (change: (correct: (invoices: Invoice[]) => Invoice[]) => unknown) =>
  onAnswer<Correction>('invoice', correction => change(invoices => withCorrection(invoices, correction)), { isAtOnce: true })
