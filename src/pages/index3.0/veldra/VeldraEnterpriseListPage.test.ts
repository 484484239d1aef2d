import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { setClock } from '@/common/clock'
import { getVeldraRewardEnterpriseByMonthApi } from '@/common/endpoints/enterprise/rewards'
import { refuse, startService } from '../../../../service/testing'
import { VeldraEnterpriseListPage } from './VeldraEnterpriseListPage'

const { address } = getVeldraRewardEnterpriseByMonthApi

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-16T10:00:00') })
  service = startService()
  service.signIn('owner')
})
afterEach(() => void vi.useRealTimers())

test('the month that begins while the page is open takes the place of the last one, but not of a picked one', async () => {
  const page = openPage(VeldraEnterpriseListPage)
  await page.fire('load')
  setClock('2026-07-01 00:00:05')
  await vi.waitFor(() => expect(service.calls(address)).toHaveLength(2))
  await page.pickMonth('2026-05')
  setClock('2026-08-01 00:00:05')
  await Promise.resolve()
  expect(page.date).toBe('2026-05')
  expect(service.calls(address).map(({ body }) => [body.year, body.month])).toEqual([[2026, 6], [2026, 7], ['2026', '05']])
})

test('a month lists all its enterprises, and a picked month replaces them', async () => {
  const page = openPage(VeldraEnterpriseListPage)
  await page.fire('load')
  await page.fire('reachBottom')
  await page.fire('reachBottom')
  expect([page.date, page.totalCount, page.list.rows.length]).toEqual(['2026-06', 12, 12])

  const arrive = service.slow(address)
  const may = page.pickMonth('2026-05')
  expect([page.totalCount, page.list.rows.length]).toEqual(['--', 0])
  await page.pickMonth('2026-04')
  arrive()
  await may
  expect([page.date, page.totalCount, page.list.isEmpty]).toEqual(['2026-04', 0, true])
  expect(service.calls(address).map(({ body }) => [body.year, body.month, body.pageIndex]))
    .toEqual([[2026, 6, 1], [2026, 6, 2], ['2026', '05', 1], ['2026', '04', 1]])
})

test('a refusal stands in the place of the rows, and over rows in a message', async () => {
  const page = openPage(VeldraEnterpriseListPage)
  service.answerNext(address, refuse('您没有查看权限'))
  await page.fire('load')
  expect([page.list.failure, page.list.status, dialogs.toast]).toEqual(['您没有查看权限', 'more', undefined])
  await page.next()
  service.failNext(address)
  await page.fire('reachBottom')
  expect([page.list.rows.length, dialogs.toast?.title]).toEqual([10, '网络异常，请检查网络'])
})
