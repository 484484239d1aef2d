import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { type Commitment, personalRows, promise } from './commitment'

const seen = { 总价: 1342, 个人支付: 0, 房间数: '3间', 审批人: undefined, 出差单: '展会' }

test.each<[Commitment, string]>([
  [{ 总价: 1300.5, 审批人: '', 出差单: undefined }, ''],
  [{ 审批人: '林晓', 出差单: '' }, '信息已更新：审批人为“林晓”；出差单由“展会”变为空。是否继续预订？'],
  [{ 个人支付: 72 }, '信息已更新：个人支付由￥0变为￥72。是否继续预订？'],
  [{ 总价: 1542, 房间数: '2间' }, '信息已更新：总价由￥1342变为￥1542；房间数由“3间”变为“2间”。是否继续预订？'],
])('with %j since the tap he reads "%s"', async (change, question) => {
  let now: Commitment = seen
  const isKept = promise(() => now, '预订')
  now = { ...seen, ...change }
  dialogs.modals = []
  const asked = isKept()
  expect(dialogs.modals[0]?.content ?? '').toBe(question)
  dialogs.modals[0]?.close({ confirm: true, cancel: false })
  expect([await asked, await isKept()]).toEqual([true, true])
})

test('namesakes have a row each', () => {
  expect(personalRows([['张伟的成本中心', '行政部'], ['张伟的成本中心', '研发部']]))
    .toEqual({ '张伟的成本中心': '行政部', '张伟的成本中心(2)': '研发部' })
})

test('who has left from under the question has promised nothing', async () => {
  let now: Commitment = seen
  const form = openPage(() => ({}))
  const isKept = promise(() => now)
  now = { 总价: 1542 }
  const asked = isKept()
  form.close()
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  expect(await asked).toBe(false)
})
