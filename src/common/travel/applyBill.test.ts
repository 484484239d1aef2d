import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage } from '@/kit/page'
import { startService } from '../../../service/testing'
import { applyBill } from './applyBill'
import { globalData } from '../globalData'
import {
  type AccountBookCost,
  deleteReimbursementApplyBillCost,
  editReimbursementApplyBillCostCenter,
  eidtReimbursementApplyBill,
  getCurrentReimbursementApplyBill,
  getReimbursementApplyBill,
  initErrorStr,
} from './reimbursementDraft'
import { changeSettings, GetSettings } from '../settings'

beforeEach(() => void startService().signIn('traveller'))

test('from a home a claim begins empty', () => {
  Object.assign(globalData, { reimbursementCostList: [{ CostId: 1, PayAmount: 5 }], loanBillList: [{}] })
  applyBill(5, 'index')
  applyBill(4, 'index')
  expect(getReimbursementApplyBill()).toMatchObject([{ PlaceHolder: '请选择差旅申请单', BillSerialNo: '', CostList: [] }])
  expect([globalData.loanBillList, GetSettings().costCenter, addressOf(currentPage()!)])
    .toEqual([[], {}, '/pages/bill/CreateReimbursementBill?billType=4'])
  changeSettings({ IsUserNewExpense: true })
  applyBill(9, 'index')
  expect(addressOf(currentPage()!)).toBe('/pages/expenseControl/CreateRepayBill/CreateRepayBill')
})

test('costs made under an application bring it into the claim', () => {
  const own = { ApplySerialNo: 'A', ApplyBillType: 1, ApplyCostCenter: { Name: 'X', Id: 7, Type: 1 } }
  globalData.reimbursementCostList = [{ CostId: 1, PayAmount: 5 }, { CostId: 2, PayAmount: 6, ...own }, { CostId: 3, PayAmount: 7, ...own }]
  applyBill(5, 'billCost')
  expect(getReimbursementApplyBill()).toMatchObject([{
    BillSerialNo: 'A',
    CostCenter: { Name: 'X', Id: 7, Type: 1 },
    CostList: [{ CostId: 1 }, { CostId: 2 }, { CostId: 3 }],
  }])
  expect(globalData.reimbursementCostList).toEqual([])
  deleteReimbursementApplyBillCost(0, 9)
  deleteReimbursementApplyBillCost(0, 2)
  expect(getCurrentReimbursementApplyBill()!.CostList.map(({ CostId }) => CostId)).toEqual([1, 3])
})

test('the member\'s own cost centre comes back when the application goes', () => {
  applyBill(4, 'index')
  const costCentre = () => getCurrentReimbursementApplyBill()!.CostCenter.Name
  editReimbursementApplyBillCostCenter(0, { selectName: 'Y', selectId: 3 })
  for (const application of [{ BillSerialNo: 'A', ApplyCostCenter: 'X' }, { BillSerialNo: 'B' }]) {
    eidtReimbursementApplyBill(0, application)
    expect(costCentre()).toBe(application.ApplyCostCenter ?? '')
  }
  editReimbursementApplyBillCostCenter(0, { selectName: 'Z' })
  // A further cost of that trip is imported.
  eidtReimbursementApplyBill(0, { BillSerialNo: 'B' })
  expect(costCentre()).toBe('Z')
  eidtReimbursementApplyBill(0)
  expect(costCentre()).toBe('Y')
  eidtReimbursementApplyBill(0)
  expect(costCentre()).toBe('Y')
})

test('what is wrong with a cost stands in one line', () => {
  const findings: AccountBookCost['ErrorRemindInfoList'] = [{ Value: '发票抬头不符' }, {}, { Value: '发票重复' }]
  expect(initErrorStr(findings, true)).toBe('请完善费用信息、发票抬头不符、发票重复')
  expect(initErrorStr([])).toBe('')
})
