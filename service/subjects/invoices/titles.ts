import type { InvoiceTitle } from '../../../src/common/endpoints/invoices/titles'
import { type World, worldPart } from '../../machinery/world'
import type { Member } from '../members/members'
import { people } from '../members/people'

interface KeptTitle {
  Tid: string
  /** The phone number of the member who owns it. */
  phone: string
  title: InvoiceTitle
}

export const invoiceTitlesOf = worldPart((): KeptTitle[] => [
  { Tid: '1', phone: people.traveller.phone, title: { Type: 1, Title: '江畔酒店集团有限公司', No: '91310000MA1K000017' } },
  { Tid: '2', phone: people.accountant.phone, title: { Type: 1, Title: '远帆物流有限公司', No: '91310000MA1K000133' } },
  { Tid: '3', phone: people.accountant.phone, title: { Type: 0, Title: people.accountant.name, No: '91310000MA1K000133' } },
])

export const findTitle = (world: World, { person }: Member, Tid: string) =>
  invoiceTitlesOf(world).find(kept => kept.Tid === Tid && kept.phone === person.phone)

export const noSuchTitle = '发票抬头不存在'
export const isTaxNumber = (text = '') => /^[0-9A-Z]{15,20}$/.test(text)

const idsOf = worldPart(() => ({ last: 1000 }))
/** For titles, addresses and requests alike. None is given twice, not even after a deletion. */
export const newId = (world: World) => ++idsOf(world).last
