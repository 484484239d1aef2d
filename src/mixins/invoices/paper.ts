import { type Envelope, noRows } from '@/common/endpoint'
import { type Amount, toFen } from '@/common/utils/money'

declare module '@/kit/events' {
  interface PageEvents {
    /** Some of the orders in the list can no longer be invoiced. */
    invoiceRequested: void
  }
}

/** For `catch`: the refusal that only means "no rows" becomes an empty list, with the service's words for it. */
export function unlessNoRows(refusal?: Envelope | null): { noRowsText?: string, InvoiceList?: undefined, Result?: undefined } {
  if (refusal?.Code !== noRows) throw refusal
  return { noRowsText: refusal.Msg }
}

type Amounts = [total: Amount, serviceFee: Amount]

/** A labelled line for each product that is on the invoice. */
export const amountFacts = (hotel: Amounts, flight: Amounts, car: Amounts, sign = '') =>
  Object.entries({ 酒店金额: hotel, 机票金额: flight, 用车金额: car })
    .filter(([, [total]]) => toFen(total) > 0)
    .map(([label, [total, fee]]) => [label, `${sign}${total}元${toFen(fee) ? `（含${fee}元服务费）` : ''}`] as const)
