import { expect, test } from 'vitest'
import { startService } from '../../service/testing'
import { dialogs } from '@/kit/dialogs'
import { currentPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { openCustomerService } from './customerService'
import { getServiceGroupId } from './serviceGroup'
import { GetPublicConfigValue } from './endpoints/app/config'
import { useCommonStore } from './store/common'

test('the edition decides whether the member writes, calls or finds nobody', async () => {
  startService()
  const called: string[] = []
  phone.makeCall = async number => void called.push(number)
  const edition = (serviceType: number) => useCommonStore().updateEnterpriseInfo({ serviceType, servicePhone: '400-1' })

  edition(2)
  for (const confirm of [false, true]) {
    const opened = openCustomerService()
    expect(dialogs.modals[0]).toMatchObject({ title: '提示', content: '欢迎拨打我司客服热线400-1，我们将为您提供热忱服务。' })
    dialogs.modals[0]!.close({ confirm, cancel: !confirm })
    await opened
  }
  expect(called).toEqual(['400-1'])

  const before = currentPage()
  edition(0)
  await openCustomerService()
  expect(dialogs.modals).toEqual([])
  expect(currentPage()).toBe(before)

  edition(1)
  await openCustomerService({ productType: 5, orderNo: 'F1' })
  expect(currentPage()).toMatchObject({
    route: 'pages/index/iframeWeb',
    query: { pageType: 'onlineService', productType: '5', orderNo: 'F1' },
  })
})

test('the team for international flights is asked for until it is known', async () => {
  const service = startService()
  const { address } = GetPublicConfigValue
  service.failNext(address)
  expect([await getServiceGroupId(), await getServiceGroupId(), await getServiceGroupId()]).toEqual(['', '0,105', '0,105'])
  expect(service.calls(address)).toHaveLength(2)
})
