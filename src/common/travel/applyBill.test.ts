import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage } from '@/kit/page'
import { startService } from '../../../service/testing'
import { applyBill } from './applyBill'
import { type AccountBookCost, type ChosenApplication, initErrorStr, linkApplication, newGroup } from './reimbursementDraft'
import { changeSettings } from '../settings'

beforeEach(() => void startService().signIn('traveller'))

test('each bill is written on the page of the member\'s module', () => {
  applyBill(4)
  expect(addressOf(currentPage()!)).toBe('/pages/bill/CreateReimbursementBill?billType=4')
  changeSettings({ IsUserNewExpense: true })
  applyBill(9)
  expect(addressOf(currentPage()!)).toBe('/pages/expenseControl/CreateRepayBill/CreateRepayBill')
})

test('the member\'s own cost centre comes back when the application goes', () => {
  const group = newGroup(4)
  function link(application?: ChosenApplication) {
    linkApplication(group, application)
    return group.CostCenter.Name
  }
  group.CostCenter = { Name: 'Y', Id: 3, Type: 0 }
  expect([link({ BillSerialNo: 'A', ApplyCostCenter: 'X' }), link({ BillSerialNo: 'B' })]).toEqual(['X', ''])
  group.CostCenter = { Name: 'Z', Id: 0, Type: 0 }
  // A further cost of that trip is imported.
  expect([link({ BillSerialNo: 'B' }), link(), link()]).toEqual(['Z', 'Y', 'Y'])
})

test('what is wrong with a cost stands in one line', () => {
  const findings: AccountBookCost['ErrorRemindInfoList'] = [{ Value: '发票抬头不符' }, {}, { Value: '发票重复' }]
  expect(initErrorStr(findings, true)).toBe('请完善费用信息、发票抬头不符、发票重复')
  expect(initErrorStr([])).toBe('')
})
