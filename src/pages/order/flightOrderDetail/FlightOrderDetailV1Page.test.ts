import { beforeEach, expect, test } from 'vitest'
import { draftOf } from '@/kit/draft'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import { ticketCosts } from '@/components/orders/costs'
import { ruledFlight } from '@/components/plane/BackChangeRulePage'
import { isFlightAbroad } from '@/mixins/change/changeSubmission'
import { givenTop, startService } from '../../../../service/testing'
import { FlightOrderDetailV1Page } from './FlightOrderDetailV1Page'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function open(member: 'traveller' | 'owner', orderNo: string, settings = {}) {
  service.signIn(member)
  changeSettings(settings)
  const page = openPage(FlightOrderDetailV1Page, { orderNo })
  await page.fire('show')
  return page
}

test('a round trip has two forms of date, and is changed without a warning', async () => {
  const page = await open('traveller', 'F20260002')
  expect([page.detailInfo.departDateStr, page.backInfo.departDateStr].join()).toMatch(/^\d\d月\d\d日,\d\d-\d\d$/)
  await page.headerBtnClick(page.statusEntity.buttonList.find(({ Type }) => Type === 601)!)
  expect([dialogs.modals, currentPage()!.route, currentPage()!.query])
    .toEqual([[], 'pages/order3.0/flight/rebook/index', { OrderSerialNo: 'F20260002' }])
})

test('the refund of a flight abroad leads to the page for those', async () => {
  const page = await open('owner', 'F20260405')
  await page.headerBtnClick(page.statusEntity.buttonList.find(({ Type }) => Type === 602)!)
  expect(isFlightAbroad()).toBe(true)
})

test('the amount keeps its fraction, and the costs are handed on', async () => {
  const page = await open('traveller', 'F20260001')
  page.toCostDetail()
  expect([page.amount % 1, draftOf(currentPage()!, 'costs')]).toEqual([0.5, ticketCosts(page.resData!.CostDetail)])
})

test.each([[0, [304, 303]], [151, [303]]])('channel %i has the buttons %j', async (RefId, types) => {
  const page = await open('traveller', 'F20260101', { RefId })
  expect(page.statusEntity.buttonList.map(({ Type }) => Type)).toEqual(types)
})

test.each([
  ['F20260403', expect.objectContaining({ MRQueryKey: 'F20260403', ClassCode: 'B', Luggage: '20KG' })],
  ['F20260405', { MRQueryKey: 'F20260405', IsInternational: true }],
])('the rules of %s are named as their kind needs', async (orderNo, params) => {
  (await open('owner', orderNo)).getBaggagerule()
  expect(givenTop(ruledFlight)).toEqual(params)
})
