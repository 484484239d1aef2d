import { costSourceTypes, type KindFields, SaveCost, type SaveCostParams, type SavedCost } from '../../../src/common/endpoints/bills/costs'
import { type Invoice, invoiceErrors } from '../../../src/common/endpoints/bills/invoices'
import { SaveExpenseCostInfo } from '../../../src/common/endpoints/expenseControl/costs'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { isAmount, wrongAmount } from '../billForms/submit'
import type { Member } from '../members/members'
import { addCost, type Cost, costOfRecord, findingsOf, invoicesOf, ownCost, ownCosts, recordsWithIds, sumOf } from './store'
import { costCategories } from './types'
import { costRow } from './views'

const kindFields: (keyof KindFields)[] = [
  'StayDepartArea',
  'ArriveArea',
  'CheckInDepartDate',
  'LeaveDate',
  'StayDays',
  'Price',
  'SeatsClass',
  'TravelerName',
  'GuestName',
  'SpecificReason',
  'SpecificReasonDesc',
]

/** The invoices with these ids, or why `cost` cannot have them. */
function freeInvoices(world: World, member: Member, ids: number[], cost?: Cost): Invoice[] | string {
  const taken = ownCosts(world, member).flatMap(other => other === cost ? [] : other.invoices)
  const invoices = invoicesOf(world, member).filter(({ InvoiceId }) => ids.includes(InvoiceId))
  if (invoices.length < new Set(ids).size) return '发票不存在'
  if (invoices.some(invoice => taken.includes(invoice))) return '该发票已生成费用，请勿重复使用'
  return invoices.some(invoice => invoice.ErrorType !== invoiceErrors.none && !cost?.invoices.includes(invoice)) ? '发票不可用' : invoices
}

/** The amount of a subsidy or mileage cost comes from its records. */
function allowanceOf(world: World, member: Member, source: number, params: SaveCostParams, cost?: Cost) {
  const isMileage = source === costSourceTypes.mileage
  const recordIds = (isMileage ? params.MileageAllowanceIds : params.MissionAllowanceIds) ?? []
  const records = recordsWithIds(world, member, source, recordIds)
  if (!records.length || records.length < recordIds.length) return '补贴记录不存在'
  if (recordIds.some(id => (costOfRecord(world, member, source, id) ?? cost) !== cost)) return '所选记录已生成费用'
  return { recordIds, amount: sumOf(records.map(record => isMileage ? record.allowanceAmount : record.travelSubsidyAmount)) }
}

/** Mileage records name an application by its business number. */
const billNumberOf = (no: string | 0) => no ? String(no).replace(/^CC/, 'SQ') : undefined

function fromEditor(world: World, member: Member, params: SaveCostParams): Cost[] | string {
  const id = params.CostId || params.Id
  const cost = ownCost(world, member, id)
  if (id && !cost) return '费用不存在'
  if (cost && cost.state !== 'open') return '当前状态的费用不能修改'

  const source = cost?.source ?? params.SourceType ?? costSourceTypes.ordinary
  const category = costCategories.find(({ Id }) => Id === (params.CostTypeId ?? params.CostType))
    ?? (source ? costCategories.find(({ SourceType }) => SourceType === source) : undefined)
  const invoices = freeInvoices(world, member, params.InvoiceId, cost)
  const isRed = typeof invoices !== 'string' && sumOf(invoices.map(({ TotalAmount }) => TotalAmount)) < 0
  const ordinary = isAmount(params.PayAmount, isRed) ? { amount: Number(params.PayAmount) } : wrongAmount
  const money = source ? allowanceOf(world, member, source, params, cost) : ordinary
  if (!category) return '费用类别不存在'
  if (typeof invoices === 'string') return invoices
  if (typeof money === 'string') return money
  if (!(isRed ? money.amount : money.amount > 0)) return '费用金额必须大于0'

  return [Object.assign(cost ?? addCost(world, member, { amount: 0, source, invoices }), {
    ...money,
    category,
    invoices,
    payDate: params.PayDate,
    remark: params.Remark ?? '',
    invoiceCount: params.InvoiceCount ?? invoices.length,
    invoiceSource: params.InvoiceSource,
    images: params.OtherImages ?? [],
    fields: Object.fromEntries(kindFields.map(field => [field, params[field]])),
    ...params.ApplyBillSerialNo !== undefined && { applicationNo: billNumberOf(params.ApplyBillSerialNo) },
  })]
}

/** Each invoice becomes a cost, which the member still has to complete. */
function fromInvoices(world: World, member: Member, { InvoiceId }: SaveCostParams): Cost[] | string {
  const invoices = InvoiceId.length ? freeInvoices(world, member, InvoiceId) : '请上传发票'
  return typeof invoices === 'string'
    ? invoices
    : invoices.map(one => addCost(world, member, { amount: Number(one.TotalAmount), payDate: one.InvoiceDate, invoices: [one] }))
}

function save(world: World, member: Member, params: SaveCostParams): SavedCost | string {
  const costs = (params.PayDate ? fromEditor : fromInvoices)(world, member, params)
  if (typeof costs === 'string') return costs
  // An ordinary cost's editor knows the cost itself, and whoever photographs invoices these.
  const fromRecords = costs.filter(({ source }) => source).map(cost => costRow(world, cost))
  const CostList = params.PayDate ? fromRecords : costs.map(({ id }) => ({ CostId: id }))
  return { CostId: costs[0]!.id, CostList, ErrorRemindInfoList: costs.flatMap(findingsOf) }
}

answer(SaveCost, (params, { world, member }) => {
  const saved = save(world, member, params)
  return typeof saved === 'string' ? refuse(saved) : okFields({ Result: saved })
})

answer(SaveExpenseCostInfo, (params, { world, member }) => {
  const saved = save(world, member, params)
  return typeof saved === 'string' ? refuse(saved) : ok(saved)
})
