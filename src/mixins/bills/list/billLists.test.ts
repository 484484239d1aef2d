import { beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { type BillRow, GetBillList } from '@/common/endpoints/bills/bills'
import { GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import { chosenApplication, groupAtHand } from '@/common/travel/reimbursementDraft'
import { addBill } from '../../../../service/subjects/bills/bills'
import { startService } from '../../../../service/testing'
import { ApplyChooserPage, BillListPage, LoanBillListPage, MyLoanPage } from './billLists'
import { billLines, loanLines } from './lines'
import { classicBills, newBills } from './modules'

let service: ReturnType<typeof startService>
let member: ReturnType<typeof service.signIn>
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
})

const numbersOf = ({ list }: { list: { rows: BillRow[] } }) => list.rows.map(row => row.BillSerialNo)

describe.each([
  ['classic', classicBills, GetBillList.address, 'pages/bill/LoanApplyBillDetail'],
  ['new', newBills, GetExpenseList.address, 'pages/expenseControl/LoanApplyBillDetail'],
])('the %s module', (_, module, address, loanPage) => {
  test('type, completion and keyword combine, and only the newest reply counts', async () => {
    const page = openPage(() => BillListPage(module))
    await page.fire('load')
    await page.narrow({ billType: page.typeOptions.find(({ type }) => type === 3) })
    expect(numbersOf(page)).toEqual(['JK20260205'])

    const arrive = service.slow(address)
    const late = page.narrow({ complete: 2 })
    await page.narrow({ keyWords: '备用金' })
    arrive()
    await late
    expect(numbersOf(page)).toEqual(['JK20260203', 'JK20260202'])
    page.goToDetail(page.list.rows[0]!)
    expect(currentPage()).toMatchObject({ route: loanPage, query: { orderId: 'JK20260203' } })
  })

  test('a further page is asked for once at a time, and again after it failed', async () => {
    for (let count = 0; count < 22; count++) addBill(service.world, { type: 2, owner: member, remark: '耗材', details: { lines: [] } })
    const page = openPage(() => BillListPage(module))
    await page.narrow({ complete: 2, keyWords: '耗材' })
    service.failNext(address)
    await page.fire('reachBottom')
    expect([page.list.rows.length, page.list.status]).toEqual([10, 'more'])
    await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
    await page.fire('reachBottom')
    await page.fire('reachBottom')
    expect([new Set(numbersOf(page)).size, page.list.rows.length, service.calls(address).length]).toEqual([22, 22, 4])
  })

  test('a loan that is partly written off stands in both views, under the opener\'s totals', async () => {
    const page = openPage(() => MyLoanPage(module), { notWriteOffAmount: '300', writeOffAmount: '120' })
    await page.fire('show')
    expect([page.amount, numbersOf(page)]).toEqual(['300', ['JK20260204', 'JK20260203', 'JK20260202']])
    await page.switchType()
    await page.fire('show')
    expect([page.amount, numbersOf(page)]).toEqual(['120', ['JK20260204', 'JK20260201']])
    expect(page.list.rows.map(loan => loanLines(loan, true).slice(1).map(([label]) => label))).toEqual([['核销金额', '借款金额'], ['借款金额']])
    // The classic module counts a repayment as written off, as its loan page does.
    expect(page.list.rows[0]!.WriteOffAmount).toBe(module === classicBills ? 200 : 0)
  })

  test.each([
    [{ memberId: 'another' }, ['JK20260202', 'JK20260203', 'JK20260204']],
    [{ memberId: 'another', costAmount: '80' }, []],
  ])('the open loans come oldest first, and are another member\'s only with an amount (%#)', async (query, numbers) => {
    const page = openPage(() => LoanBillListPage(module), query)
    await page.fire('show')
    expect(numbersOf(page)).toEqual(numbers)
  })

  test('an approved application goes to the claim, and to no second group', async () => {
    const taken = vi.fn()
    const claim = openPage(() => ({ hear: chosenApplication.onGiven(taken) }))
    for (const applications of [[], ['RC20260202']]) {
      groupAtHand.give({ costs: [], usedCosts: [], applications }, () => navigateTo('/pages/bill/tripApply/tripApply', { billType: 2 }))
      const { query, route, id } = currentPage()!
      navigateBack()
      const page = openPage(() => ApplyChooserPage(module), query, route, id)
      await page.fire('show')
      expect(numbersOf(page)).toEqual(['RC20260202'])
      page.pick(page.list.rows[0]!)
      await claim.fire('show')
    }
    expect(dialogs.toast?.title).toBe('该申请单已在本次报销中使用')
    expect(taken.mock.calls).toMatchObject([[{ BillSerialNo: 'RC20260202', ApplyCostCenter: '产品部' }]])
  })
})

test('the classic list leaves out travel applications and repayments, and its links where the enterprise says so', async () => {
  member.enterprise.configs[98] = '1'
  const page = openPage(() => BillListPage(classicBills))
  await page.fire('load')
  expect([numbersOf(page), page.hidesLinks]).toEqual([['RC20260201', 'JK20260205', 'FK20260201', 'BX20260202'], true])
})

test.each([
  [7, [['付款描述', '事由'], ['付款金额', '80元']]],
  [10, [['报备月份', '3月'], ['报销金额', '0元']]],
  [99, [['', '事由']]],
])('the lines of a bill of type %d', (Key, lines) => {
  const bill = { BillSerialNo: '', CreateTime: '', BillType: { Key, Value: '' }, Remark: '事由', LoanAmount: 80, ReportMonth: '3' }
  expect(billLines(bill)).toEqual(lines)
})
