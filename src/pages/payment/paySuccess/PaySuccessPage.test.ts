import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage, openPage, pressBack, type Query } from '@/kit/page'
import { GetOrderInfoAfterPayment, GetOrderPayInfo, type PaidOrder } from '@/common/endpoints/payment/pay'
import { changeSettings } from '@/common/settings'
import { justPaid } from '@/mixins/payment/paidOrder'
import { okFields, refuse, reloadPage, startService } from '../../../../service/testing'
import { cardsOf } from './cards'
import { PaySuccessPage } from './PaySuccessPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

async function open(SerialNo: string, ProductType: number, query: Query = {}) {
  const page = openPage(PaySuccessPage, { SerialNo, ProductType: String(ProductType), ...query })
  await page.fire('load')
  return page
}

test.each([
  ['H20260001', 1, /^江畔花园酒店\|03-19 至 03-21\|高级大床房$/],
  ['F20260001', 5, /^\S+ → [^(]+\|/],
  ['F20260002', 5, /\(去程\).*\(返程\)/],
  ['F20260003', 5, /^\S+ - \S+\|\S+ - \S+\|04-01 07:50 至 04-01 16:55\|经济舱$/],
  ['T20260003', 6, /\(第1程\).*\(第2程\)/],
  ['W20260001', 10, /收货地址：浦东/],
])('%s shows what was paid', async (no, productType, text) => {
  service.withoutGaps()
  const { cards } = await open(no, productType)
  expect(cards.flat().flatMap(({ headings, lines }) => [...headings, ...lines]).join('|')).toMatch(text)
})

test.each([['16 23:50', '23:50'], ['17 01:20', '03-17 01:20']])('an arrival on the %s reads %s', (arrival, text) => {
  const TrainInfo = { DepStation: '上海', ArrStation: '南京', TrainNo: 'G2', DepDate: '2026-03-16 23:10', ArrDate: `2026-03-${arrival}` }
  expect(cardsOf(6, { TrainInfo })[0]![0]!.lines[0]).toBe(`03-16 23:10 至 ${text}`)
})

test.each<[number, PaidOrder, string]>([
  [1, { IsInternational: true, OrderInfo: { ChangeOrderNo: 'C1' } }, '/pages/order2.0/hotel/detail?orderNo=N1'],
  [5, { OrderInfo: { ChangeOrderNo: 'C1' } }, '/pages/order3.0/flight/detail?orderNo=C1'],
  [7, {}, '/pages/product3.0/car/index/index?orderNo=N1&isList=1'],
  [30, {}, '/pages/invoice/detail/detail?id=N1'],
])('the first back from product %i opens its order', async (productType, reply, address) => {
  service.answerNext(GetOrderInfoAfterPayment.address, okFields(reply))
  await open('N1', productType)
  await pressBack()
  expect(addressOf(currentPage()!)).toBe(address)
})

test('points show only where the enterprise has them', async () => {
  expect((await open('H20260005', 1)).points).toBe(0)
  changeSettings({ isOpenBonusPoints: 1 })
  expect((await open('H20260005', 1)).points).toBe(120)
})

test('the address alone tells no payment: it may come from one that was given up', async () => {
  const page = await open('H20260003', 1)
  expect([page.isPaid, page.failure, currentPage()!.title]).toEqual([false, '款项尚未到账', '支付结果'])
  // The payment app has told the user, and not yet the service.
  justPaid.put('H20260003')
  const told = await open('H20260003', 1)
  expect(told).toMatchObject({ isPaid: true, failure: undefined, tip: '最新状态请稍后查看订单' })
  expect(reloadPage(told, PaySuccessPage).page.isPaid).toBe(true)
  expect((await open('H20260003', 1)).isPaid).toBe(false)
})

test.each([
  ['is paid, when it offers no payment before its time is over', 'H20260001', '10:05', undefined],
  ['may be cancelled, when it offers none after it', 'H20260001', '09:59', '支付结果请查看订单'],
  ['is unpaid, when it still offers payment', 'H20260003', '10:05', '款项尚未到账'],
])('an order whose sum the service still names %s', async (_, no, time, failure) => {
  service.answerNext(GetOrderPayInfo.address, okFields({ PayInfo: { Time: `2026-03-16 ${time}:00`, SystemTime: '2026-03-16 10:00:00' } }))
  service.answerNext(GetOrderInfoAfterPayment.address, okFields({}))
  const page = await open(no, 1)
  expect([page.isPaid, page.failure]).toEqual([!failure, failure])
})

test('nor does the receipt of a ticket tell of its change or faster grab, which may have been given up', async () => {
  const [first, second] = [{ ChangeOrderNo: 'C1' }, { ChangeOrderNo: 'C2' }]
  const cases = [[false, undefined, false], [false, second, true], [true, first, false], [false, first, false, '1']] as const
  for (const [isDue, OrderInfo, isPaid, payUntil] of cases) {
    service.answerNext(GetOrderPayInfo.address, isDue ? okFields({ PayInfo: {} }) : refuse('订单已支付，请勿重复支付'))
    service.answerNext(GetOrderInfoAfterPayment.address, okFields({ OrderInfo }))
    const page = await open('T1', 6, { isChange: 'true', payUntil, AdditionalValueAddedProductType: '1' })
    expect(page.isPaid).toBe(isPaid)
  }
  expect(service.sent(GetOrderPayInfo.address)[0]).toMatchObject({ SerialNo: 'T1', ProductType: '6', AdditionalValueAddedProductType: 1 })

  // Paid by an app, and not yet known to the service: the earlier change's train is not this one's.
  justPaid.put('T1')
  service.answerNext(GetOrderPayInfo.address, okFields({ PayInfo: {} }))
  service.answerNext(GetOrderInfoAfterPayment.address, okFields({ OrderInfo: first }))
  expect(await open('T1', 6, { isChange: 'true' })).toMatchObject({ isPaid: true, ChangeOrderNo: '' })
})
