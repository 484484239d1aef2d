import { expect, test } from 'vitest'
import { currentPage, openPage } from '@/kit/page'
import { GetBillList } from '@/common/endpoints/bills/bills'
import { GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import { changeSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { ApplicationListPage } from './ApplicationListPage'

test.each([
  [true, GetExpenseList.address, { route: 'pages/expenseControl/travelApplyDetail', query: { orderId: 'SQ20260001' } }],
  [false, GetBillList.address, { route: 'pages/bill/TravelApplyBillDetail', query: { BillSerialNo: 'SQ20260001' } }],
])('with the new expense module %s: a failed page is not skipped, a late tab not shown', async (IsUserNewExpense, address, detail) => {
  const service = startService()
  service.signIn('traveller')
  changeSettings({ IsUserNewExpense })
  const page = openPage(ApplicationListPage)
  await page.narrow({ tab: 1 })
  service.failNext(address)
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.status]).toEqual([10, 'more'])
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.status]).toEqual([12, 'noMore'])

  const arrive = service.slow(address)
  const late = page.narrow({ keyword: '北京' })
  await page.narrow({ tab: 0 })
  arrive()
  await late
  expect(page.list.rows).toMatchObject([{ Remark: '北京客户拜访', TravelDays: 3 }])
  page.open(page.list.rows[0]!)
  expect(currentPage()).toMatchObject(detail)
})
