import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { getOrderTravelBusinessInfo } from '@/common/endpoints/orders/detail'
import { hotelValueAddService } from '@/common/endpoints/orders/services'
import { travelInformation, valueAddServices } from '@/components/orders/v3/orderCards'
import { startService } from '../../../../service/testing'
import { TravelInformationPage } from './TravelInformationPage'
import { ValueAddServicesPage } from './ValueAddServicesPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function services(orderNo: string, productType = '1') {
  const page = openPage(ValueAddServicesPage, { orderNo, productType })
  await page.fire('load')
  return page
}

test.each([[{ IsShowApprovalList: false }, 0], [{}, 1]])('a handed-over %j costs %i requests', async (handed, requests) => {
  travelInformation.put(handed)
  const page = openPage(TravelInformationPage, { orderNo: 'H20260005' })
  await page.fire('load')
  expect([service.calls(getOrderTravelBusinessInfo.address).length, page.detail.IsShowApprovalList]).toEqual([requests, !!requests])
})

test('a load without a reply is told and can be repeated', async () => {
  service.failNext(getOrderTravelBusinessInfo.address)
  const page = openPage(TravelInformationPage, { orderNo: 'H20260005' })
  await page.fire('load')
  expect(page.failure).toBe('网络异常，请检查网络')
  await page.load()
  expect([page.failure, page.detail.BreakInfo?.BreakRuleMsg]).toEqual([undefined, '协议酒店已满房'])
})

test('a stay\'s gains and gifts are listed; its insurance cannot be claimed yet', async () => {
  const page = await services('H20260005')
  expect([page.points[0], page.cashBacks[1]]).toEqual([{ name: '陈一鸣', text: '离店后得60积分' }, { name: '韩雪', text: '离店得12元' }])
  page.onServiceTipsClick(page.detail.ValueServiceList![0]!)
  expect(page.giftPackPopup).toMatchObject({ open: true, title: '安心出行礼包', data: [{ Amount: 20 }, { BenefitsDesc: '' }] })
  page.toInsuranceDetail()
  expect([dialogs.toast?.title, currentPage()!.route]).toEqual(['超过离店时间之后才可以申请理赔', 'pages/test'])
})

test('who has claimed on his insurance is led to the claim, also when nothing could be read after it', async () => {
  const page = await services('H20260011')
  page.toInsuranceDetail()
  emitEvent('insuranceClaimed', 'H20260011')
  service.failNext(hotelValueAddService.address)
  navigateBack()
  await page.fire('show')
  expect([page.hotelInsurance?.ButtomName, service.calls(hotelValueAddService.address).length]).toEqual(['理赔进度', 2])
  page.toInsuranceDetail()
  expect(currentPage()!.route).toBe('pages/order2.0/insurance/process')
})

test('the insurer\'s reply and a claim address arrive whole', async () => {
  (await services('H20260013')).toInsuranceDetail()
  expect(currentPage()).toMatchObject({ route: 'pages/order2.0/insurance/supply', query: { reply: '请补充未入住证明&付款凭证' } })

  valueAddServices.put({ OrderBonusPointsInfo: { TotalBonusPointsAmount: 30 } })
  const flight = await services('F20260001', '5')
  const url = 'https://insurer.example/claim?a=1&b=2#top'
  flight.toInsuranceDetail(url)
  expect([flight.points[0]!.text, currentPage()!.query]).toEqual(['到达后得30积分', { url }])
})
