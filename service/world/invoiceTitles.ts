import type { InvoiceTitle } from '../../src/common/endpoints/b2b/customer'
import { people } from './members'

interface KeptTitle {
  Tid: string
  /** Whose it is. */
  phone: string
  title: InvoiceTitle
}

export function createInvoiceTitles(): KeptTitle[] {
  return [{ Tid: '1', phone: people.traveller.phone, title: { Type: 1, Title: '江畔酒店集团有限公司', No: '91310000MA1K000017' } }]
}
