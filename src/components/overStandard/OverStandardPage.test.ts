import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { GetOverStandardReson } from '@/common/endpoints/member/travelStandard'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { chosenFlights } from '@/mixins/flight/handOver'
import { bookedTrain, type BookedTrain } from '@/mixins/train/handOver'
import { givenTop, openGiven, refuse, reloadPage, startService } from '../../../service/testing'
import { OverStandardPage } from './OverStandardPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test('the ticket of a sold-out train takes the first reason along', async () => {
  const legs: BookedTrain['legs'] = [{ TrainId: 'G8', DepDate: '' }]
  const page = openGiven(bookedTrain, { legs, heads: [] }, OverStandardPage, { productType: '6', isGrabb: '1' })
  await page.fire('load')
  await page.book()
  const ticket = { legs, Resonid: 131 }
  expect([givenTop(bookedTrain), addressOf(currentPage()!)]).toMatchObject([ticket, '/pages/train/grabbWriteOrder/grabbWriteOrder'])
})

test.each([
  ['1', { out: { FlightNo: 'MU5101', Resonid: 131 } }, '/pages/flight/list/list?lineType=2'],
  ['2', { out: { FlightNo: 'MU5101' }, back: { Resonid: 131 } }, '/pages/flight/writeOrderWf/writeOrder?lineType=2'],
])('the cabin of line type %s takes the first reason along', async (lineType, flights, address) => {
  const page = openGiven(chosenFlights, { out: { FlightNo: 'MU5101' } }, OverStandardPage, { productType: '5', lineType })
  await page.fire('load')
  await page.book()
  expect([givenTop(chosenFlights), addressOf(currentPage()!)]).toMatchObject([flights, address])
})

test('words of his own reach the hotel form whole, also without the list of reasons', async () => {
  service.answerNext(GetOverStandardReson.address, refuse('暂无权限'))
  const page = openPage(OverStandardPage, { productType: '1' })
  await page.fire('load').catch(() => {})
  expect(page.failure).toBe('暂无权限')
  await page.book()
  expect(dialogs.toast?.title).toBe('请输入超标原因')
  page.chooser.textarea = 'A&B #1 100%'
  service.answerNext(GetOverStandardReson.address, refuse('暂无权限'))
  const { page: reloaded, loaded } = reloadPage(page, OverStandardPage)
  await loaded.catch(() => {})
  await reloaded.book()
  expect(currentPage()!.query).toEqual({ resonId: '99', reson: 'A&B #1 100%' })
})

test.each([[0, false], [1, true]])('a hotel that is not bookable above the standard, option %i', async (payType, paysHimself) => {
  const options = [{ Value: 1, Text: '自付', IsSelected: true }, { Value: 0, Text: '公司支付' }]
  const excess = { IsSupportPayForExcessAmount: true, IsBookable: false, PayTypeOptionsForExcessAmount: options }
  const page = openGiven(bookedRoom, { ArrivalDate: '', DepartureDate: '', ...excess }, OverStandardPage, { productType: '1' })
  await page.fire('load')
  page.payType = payType
  await page.book()
  expect(givenTop(bookedRoom)?.IsSupportPayForExcessAmount).toBe(paysHimself || undefined)
  expect(currentPage()!.route === 'pages/hotel/writeOrder/writeOrder').toBe(paysHimself)
  expect(dialogs.modals.length).toBe(Number(!paysHimself))
})
