import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { withQuery } from '@/kit/query'
import { GetOutCustomerOrderInfo, GiveoutCoupon } from '@/common/endpoints/feedback/agents'
import { digestOf } from '../../../service/subjects/chat/agents'
import { memberNamed } from '../../../service/subjects/orders/orders'
import { startService } from '../../../service/testing'
import { loading } from '../widgets'
import { AgentPanelPage } from './AgentPanelPage'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function openPanel(more = {}, slippedIn = {}) {
  const { MemberId } = memberNamed(service.world, 'traveller')
  const norvantVO = { MemberId, PlatId: '1020', ProductType: '5', ...slippedIn }
  const customer = { norvantVO, currentInfo: { orderNo: 'H20260001', hotelName: '100%' } }
  const query = { qiyuCustomer: encodeURI(JSON.stringify(customer)), md5: digestOf(MemberId, 'now'), authTime: 'now', StuffAccount: '小诺' }
  const page = AgentPanelPage(withQuery('', { ...query, ...more }))
  await page.start()
  return page
}

test('the pager ignores what is no page, takes nothing for the first, and stays where a page fails', async () => {
  const page = await openPanel()
  expect([page.currentOrder?.OrderSerialNo, page.currentInfo.hotelName, page.orders.length]).toEqual(['H20260001', '100%', 10])
  for (const [typed, index] of [['2', 2], ['0', 2], ['-1', 2], ['x', 2], ['', 1], ['99', 99]] as const) {
    await page.goTo(typed)
    expect(page.Index).toBe(index)
  }
  expect(page.orders).toEqual([])
  service.failNext(GetOutCustomerOrderInfo.address)
  await page.goTo(3)
  expect([page.Index, page.hasFailed, loading.isOpen]).toEqual([99, true, false])
})

test('without the right digest the panel shows nobody and gives nothing', async () => {
  const { customer, coupons } = await openPanel({ md5: 'undefined' })
  coupons.form.reason = '到店无房'
  await coupons.give()
  expect([customer, dialogs.toast?.title]).toEqual([undefined, '客服授权无效'])
  expect((await openPanel()).coupons.history).toEqual([])
})

test('what the customer has sent cannot change the gift', async () => {
  const { coupons } = await openPanel({}, { amount: 100, number: 10, createName: '别人' })
  coupons.form.reason = '到店无房'
  await coupons.give()
  await coupons.openHistory()
  expect(coupons.history).toMatchObject([{ amount: 20, number: 1, createName: '小诺' }])
})

test('a coupon needs its reason, is given once, and shows in the history', async () => {
  const { coupons } = await openPanel()
  coupons.drawer = 'give'
  await coupons.give()
  expect(coupons.errors).toEqual({ reason: '请填写发放原因' })

  Object.assign(coupons.form, { reason: '到店无房', amount: 0 })
  await coupons.give()
  expect([coupons.drawer, dialogs.toast?.title]).toEqual(['give', expect.stringContaining('金额')])

  coupons.form.amount = 500
  await Promise.all([coupons.give(), coupons.give()])
  expect([coupons.drawer, dialogs.toast?.title]).toEqual(['', '发放成功'])
  expect(service.calls(GiveoutCoupon.address)[1]!.body).not.toHaveProperty('ProductType')
  await coupons.openHistory()
  expect(coupons.history).toMatchObject([{ amount: 100, createName: '小诺', status: 0 }])
})
