import { type AllowanceRecord, costSourceTypes, costStates, type KindFields } from '../../../src/common/endpoints/bills/costs'
import { type Finding, type Invoice, invoiceErrors } from '../../../src/common/endpoints/bills/invoices'
import { type World, worldPart } from '../../machinery/world'
import { billsOf } from '../bills/bills'
import { type Member, memberPart } from '../members/members'
import { type CategoryName, costCategories, type CostCategory } from './types'

export type CostState = keyof typeof costStates

/** The one record behind both expense modules. */
export interface Cost {
  id: number
  owner: Member
  state: CostState
  /** One of `costSourceTypes`. */
  source: number
  /** None until the member has completed a recognised cost. */
  category?: CostCategory
  /** Yuan */
  amount: number
  /** "YYYY-MM-DD" */
  payDate: string
  remark: string
  invoices: Invoice[]
  invoiceCount: number
  invoiceSource: number
  fields: KindFields
  images: string[]
  /** The number of the application to which it belongs. */
  applicationNo?: string
  /** The subsidy or mileage records from which it is made. */
  recordIds: AllowanceRecord['id'][]
}

const idsOf = worldPart(() => ({ cost: 5000, invoice: 80000 }))
const bookOf = memberPart(() => ({ costs: [] as Cost[], invoices: [] as Invoice[], hasFixedCosts: false }))

export const invoicesOf = (world: World, member: Member) => bookOf(world, member).invoices

/** A usable and verified one, unless told otherwise. */
export function addInvoice(world: World, member: Member, total: number, own: Partial<Invoice> = {}): Invoice {
  const InvoiceId = ++idsOf(world).invoice
  const invoice = {
    InvoiceId,
    ErrorType: invoiceErrors.none,
    ErrorRemindInfoList: [],
    InvoiceImageUrl: '/images/vouchers/receipt.svg',
    InvoiceType: 10010,
    InvoiceTypeDesc: '增值税电子普通发票',
    InvoiceCode: '031002600111',
    InvoiceNumber: `260${InvoiceId}`,
    InvoiceDate: world.clock.now().subtract(1, 'day').format('YYYY-MM-DD'),
    CheckCode: '482915',
    IdentifyInvoiceAmount: Math.round(total / 1.06 * 100) / 100,
    TotalAmount: total,
    IsVerified: !own.ErrorType,
    DifferenceResult: 1,
    ...own,
  }
  invoicesOf(world, member).push(invoice)
  return invoice
}

export type CostDraft = Pick<Cost, 'amount'> & Partial<Omit<Cost, 'id' | 'owner' | 'category'>> & { category?: CategoryName }

/** An ordinary cost gets one fitting invoice, unless it brings its own. */
export function addCost(world: World, owner: Member, { category: name, ...draft }: CostDraft): Cost {
  const category = costCategories.find(({ Name }) => Name === name)
  const { source = category?.SourceType ?? costSourceTypes.ordinary, payDate = world.clock.now().format('YYYY-MM-DD') } = draft
  const invoices = draft.invoices ?? (source ? [] : [addInvoice(world, owner, draft.amount, { DetailName: name, InvoiceDate: payDate })])
  const fields = { ...category && !source && { CheckInDepartDate: payDate }, ...draft.fields }
  const blank = { remark: '', invoiceCount: invoices.length, invoiceSource: 0, images: [], recordIds: [] }
  const cost: Cost = { state: 'open', ...blank, ...draft, id: ++idsOf(world).cost, owner, category, source, payDate, invoices, fields }
  bookOf(world, owner).costs.push(cost)
  return cost
}

const fixtures = new Map<string, (world: World, member: Member) => void>()

/** Declares costs with which a member starts: `make` calls `addCost`. `subject` names the group. */
export function fixedCosts(subject: string, make: (world: World, member: Member) => void) {
  fixtures.set(subject, make)
}

/** The newest first, without the deleted ones. Not for `fixedBills`, whose claims bring costs of their own. */
export function ownCosts(world: World, member: Member): Cost[] {
  billsOf(world)
  const book = bookOf(world, member)
  if (!book.hasFixedCosts) {
    book.hasFixedCosts = true
    for (const make of fixtures.values()) world.clock.atStart(() => make(world, member))
  }
  return book.costs
    .filter(({ state }) => state !== 'deleted')
    .sort((one, other) => other.payDate.localeCompare(one.payDate) || other.id - one.id)
}

export const ownCost = (world: World, member: Member, id?: number | string) => ownCosts(world, member).find(cost => cost.id === Number(id))

export function moveCosts(costs: Cost[], state: CostState) {
  for (const cost of costs) cost.state = state
}

/** The cost that a subsidy or mileage record has become. Deleting the cost frees the record. */
export const costOfRecord = (world: World, member: Member, source: number, id: AllowanceRecord['id']) =>
  ownCosts(world, member).find(cost => cost.source === source && cost.recordIds.some(own => String(own) === String(id)))

const allowances = new Map<number, (world: World, member: Member) => AllowanceRecord[]>()

/** Tells where a member's subsidy or mileage records are found, in the form in which the app gets them. */
export function allowanceSource(source: number, recordsOf: (world: World, member: Member) => AllowanceRecord[]) {
  allowances.set(source, recordsOf)
}

export function recordsWithIds(world: World, member: Member, source: number, ids: AllowanceRecord['id'][]) {
  const records = allowances.get(source)?.(world, member) ?? []
  return ids.flatMap(id => records.find(record => String(record.id) === String(id)) ?? [])
}

export const sumOf = (amounts: (number | string | null | undefined)[]) =>
  amounts.reduce<number>((fen, amount) => fen + Math.round(Number(amount ?? 0) * 100), 0) / 100

export function findingsOf({ invoices, amount, source }: Cost): Finding[] {
  const isShort = !source && sumOf(invoices.map(({ TotalAmount }) => TotalAmount)) < amount
  const reminders = invoices.flatMap(invoice => invoice.ErrorRemindInfoList ?? [])
  return isShort ? [...reminders, { Key: 2, Value: '发票金额小于费用金额', ErrorType: 2 }] : reminders
}

export function costTotalsOf(world: World, member: Member) {
  const total = (state: CostState) => sumOf(ownCosts(world, member).filter(cost => cost.state === state).map(({ amount }) => amount))
  return { MyCostAmount: total('open'), ReimbursementAmount: total('claiming') }
}
