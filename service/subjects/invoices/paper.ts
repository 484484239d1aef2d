import { noRows } from '../../../src/common/endpoint'
import {
  AddCustomerInvoice,
  GetCustomerInvoiceDetail,
  GetHistoryInvoiceList,
  GetInvoiceDetialOrders,
  GetInvoiceOrderList,
  GetInvoiceSubmitInfo,
  type InvoiceOrder,
  type InvoiceStatus,
  invoiceTypes,
} from '../../../src/common/endpoints/invoices/invoices'
import { answer, okFields, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { legsOf, productOf } from '../orders/products'
import type { Product } from '../orders/record'
import { timeText } from '../orders/views'
import { acceptPayables } from '../payment/payables'
import { addressesOf, fullAddress, noSuchAddress } from './addresses'
import {
  addRequest,
  amountOf,
  invoiceable,
  type InvoiceRequest,
  mayInvoiceCompany,
  noSuchRequest,
  notAllowed,
  notInvoiceable,
  requestsBy,
  type Share,
  sharesNamed,
  stageOf,
} from './requests'
import { findTitle, newId, noSuchTitle } from './titles'

const feeProduct = 30
const expressFee = 12
/** Part of the price of each flight order. */
const flightServiceFee = 10
const onPaper: Product[] = ['hotel', 'flight', 'car']

/** Nothing for a member who may not invoice what the enterprise has paid. */
function offered(world: World, member: Member, InvoiceType: number) {
  const isCompanys = InvoiceType === invoiceTypes.company
  if (isCompanys && !mayInvoiceCompany(member)) return undefined
  return invoiceable(world, member, isCompanys).filter(({ order }) => onPaper.includes(order.product))
}

function orderView({ order, amount }: Share): InvoiceOrder {
  const [first, ...others] = legsOf(order).map(({ title, name, priceName, starts, ends }) => ({
    Name: title,
    Intro: order.product === 'hotel' ? `${starts.format('M月D日')}至${ends.format('M月D日')}` : `${starts.format('M月D日 HH:mm')}出发`,
    Remark: [`${name} ${priceName}`.trim()],
    Creater: order.booker.person.name,
  }))
  const isRoundTrip = order.product === 'flight' && order.details.way === 'roundTrip'
  const BackFlightOrderView = isRoundTrip ? others[(order.details.flightsOut ?? 1) - 1] : undefined
  return { ...first!, OrderSerialNo: order.no, TotalPrice: amount, BackFlightOrderView }
}

function summaryOf(shares: Share[]) {
  const of = (product: Product) => shares.filter(({ order }) => order.product === product)
  const InvoiceDetail = [...new Set(shares.map(({ order }) => `代订${productOf(order).name}费`))].join('、')
  const both = { InvoiceDetail, FlightServicePrice: flightServiceFee * of('flight').length }
  return { both, hotel: amountOf(of('hotel')), flight: amountOf(of('flight')), car: amountOf(of('car')) }
}

const paperRequests = (world: World, member: Member) => requestsBy(world, member).filter(({ mail }) => mail)
const requestWithId = (world: World, member: Member, id?: string) => paperRequests(world, member).find(request => String(request.id) === id)

function statusOf(world: World, request: InvoiceRequest): InvoiceStatus {
  const stage = stageOf(world, request)
  return [{ 待支付: 1, 开票中: 2, 已开票: 3 }[stage], stage]
}

answer(GetInvoiceOrderList, ({ OrderCreateDate, InvoiceType, Page }, { world, member }) => {
  const shares = offered(world, member, InvoiceType)?.filter(({ order }) => order.createdAt.format('YYYY-MM') === OrderCreateDate)
  if (!shares) return refuse(notAllowed, '0002')
  if (!shares.length) return refuse('没有可开票的订单', noRows)
  return okFields({ InvoiceList: { Orders: pageOf(shares, Page.Index, Page.Size).map(orderView) } })
})

answer(GetInvoiceSubmitInfo, ({ OrderSerialNoList, InvoiceType }, { world, member }) => {
  const shares = sharesNamed(offered(world, member, InvoiceType) ?? [], OrderSerialNoList)
  if (!shares.length) return refuse(OrderSerialNoList.length ? notInvoiceable : '请先选择需要开票的订单')
  const { both, hotel, flight, car } = summaryOf(shares)
  const InvoiceExplain = ['发票金额为订单实付金额，不含优惠券和积分抵扣的部分。', '支付快递费后开票，发票将在3个工作日内寄出。', '每张订单只能开票一次。']
  return okFields({
    Result: { ...both, InvoiceExplain, HotelTotelPrice: hotel, FlightTotelPrice: flight, CarTotelPrice: car, ExpressPrice: expressFee },
  })
})

answer(AddCustomerInvoice, ({ InvoiceOrders, InvoiceId, AddressId, InvoiceType }, { world, member }) => {
  const shares = sharesNamed(offered(world, member, InvoiceType) ?? [], InvoiceOrders)
  const title = findTitle(world, member, InvoiceId)?.title
  const mail = addressesOf(world, member).get(AddressId)
  if (!shares.length) return refuse(notInvoiceable)
  if (!title) return refuse(noSuchTitle)
  if (!mail) return refuse(noSuchAddress)
  const id = newId(world)
  addRequest(world, { id, member, shares, mail, title: { name: title.Title, taxNo: title.Type ? title.No : undefined } })
  return okFields({ Result: { Id: id } })
})

answer(GetHistoryInvoiceList, ({ Page }, { world, member }) => {
  const List = pageOf(paperRequests(world, member), Page.Index, Page.Size).map(request => ({
    Id: request.id,
    CreateTime: timeText(request.createdAt),
    InvoiceAmount: amountOf(request.shares),
    InvoiceType: '纸质发票',
    InvoiceStatus: statusOf(world, request),
  }))
  return List.length ? okFields({ Result: { List } }) : refuse('没有开票记录', noRows)
})

answer(GetCustomerInvoiceDetail, ({ InvoiceId }, { world, member }) => {
  const request = requestWithId(world, member, InvoiceId)
  if (!request?.mail) return refuse(noSuchRequest)
  const { shares, title, mail, createdAt } = request
  const { both, hotel, flight, car } = summaryOf(shares)
  return okFields({
    Result: {
      ...both,
      Status: statusOf(world, request),
      Address: fullAddress(mail),
      ContactName: mail.ContactName,
      ContactPhone: mail.ContactPhone,
      ExpressAmount: expressFee,
      IvoiceTitle: title.name,
      InvoiceCode: title.taxNo,
      HotelTotalPrice: hotel,
      FlightTotalPrice: flight,
      CarTotalPrice: car,
      CreateTime: timeText(createdAt),
      Remark: stageOf(world, request) === '已开票' ? `已寄出，快递单号 KD${request.id}` : undefined,
      OrderCount: shares.length,
    },
  })
})

answer(GetInvoiceDetialOrders, ({ InvoiceId }, { world, member }) => {
  const request = requestWithId(world, member, InvoiceId)
  return request ? okFields({ Result: { List: request.shares.map(orderView) } }) : refuse(noSuchRequest)
})

acceptPayables('invoices', ({ ProductType, SerialNo }, { world, member }) => {
  const request = Number(ProductType) === feeProduct ? requestWithId(world, member, SerialNo) : undefined
  return request && {
    serialNo: String(request.id),
    productType: feeProduct,
    title: '发票快递费',
    amount: expressFee,
    isBusiness: request.shares.every(({ isCompanys }) => isCompanys),
    objection: request.acceptedAt && '快递费已支付',
    settle: () => void (request.acceptedAt = world.clock.now()),
  }
})
