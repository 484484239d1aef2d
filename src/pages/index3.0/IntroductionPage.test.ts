import { beforeEach, expect, test } from 'vitest'
import { currentPage, openPage } from '@/kit/page'
import { addEventTrackingApi, GetPublicConfigValue } from '@/common/endpoints/app/config'
import { useCommonStore } from '@/common/store/common'
import { enterpriseServices, type Offer, personalTravel } from '@/components/offers/offers'
import { refuse, startService } from '../../../service/testing'
import { IntroductionPage } from './IntroductionPage'

const group = GetPublicConfigValue.address

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  useCommonStore().updateEnterpriseInfo({ serviceType: 1 })
})

async function open(offer?: Partial<Offer>) {
  const page = openPage(IntroductionPage, offer ? { item: JSON.stringify(offer) } : {})
  await page.fire('load')
  return page
}

test('every offer has its pictures, and anything else none', async () => {
  const offers = [...personalTravel.offers, ...enterpriseServices.offers]
  const logos = await Promise.all(offers.map(async offer => (await open(offer)).activeDatas))
  expect(new Set(logos.map(datas => datas && datas.logo)).size).toBe(8)
  expect((await open()).activeDatas).toBeFalsy()
  expect((await open({ abbr: 'unknown' })).activeDatas).toBeFalsy()
})

test.each([
  [personalTravel.offers[2]!, '个人旅游更多咨询'],
  [enterpriseServices.offers[3]!, '企业服务更多咨询'],
])('$title leads to the team that makes it, also from the next page', async (offer, operationDesc) => {
  await (await open(offer)).customise(offer)
  expect(currentPage()?.query).toMatchObject({ pageType: 'onlineService', groupid: '0,105' })
  expect(service.calls(addEventTrackingApi.address)[0]!.body)
    .toMatchObject({ operationDesc, operationType: 1, productType: offer.productType })

  const asked = service.calls(group).length
  await (await open(offer)).customise(offer)
  expect(service.calls(group)).toHaveLength(asked)
})

test('without an answer the usual team helps', async () => {
  service.failNext(group)
  service.answerNext(group, refuse('系统繁忙'))
  const [offer] = personalTravel.offers
  await (await open(offer)).customise(offer!)
  expect(currentPage()?.query).toEqual({ title: '在线客服', pageType: 'onlineService' })
})
