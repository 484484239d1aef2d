import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import type { OverRuleData } from '@/mixins/orderForm/overStandard'
import { overReasonRow } from '@/mixins/orderForm/overStandard'
import { enterPage, startService } from '../../../service/testing'
import { OverReason3Page } from './OverReason3Page'

beforeEach(() => void startService())

const reasons = [{ ReasonId: 131, Reason: '临近客户公司' }, { ReasonId: 142, Reason: '其他原因' }]

const taken = vi.fn()
function open(data: OverRuleData) {
  const form = openPage(() => ({ ask: overReasonRow(taken) }))
  form.ask(data)
  return { ...enterPage(OverReason3Page), form }
}

test('a reason has to be chosen, and the user\'s own has to be typed', async () => {
  const { form, chooser, handleConfirm } = open({ reasons })
  handleConfirm()
  expect(dialogs.toast?.title).toBe('请选择超规原因')
  chooser.radioChange(142)
  chooser.textarea = ' '
  handleConfirm()
  expect(dialogs.toast?.title).toBe('请填写超规原因')
  chooser.textarea = '只剩这间'
  handleConfirm()
  await form.fire('show')
  expect(taken.mock.calls).toEqual([[{ ReasonId: 142, Reason: '只剩这间' }]])
})

test.each([[[]], [[{ ReasonId: 0, Reason: '请选择' }]]])('where the enterprise lists %j he gives one in his own words', async (reasons) => {
  const { form, chooser, handleConfirm } = open({ reasons })
  expect([chooser.radioItems.length, chooser.isOtherReason]).toEqual([1, true])
  handleConfirm()
  expect(dialogs.toast?.title).toBe('请填写超规原因')
  chooser.textarea = '只剩这间'
  handleConfirm()
  await form.fire('show')
  expect(taken).toHaveBeenLastCalledWith({ ReasonId: 142, Reason: '只剩这间' })
  expect(open({ reasons, ReasonId: 142, Reason: '只剩这间' }).chooser.textarea).toBe('只剩这间')
})

test('a typed text comes back with its reason, and goes with it', async () => {
  const { form, chooser, handleConfirm } = open({ reasons, ReasonId: 142, Reason: '只剩这间' })
  expect(chooser.textarea).toBe('只剩这间')
  chooser.radioChange(131)
  handleConfirm()
  await form.fire('show')
  const [chosen] = taken.mock.lastCall!
  expect(chosen.Reason).toBe('临近客户公司')
  expect(open({ reasons, ...chosen }).chooser.textarea).toBe('')
})
