import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { globalData } from '@/common/globalData'
import type { OverRuleData } from '@/mixins/orderForm/overStandard'
import { startService } from '../../../service/testing'
import { OverReason3Page } from './OverReason3Page'

beforeEach(() => void startService())

const reasons = [{ ReasonId: 131, Reason: '临近客户公司' }, { ReasonId: 142, Reason: '其他原因' }]

async function open(data: OverRuleData) {
  globalData.overRuleData = data
  const page = openPage(OverReason3Page)
  await page.fire('load')
  return page
}

test('a reason has to be chosen, and the user\'s own has to be typed', async () => {
  const { chooser, handleConfirm } = await open({ reasons })
  handleConfirm()
  expect(dialogs.toast?.title).toBe('请选择超规原因')
  chooser.radioChange(142)
  handleConfirm()
  expect([dialogs.toast?.title, globalData.overRuleData]).toEqual(['请填写超规原因', { reasons }])
  chooser.textarea = '只剩这间'
  handleConfirm()
  expect(globalData.overRuleData).toEqual({ reasons, ReasonId: 142, Reason: '只剩这间' })
})

test('a typed text comes back with its reason, and goes with it', async () => {
  const { chooser, handleConfirm } = await open({ reasons, ReasonId: 142, Reason: '只剩这间' })
  expect(chooser.textarea).toBe('只剩这间')
  chooser.radioChange(131)
  handleConfirm()
  expect(globalData.overRuleData?.Reason).toBe('临近客户公司')
  expect((await open(globalData.overRuleData!)).chooser.textarea).toBe('')
})
