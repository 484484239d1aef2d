import { expect, test } from 'vitest'
import { cover } from '@/kit/cover'
import { openPage } from '@/kit/page'
import { addEventTrackingApi } from '@/common/endpoints/app/config'
import { DelInvoiceTitleInfo } from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { ok, refuse, startService } from '../../../service/testing'
import { pageListMixin } from './pageList'

test('when a page shows after a command, its list is asked for again as far as it had come, and stands until then', async () => {
  const { signIn, answerNext, failNext, slow } = startService()
  signIn('traveller')
  const asked: number[] = []
  let isDown = false
  const page = openPage(() => pageListMixin((row: string) => row.split(' ')[0], async (index) => {
    asked.push(index)
    if (isDown) throw null
    return { rows: [`${index} of ${asked.length}`], isLast: index === 3 }
  }))
  const askedSince = () => asked.splice(0)
  await page.fire('show')
  expect(askedSince()).toEqual([])
  await page.reload()
  await page.next()
  const { address } = DelInvoiceTitleInfo
  const change = () => $request({ apiName: DelInvoiceTitleInfo, params: { Tid: '1' } }).catch(() => {})
  await page.fire('show')
  expect(askedSince()).toEqual([1, 2])

  answerNext(address, ok({}))
  await change()
  expect(askedSince()).toEqual([])
  const shown = page.fire('show')
  expect(page.list.rows).toHaveLength(2)
  await shown
  expect([page.list.rows.length, askedSince()]).toEqual([2, [1, 2]])

  // What the command was about may be gone: the page must not go on offering it.
  for (const fail of [() => answerNext(address, refuse('已被删除')), () => failNext(address)]) {
    fail()
    await change()
    await page.fire('show')
    expect([page.list.rows.length, askedSince()]).toEqual([2, [1, 2]])
  }

  await $request({ apiName: addEventTrackingApi, params: {} as never }).catch(() => {})
  await page.fire('show')
  expect(askedSince()).toEqual([])

  isDown = true
  await change()
  await page.fire('show')
  isDown = false
  expect([page.list.rows.length, page.list.failure, askedSince()]).toEqual([2, '网络异常，请检查网络', [1]])
  await page.next()
  expect([page.list.rows.length, page.list.failure, askedSince()]).toEqual([2, undefined, [1, 2]])

  // He has left the form before the reply.
  const form = openPage(() => ({}))
  const arrive = slow(address)
  const sent = change()
  form.close()
  await page.fire('show')
  expect(askedSince()).toEqual([])
  arrive()
  await sent
  await page.fire('show')
  expect(askedSince()).toEqual([1, 2])
})

test('a page is covered while its list comes and nothing else shows, also after its last row was deleted', async () => {
  let rows = ['a', 'b']
  const page = openPage(() => pageListMixin((row: string) => row, async () => ({ rows, isLast: true })))
  const isCovered = async (loading: Promise<unknown>) => {
    const was = !!cover.value
    await loading
    return [was, !!cover.value]
  }
  expect(await isCovered(page.next())).toEqual([true, false])
  expect(await isCovered(page.reloadWithout(row => row === 'a'))).toEqual([false, false])
  rows = []
  expect(await isCovered(page.reloadWithout(() => true))).toEqual([true, false])
  // Whoever has read that there are none goes on meanwhile.
  expect(await isCovered(page.reload())).toEqual([false, false])
})
