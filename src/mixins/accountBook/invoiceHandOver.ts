import { navigateTo } from '@/kit/page'
import { type Invoice, invoiceErrors } from '@/common/endpoints/bills/invoices'
import { askedRow, onAnswer } from '@/mixins/pickers/picker'
import { membersCostModule } from './modules'

/** The invoice form marks its result with the invoice's former id: by the first when verified, by the second when only saved. */
export type Correction = Partial<Invoice> & { oldInvoiceId?: number, oldOnlySaveInvoiceId?: number }

export const recognitionPage = '/pages/bill/invoiceIdentify/invoiceIdentify'

export const isCorrectable = ({ ErrorType }: Invoice) => ErrorType === invoiceErrors.wrong || ErrorType === invoiceErrors.unreadable

/** Its form gets its picture. */
export const editInvoice = (invoice: Invoice) => askedRow.give({ row: 'invoice', current: invoice.InvoiceImageUrl }, () =>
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

function withCorrection(invoices: Invoice[], { oldInvoiceId, oldOnlySaveInvoiceId, ...fields }: Correction): Invoice[] {
  const id = oldInvoiceId || oldOnlySaveInvoiceId
  const old = id ? invoices.find(({ InvoiceId }) => InvoiceId === id) : undefined
  if (!old) return invoices
  if (!oldInvoiceId) return invoices.map(invoice => invoice === old ? { ...old, ...fields, ...corrected } : invoice)
  const verified = { ...fields as Invoice, InvoiceImageUrl: fields.InvoiceImageUrl || old.InvoiceImageUrl }
  return [...invoices.filter(invoice => invoice !== old), verified]
}

/**
 * Takes the invoice form's result: a verified invoice moves to the end, a saved one is usable in its place. At once, since the next
 * invoice may be under correction already.
 */
export const followCorrections = (change: (correct: (invoices: Invoice[]) => Invoice[]) => unknown) =>
  onAnswer<Correction>('invoice', correction => change(invoices => withCorrection(invoices, correction)), { isAtOnce: true })
