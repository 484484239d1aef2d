import { expect, test, vi } from 'vitest'
import { dateHelper } from '@/common/calendar/date'
import { startService } from '../../../service/testing'
import { initBaseData } from './initialize'

test('the app goes by the service\'s clock', async () => {
  startService({ now: '2026-05-10 03:00' })
  initBaseData()
  await vi.waitFor(() => expect(dateHelper.getCurrentTime('YYYY-MM-DD HH')).toBe('2026-05-10 03'))
})
