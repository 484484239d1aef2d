import type { InvoiceTitle } from '../../../src/common/endpoints/invoices/titles'
import { worldPart } from '../../machinery/world'
import { people } from '../members/people'

interface KeptTitle {
  Tid: string
  /** The phone number of the member who owns it. */
  phone: string
  title: InvoiceTitle
}

export const invoiceTitlesOf = worldPart((): KeptTitle[] => {
  return [{ Tid: '1', phone: people.traveller.phone, title: { Type: 1, Title: '江畔酒店集团有限公司', No: '91310000MA1K000017' } }]
})
