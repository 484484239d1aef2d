import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { ok, refuse, startService } from '../../service/testing'
import { CancelHotelOrder } from './endpoints/hotel/order'
import { askUnchanged, reloadWithOrders } from './orderNews'
import { $request } from './request'

test('a list of orders loads again after what was or may have been done, and once more on return if that failed', async () => {
  const { signIn, answerNext, failNext } = startService()
  signIn('traveller')
  const answers = [true, false, true]
  let loads = 0
  const list = openPage(() => (reloadWithOrders(async () => answers[loads++]!), {}))
  openPage(() => ({}))
  const cancel = () => $request({ apiName: CancelHotelOrder, params: {} as never }).catch(() => {})

  answerNext(CancelHotelOrder.address, refuse('订单已取消'))
  await cancel()
  expect(loads).toBe(0)
  answerNext(CancelHotelOrder.address, ok({}))
  await cancel()
  await list.fire('show')
  expect(loads).toBe(1)
  failNext(CancelHotelOrder.address)
  await cancel()
  await list.fire('show')
  await list.fire('show')
  expect(loads).toBe(3)
})

test('what a command under way may change is asked for after it', async () => {
  const { signIn, slow, calls } = startService()
  signIn('traveller')
  const arrive = slow(CancelHotelOrder.address)
  const cancelling = $request({ apiName: CancelHotelOrder, params: {} as never }).catch(() => {})
  const ask = vi.fn(async () => calls(CancelHotelOrder.address).length)
  const asking = askUnchanged(ask)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(ask).not.toHaveBeenCalled()
  arrive()
  await cancelling
  expect(await asking).toBe(1)
})
