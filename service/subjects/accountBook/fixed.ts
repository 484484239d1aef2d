import type { KindFields } from '../../../src/common/endpoints/bills/costs'
import type { Invoice } from '../../../src/common/endpoints/bills/invoices'
import { ownApplicationNo } from '../applications/applications'
import { enterprisesOf } from '../members/enterprises'
import { unreadable } from './recognition'
import { addCost, addInvoice, type CostDraft, fixedCosts, sumOf } from './store'
import type { CategoryName } from './types'

const proof = { images: ['/images/vouchers/receipt.svg'] }
const paper = (InvoiceType: number, InvoiceTypeDesc: string) => ({ InvoiceType, InvoiceTypeDesc, IsVerified: false })
const invoiceKinds: Partial<Record<CategoryName, Partial<Invoice>>> = {
  火车票: paper(10503, '火车票'),
  机票: paper(10506, '航空运输电子客票行程单'),
  市内交通: paper(10500, '出租车发票'),
  地铁公交: paper(10200, '定额发票'),
}

// One enterprise is so new that nobody has spent anything.
fixedCosts('accountBook', (world, member) => {
  if (member.enterprise === enterprisesOf(world).yunqi) return
  const day = (daysAgo: number) => world.clock.now().subtract(daysAgo, 'day').format('YYYY-MM-DD')
  const invoice = (total: number, own: Partial<Invoice>) => addInvoice(world, member, total, own)

  function fix(daysAgo: number, category: CategoryName, price: number, fields: KindFields = {}, own: Partial<CostDraft> = {}) {
    const payDate = day(daysAgo)
    const has = (trait: string) => world.has(`cost: ${trait}`, member.MemberId, daysAgo, category)
    const amount = has('of a red invoice') ? -price : price
    const sums = [sumOf([amount, has('a fen above its invoices') ? -0.01 : 0]), ...has('of several invoices') ? [3.33, -3.33] : []]
    const paper = { DetailName: category, InvoiceDate: payDate, ...invoiceKinds[category] }
    const invoices = own.invoices ?? sums.map(sum => invoice(sum, paper))
    addCost(world, member, { category, amount, payDate, invoices, fields, ...own })
  }
  const [hangzhouTrip, nanjingTrip] = [101, 104].map(serial => ({ applicationNo: ownApplicationNo(world, member, serial) }))
  const route = (StayDepartArea: string, ArriveArea: string) => ({ StayDepartArea, ArriveArea })
  const ticket = (to: string, SeatsClass: string) => ({ ...route('上海', to), SeatsClass, TravelerName: member.person.name })
  const stay = (StayDepartArea: string, daysAgo: number, Price: string) =>
    ({ StayDepartArea, LeaveDate: day(daysAgo - 2), StayDays: 2, Price })

  fix(1, '办公用品', 12.5)
  fix(1, '快递邮寄', 7)
  addCost(world, member, { amount: 156, payDate: day(2), invoices: [invoice(156, { DetailName: '*餐饮服务*餐费', InvoiceDate: day(2) })] })
  addCost(world, member, { amount: 45, payDate: day(3), invoices: [invoice(0, unreadable)] })
  fix(3, '业务招待', 680, { GuestName: '远帆物流' }, {
    invoices: [invoice(680, { DetailName: '*餐饮服务*餐费', ErrorRemindInfoList: [{ Key: 1, Value: '发票抬头与企业名称不一致', ErrorType: 1 }] })],
  })
  fix(4, '员工餐费', 36, { SpecificReason: 1 })
  fix(5, '市内交通', 88, {}, hangzhouTrip)
  fix(9, '网约车', 42.6, {}, { ...hangzhouTrip, ...proof })
  fix(10, '住宿费', 760, stay('杭州', 10, '380.00'), hangzhouTrip)
  fix(10, '火车票', 73, ticket('杭州', '二等座'), hangzhouTrip)
  fix(29, '长途汽车', 95, route('南京', '上海'), nanjingTrip)
  fix(31, '住宿费', 640, stay('南京', 31, '320.00'), nanjingTrip)
  fix(12, '机票', 1180, ticket('北京', '经济舱'))
  fix(13, '过路费', 55, route('上海', '苏州'))
  fix(14, '加油费', 300)
  fix(15, '固定资产', 1299, {}, proof)
  for (let index = 0; index < 16; index++) {
    fix(32 + index, index % 2 ? '地铁公交' : '市内交通', index % 2 ? 4 + index : 30.2 + index)
    fix(50 + index, '停车费', 10 + index, {}, { state: 'removed' })
  }
})
