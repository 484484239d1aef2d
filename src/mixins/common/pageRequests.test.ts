import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { startService } from '../../../service/testing'
import { submitMixin } from './pageRequests'

test('a form sends once at a time, and nothing after it was left', async () => {
  startService()
  const form = openPage(submitMixin)
  const send = vi.fn(async () => {})
  expect(await Promise.all([form.submit(send), form.submit(send)])).toEqual([true, false])
  form.close()
  expect([await form.submit(send), send.mock.calls.length]).toEqual([false, 1])
})
