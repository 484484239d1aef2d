import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { getTripPayInfoListApi } from '@/common/endpoints/payment/alipay'
import { consumptions } from '../../../service/subjects/businessCard/records'
import { startService } from '../../../service/testing'
import { ConsumptionListPage } from './ConsumptionListPage'

test('a page that failed is not skipped, and a return asks again as far as the list had come', async () => {
  const service = startService()
  const all = consumptions(service.world, service.signIn('privileged'))
  while (all.length < 20) all.push({ ...all[0]!, id: String(all.length + 1) })
  const page = openPage(ConsumptionListPage)
  await page.fire('show')
  service.failNext(getTripPayInfoListApi.address)
  await page.fire('reachBottom')
  await page.fire('reachBottom')
  expect([page.list.rows.map(({ id }) => id), page.list.status]).toEqual([all.map(({ id }) => id), 'noMore'])
  all.shift()
  await page.fire('show')
  expect(page.list.rows.map(({ id }) => id)).toEqual(all.map(({ id }) => id))
})
