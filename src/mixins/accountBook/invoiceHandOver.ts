import { navigateTo } from '@/kit/page'
import type { Coded } from '@/common/endpoints/bills/bills'
import { type Invoice, invoiceErrors } from '@/common/endpoints/bills/invoices'
import { globalData } from '@/common/globalData'
import { membersCostModule } from './modules'

/** The invoice form marks its result with the invoice's former id: by the first when verified, by the second when only saved. */
type Correction = Partial<Invoice> & { oldInvoiceId?: number, oldOnlySaveInvoiceId?: number }

declare module '@/kit/events' {
  interface PageEvents {
    /** The result came only after the return from the invoice form. */
    invoiceCorrected: Correction
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    /** What has become of the invoice that was corrected, and its picture. */
    SingleInvoiceData?: Correction
    SingleInvoiceImage?: string
    checkInvoiceType?: Partial<Coded>
    /** Recognised invoices, for the editor that has asked for them. */
    costInvoiceList?: Invoice[]
  }
}

export const recognitionPage = '/pages/bill/invoiceIdentify/invoiceIdentify'

export function takeCostInvoices() {
  const invoices = globalData.costInvoiceList
  globalData.costInvoiceList = []
  return invoices
}

export const isCorrectable = ({ ErrorType }: Invoice) => ErrorType === invoiceErrors.wrong || ErrorType === invoiceErrors.unreadable

export function editInvoice(invoice: Invoice) {
  globalData.SingleInvoiceImage = invoice.InvoiceImageUrl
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
  })
}

/** What recognition could not read, the user has typed. */
const corrected = { ErrorType: invoiceErrors.none, DifferenceResult: undefined }

function takeCorrection(): Correction {
  const correction = globalData.SingleInvoiceData ?? {}
  globalData.SingleInvoiceData = {}
  return correction
}

/** Takes the invoice form's result, if there is one: a verified invoice moves to the end, a saved one is usable in its place. */
export function withCorrection(invoices: Invoice[], correction = takeCorrection()): Invoice[] {
  const { oldInvoiceId, oldOnlySaveInvoiceId, ...fields } = correction
  const id = oldInvoiceId || oldOnlySaveInvoiceId
  const old = id ? invoices.find(({ InvoiceId }) => InvoiceId === id) : undefined
  if (!old) return invoices
  if (!oldInvoiceId) return invoices.map(invoice => invoice === old ? { ...old, ...fields, ...corrected } : invoice)
  const verified = { ...fields as Invoice, InvoiceImageUrl: fields.InvoiceImageUrl || old.InvoiceImageUrl }
  return [...invoices.filter(invoice => invoice !== old), verified]
}
