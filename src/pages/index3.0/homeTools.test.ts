import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { GetEnterpriseConfigListByConfigType } from '@/common/endpoints/enterprise/config'
import { GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { startService } from '../../../service/testing'
import { enterpriseTools } from './homeTools'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

/** Taps on a tool before the home has heard anything. */
async function tap(text: string) {
  const { tools } = openPage(() => ({ tools: enterpriseTools() }))
  await tools.value.find(tool => tool.text === text)!.open()
  return [currentPage()!.route, dialogs.modals[0]?.content]
}

test('a tool is refused only when the enterprise really lacks it', async () => {
  service.signIn('voyager')
  expect(await tap('出差申请')).toEqual(['pages/bill/CreateTravelApplyBill', undefined])
  expect(await tap('私车公用')).toEqual(['pages/scgy/record', undefined])
  expect(await tap('因公付')).toEqual(['pages/index2.0/businessCard', undefined])

  service = startService()
  service.signIn('voyager')
  service.answerNext(GetEnterpriseConfigListByConfigType.address, { data: { ConfigTypeList: [] } })
  expect(await tap('出差申请')).toEqual(['pages/test', '贵司未开通出差申请功能，您无法使用'])

  dialogs.modals = []
  for (const [tool, { address }] of [['出差申请', GetEnterpriseConfigListByConfigType], ['因公付', GetUserBindInfo]] as const) {
    service.failNext(address)
    await expect(tap(tool)).rejects.toBeNull()
  }
  expect(dialogs.modals).toEqual([])
})
