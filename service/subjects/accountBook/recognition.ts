import {
  AddCostInvoice,
  GetInvoiceTypeList,
  type Invoice,
  invoiceErrors,
  type InvoiceParams,
  type TypedInvoice,
} from '../../../src/common/endpoints/bills/invoices'
import { AddCostInvoice as AddExpenseInvoice } from '../../../src/common/endpoints/expenseControl/costs'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { type World, worldPart } from '../../machinery/world'
import type { Member } from '../members/members'
import { addInvoice, invoicesOf, ownCosts } from './store'

const invoiceTypes = Object.entries({
  10001: '增值税专用发票',
  10002: '货运运输业增值税专用发票',
  10003: '增值税电子专用发票',
  10004: '增值税普通发票',
  10010: '增值税电子普通发票',
  10011: '增值税普通发票（卷式）',
  10014: '通行费电子发票',
  10015: '机动车销售统一发票',
  10016: '全电专用发票',
  10017: '全电普通发票',
  10200: '定额发票',
  10500: '出租车发票',
  10503: '火车票',
  10506: '航空运输电子客票行程单',
}).map(([Key, Value]) => ({ Key: Number(Key), Value }))

const withCheckCode = [10004, 10010, 10011, 10014]
const withoutCode = [10016, 10017]
/** The others are kept as typed. */
const verifiedByNewModule = [10001, 10003, 10015, ...withCheckCode]
const verifiedByClassicModule = [...verifiedByNewModule, 10002, ...withoutCode]

const notFound = '查无此票，请核对发票信息'
const tooOld = '只能查验一年内开具的发票'

type Found = [total: number, own: Partial<Invoice>]
const hotel: Found = [468, { DetailName: '*住宿服务*住宿费' }]
const meal: Found = [126.5, { DetailName: '*餐饮服务*餐费' }]
const faulty = (ErrorType: number, ErrorMsg: string, own?: Partial<Invoice>): Found => [238, { ...meal[1], ErrorType, ErrorMsg, ...own }]

export const unreadable: Partial<Invoice> = {
  ErrorType: invoiceErrors.unreadable,
  ErrorMsg: '图片模糊，未能识别',
  DifferenceResult: 0,
  InvoiceDate: '1900-01-01',
  IdentifyInvoiceAmount: undefined,
  InvoiceType: '',
  InvoiceTypeDesc: '',
  InvoiceCode: '',
  InvoiceNumber: '',
  CheckCode: '',
  DetailName: '',
}

const faults = [
  // Its number lacks a digit.
  faulty(invoiceErrors.wrong, notFound, { InvoiceNumber: '2608841' }),
  faulty(invoiceErrors.void, '该发票已作废'),
  faulty(invoiceErrors.used, '该发票已被使用'),
  faulty(invoiceErrors.tooOld, tooOld, { InvoiceDate: '2020-06-01' }),
  [0, unreadable] as Found,
]

/** What a picture can give: its invoices, or a refusal. */
const pictures = {
  usable: [hotel],
  two: [hotel, meal],
  wrong: faults.slice(0, 1),
  each: [hotel, ...faults],
  none: [],
  refused: '发票识别服务繁忙，请稍后再试',
}
type Picture = keyof typeof pictures

/** The desk chooses what the next picture gives; those after it give one usable invoice again. */
export const scannerOf = worldPart(() => ({ next: 'usable' as Picture }))

route('POST', '/desk/nextPicture', async (context, world) => {
  const { gives } = await context.req.json()
  if (!Object.hasOwn(pictures, gives)) return context.text(`"gives" is one of ${Object.keys(pictures).join(', ')}`, 400)
  scannerOf(world).next = gives
  return context.body(null, 204)
})

function read(world: World, member: Member, InvoiceImageUrl: string) {
  const scanner = scannerOf(world)
  const found = pictures[scanner.next]
  scanner.next = 'usable'
  if (typeof found === 'string') return found
  // The last day of the member's latest trip, so that the cost can be claimed under it.
  const InvoiceDate = world.clock.now().subtract(8, 'day').format('YYYY-MM-DD')
  return found.map(([total, own]): Invoice => {
    const invoice = { InvoiceDate, ...own, InvoiceImageUrl }
    // What can't be read is not stored, and has no id.
    if (own === unreadable) return { InvoiceId: 0, ErrorType: invoiceErrors.unreadable, ...invoice }
    return addInvoice(world, member, world.has('invoice: red', InvoiceImageUrl, total) ? -total : total, invoice)
  })
}

function verdictOn(world: World, { InvoiceCode, InvoiceNumber, InvoiceDate, CheckCode, InvoiceType }: TypedInvoice) {
  const isKnown = /^(\d{8}|\d{20})$/.test(InvoiceNumber)
    && (withoutCode.includes(Number(InvoiceType)) || /^\d{10,12}$/.test(InvoiceCode))
    && (!withCheckCode.includes(Number(InvoiceType)) || /^\d{6}$/.test(String(CheckCode)))
  if (!isKnown || world.clock.now().isBefore(InvoiceDate, 'day')) return { ErrorType: invoiceErrors.wrong, ErrorMsg: notFound }
  return world.clock.now().diff(InvoiceDate, 'year') ? { ErrorType: invoiceErrors.tooOld, ErrorMsg: tooOld } : undefined
}

function correct(world: World, member: Member, typed: TypedInvoice, verifiedTypes: number[]) {
  // The invoices of the fixed costs come into being with them.
  ownCosts(world, member)
  const invoice = Number(typed.InvoiceId)
    ? invoicesOf(world, member).find(({ InvoiceId }) => InvoiceId === Number(typed.InvoiceId))
    : addInvoice(world, member, 0, { InvoiceImageUrl: typed.ImageUrl })
  const type = invoiceTypes.find(({ Key }) => Key === Number(typed.InvoiceType))
  if (!invoice) return '发票不存在'
  if (!type) return '发票类型不正确'
  if (invoice.ErrorType === invoiceErrors.void || invoice.ErrorType === invoiceErrors.used) return [invoice]

  const isChecked = verifiedTypes.includes(type.Key)
  const fault = isChecked ? verdictOn(world, typed) : undefined
  const { InvoiceCode, InvoiceNumber, InvoiceDate, CheckCode, InvoiceAmount } = typed
  return [Object.assign(invoice, {
    InvoiceCode,
    InvoiceNumber,
    InvoiceDate,
    CheckCode,
    InvoiceType: type.Key,
    InvoiceTypeDesc: type.Value,
    // The tax office knows the total of an invoice that it has issued.
    TotalAmount: (isChecked && invoice.TotalAmount) || Number(InvoiceAmount) || (isChecked ? meal[0] : 0),
    ErrorType: invoiceErrors.none,
    ErrorMsg: '',
    IsVerified: isChecked && !fault,
    DifferenceResult: 1,
    ...fault,
  })]
}

const invoicesFor = (world: World, member: Member, params: InvoiceParams, verifiedTypes: number[]) =>
  'IsSingleIdentify' in params ? correct(world, member, params, verifiedTypes) : read(world, member, params.ImageUrl)

answer(AddCostInvoice, (params, { world, member }) => {
  const invoices = invoicesFor(world, member, params, verifiedByClassicModule)
  return typeof invoices === 'string' ? refuse(invoices) : okFields({ Result: { invoices } })
})

answer(AddExpenseInvoice, (params, { world, member }) => {
  const Invoices = invoicesFor(world, member, params, verifiedByNewModule)
  return typeof Invoices === 'string' ? refuse(Invoices) : ok({ Invoices })
})

answer(GetInvoiceTypeList, () => okFields({ Result: { InvoiceTypeList: invoiceTypes } }))
