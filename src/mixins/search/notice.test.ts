import { afterEach, expect, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { openPage } from '@/kit/page'
import { GetPublicMessages } from '@/common/endpoints/home/notices'
import { setCustomerNull } from '@/common/members/member'
import { GetSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { noticeMixin } from './notice'

afterEach(() => void vi.useRealTimers())

test('a message shows once for a product, and closes only after five seconds', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const service = startService()
  service.signIn('marketer')
  const product = ref(5)
  let callbacks = 0
  const open = () => openPage(() => reactive(noticeMixin(() => product.value, () => callbacks++)))

  const notice = open()
  await vi.waitFor(() => expect(notice.showDialog).toBe(true))
  notice.closeDialog()
  expect(notice.showDialog).toBe(true)
  vi.advanceTimersByTime(5000)
  notice.closeDialog()
  expect([notice.showDialog, callbacks, GetSettings().LineIndexTipId]).toEqual([false, 1, { flight: 2 }])

  product.value = 6
  await vi.waitFor(() => expect(notice.showDialog).toBe(true))
  product.value = 5
  const again = open()
  await vi.waitFor(() => expect(callbacks).toBe(2))
  expect([again.showDialog, service.calls(GetPublicMessages.address).length]).toEqual([false, 3])

  setCustomerNull()
  service.signIn('marketer')
  const next = open()
  await vi.waitFor(() => expect(callbacks).toBe(3))
  expect(next.showDialog).toBe(false)
})
