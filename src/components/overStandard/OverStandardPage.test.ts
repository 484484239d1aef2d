import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage, type Query } from '@/kit/page'
import { GetOverStandardReson } from '@/common/endpoints/member/travelStandard'
import { changeSettings, GetSettings } from '@/common/settings'
import { refuse, reloadPage, startService } from '../../../service/testing'
import { OverStandardPage } from './OverStandardPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(query: Query) {
  const page = openPage(OverStandardPage, query)
  await page.fire('load')
  return page
}

test.each([
  [{ productType: '6', type: '1' }, 'modifyTrainData', 'Resonid', '/pages/order3.0/train/modifyInfo/index'],
  [{ productType: '6', isGrabb: '1' }, 'trainParams', 'Resonid', '/pages/train/grabbWriteOrder/grabbWriteOrder'],
  [{ productType: '5', lineType: '1' }, 'dcFlightParams', 'Resonid', '/pages/flight/list/list?lineType=2'],
  [{ productType: '5', lineType: '2' }, 'wfFlightParams', 'Resonid', '/pages/flight/writeOrderWf/writeOrder?lineType=2'],
  [{ productType: '51' }, 'PlaneModifyApply', 'ResonId', '/pages/order3.0/flight/rebook/modifyApply'],
])('%o leaves the first reason in %s', async (query, record, key, address) => {
  await (await open(query)).book()
  expect(GetSettings()).toMatchObject({ [record]: { [key]: 131 } })
  expect(addressOf(currentPage()!)).toBe(address)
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
  changeSettings({ HotelWriteOrderParmer: { ArrivalDate: '', DepartureDate: '', ...excess } })
  const page = await open({ productType: '1' })
  page.payType = payType
  await page.book()
  expect(GetSettings().HotelWriteOrderParmer?.IsSupportPayForExcessAmount).toBe(paysHimself)
  expect(currentPage()!.route === 'pages/hotel/writeOrder/writeOrder').toBe(paysHimself)
  expect(dialogs.modals.length).toBe(Number(!paysHimself))
})
