import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { GetTrainOrderDetailV2 } from '@/common/endpoints/train/order'
import { changeSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { TrainOrderDetailPageV1 } from './TrainOrderDetailPageV1'

const now = '2026-03-16T10:00:00+08:00'
let service: ReturnType<typeof startService>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  service.signIn('owner')
})
afterEach(() => vi.useRealTimers())

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const loads = () => service.calls(GetTrainOrderDetailV2.address).length

async function open(orderNo: string) {
  const page = openPage(TrainOrderDetailPageV1, { orderNo })
  void page.fire('load')
  void page.fire('show')
  await wait(0.1)
  return page
}

test('the wait for the seats outlives a sub-page, and ends in the countdown', async () => {
  const page = await open('T20260402')
  await wait(6)
  expect([page.account, loads()]).toEqual([10, 3])
  page.toCostDetail()
  await wait(30)
  expect(loads()).toBe(3)
  navigateBack()
  await wait(2)
  expect([page.statusEntity.title, page.isShowCountDown]).toEqual(['待支付', true])
  await wait(10)
  expect(loads()).toBe(4)

  service.failNext(GetTrainOrderDetailV2.address)
  const before = page.timeLeft
  void page.init()
  await wait(2)
  expect(page.timeLeft).not.toBe(before)
})

test('a grab counts its attempts once however often it is loaded, and can be cancelled', async () => {
  const page = await open('T20260403')
  const before = page.robCount
  await wait(30)
  expect([page.isShowRoblHeader, page.robCount - before]).toEqual([true, 10])

  void page.headerBtnClick(page.statusEntity.buttonList[0]!)
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await wait(1)
  expect([page.statusEntity.title, page.isShowRoblHeader, page.grabTask?.TrainNoList]).toEqual(['已取消', false, 'G8、G12'])
})

test('a linked order that cannot be loaded leaves the page its own', async () => {
  const page = await open('T20260401')
  void page.personBtnClick({ Type: 5, Name: '', DescText: '', Link: 'T0', passenger: page.trains.passengers[0]! })
  await wait(1)
  expect(page.orderNo).toBe('T20260401')
})

test('one channel offers no second booking', async () => {
  service.signIn('traveller')
  changeSettings({ RefId: '151' })
  expect((await open('T20260001')).statusEntity.buttonList.map(({ Name }) => Name)).toEqual(['联系客服'])
})
