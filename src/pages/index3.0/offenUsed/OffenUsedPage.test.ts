import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { frequentlyUsedBusinessDeleteApi, frequentlyUsedBusinessListApi } from '@/common/endpoints/member/frequentlyUsed'
import { $request } from '@/common/request'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { refuse, startService } from '../../../../service/testing'
import { OffenUsedPage } from './OffenUsedPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(query = {}) {
  const page = openPage(OffenUsedPage, query)
  await page.fire('load')
  await page.fire('show')
  return page
}

test.each([[{ cityId: '321' }, '上海'], [{}, '北京']])('opened with %j, a return after a tap on 北京 shows %s', async (query, city) => {
  const page = await open(query)
  await page.show({ activeCityItem: page.cities[1]! })
  await page.fire('show')
  expect(page.activeCityItem?.cityName).toBe(city)
})

test('removing the last entry of a city removes the city', async () => {
  await addFrequentlyUsed({ productType: 7, productName: '西湖', arrivalCity: '439', arrivalCityName: '杭州' })
  const page = await open({ productType: '7', cityId: '439' })
  await page.remove(page.list.frequentlyUsed![0]!)
  expect([dialogs.toast?.title, page.cities.map(({ cityName }) => cityName), page.activeCityItem?.cityName])
    .toEqual(['已移除', ['上海', '北京'], '上海'])
})

test('an entry that is gone although the reply was lost goes from the list too', async () => {
  await addFrequentlyUsed({ productType: 7, productName: '西湖', arrivalCity: '439', arrivalCityName: '杭州' })
  await addFrequentlyUsed({ productType: 7, productName: '灵隐寺', arrivalCity: '439', arrivalCityName: '杭州' })
  const page = await open({ productType: '7', cityId: '439' })
  const [first] = page.list.frequentlyUsed!
  await $request({ apiName: frequentlyUsedBusinessDeleteApi, params: { mainId: first!.id!, productType: 7 } })
  service.failNext(frequentlyUsedBusinessDeleteApi.address)
  await page.remove(first!)
  expect([dialogs.toast?.title, page.list.frequentlyUsed!.length]).toEqual(['网络异常，请检查网络', 1])
})

test('a failed load keeps the lists, but never under another product', async () => {
  const page = await open()
  service.answerNext(frequentlyUsedBusinessListApi.address, refuse('稍后再试'))
  await page.fire('pullDownRefresh')
  expect([dialogs.toast?.title, page.loading, page.list.frequentlyUsed?.length]).toEqual(['稍后再试', false, 1])
  service.failNext(frequentlyUsedBusinessListApi.address)
  await page.show({ activeCategory: 5 })
  expect(page.list).toEqual({})
})
