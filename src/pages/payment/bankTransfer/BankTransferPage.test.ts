import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateTo, openPage } from '@/kit/page'
import { transfersOf } from '../../../../service/subjects/payment/transfers'
import { startService } from '../../../../service/testing'
import { BankTransferPage } from './BankTransferPage'

test('a transfer needs its amount, then its account; reported once, it leads two pages back', async () => {
  const service = startService()
  service.signIn('approver')
  const first = currentPage()
  navigateTo('/pages/index/index')
  const page = openPage(BankTransferPage)
  await page.submit()
  expect(dialogs.toast?.title).toBe('请输入充值金额')
  page.price = '1,500.50'
  await page.submit()
  expect(dialogs.toast?.title).toBe('请输入您充值的帐户')
  page.account = '62 22'
  await Promise.all([page.submit(), page.submit()])
  expect(service.sent('RechargeOffline')).toEqual([
    { PayeeType: 3, Account: '6222', RechargePrice: '1500.50', RechargeRecordType: 1, IsTravelBussiness: 1 },
  ])
  expect(transfersOf(service.world)).toMatchObject([{ amount: 1500.5, account: '6222' }])
  expect(currentPage()).toBe(first)
})
