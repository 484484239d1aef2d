import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { app } from '../../../../service/app'
import { reloadPage, startService } from '../../../../service/testing'
import { RechargeListPage } from './RechargeListPage'
import { RechargePage } from './RechargePage'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

async function toastAfter(work: Promise<unknown>) {
  await work
  return dialogs.toast?.title
}

test('an online recharge needs an amount, may be given up, and raises the balance once', async () => {
  const account = service.signIn('treasurer').enterprise.index
  const before = account.AccountBalance!
  const home = currentPage()
  const page = openPage(RechargePage)
  await page.fire('load')
  const options = page.checkPayItem!.PaymentAmountInfo!
  expect(options.some(page.isChosen)).toBe(false)
  expect(await toastAfter(page.toRecharge())).toBe('请选择充值金额')
  page.checkPriceItem = options.at(-1)
  expect(await toastAfter(page.toRecharge())).toBe('请输入充值金额')
  page.onlinePayAmount = '88元5'
  expect(await toastAfter(page.toRecharge())).toBe('请输入充值金额')
  page.onlinePayAmount = '88.5'
  phone.requestPayment = () => Promise.reject(new Error('given up'))
  expect(await toastAfter(page.toRecharge())).toBe('支付失败')

  page.checkPriceItem = options[0]
  page.checkPayItem = page.content![1]
  phone.requestPayment = async (_, address) => void await app.request(address, { method: 'POST' }, { world: service.world })
  await Promise.all([page.toRecharge(), page.toRecharge()])
  expect([account.AccountBalance, currentPage()]).toEqual([before + 1000, home])
})

test('whose app was ended while he paid in another one, or hears nothing of it, reads that the recharge may exist', async () => {
  service.signIn('treasurer')
  const page = openPage(RechargePage)
  await page.fire('load')
  page.checkPriceItem = page.checkPayItem!.PaymentAmountInfo![0]
  await new Promise<void>((isAway) => {
    phone.requestPayment = () => new Promise(() => isAway())
    void page.toRecharge()
  })
  const { page: again, loaded } = reloadPage(page, RechargePage)
  await loaded
  phone.requestPayment = () => Promise.reject(Object.assign(new Error('no word'), { isUnknown: true }))
  const warning = { content: '上次提交的充值记录可能已经生成。请先查看充值记录，以免重复提交。' }
  expect(dialogs.modals).toMatchObject([warning])
  dialogs.modals = []
  await again.toRecharge()
  expect(dialogs.modals).toMatchObject([warning])
})

test('a transfer is reported once, and heads the records', async () => {
  service.signIn('treasurer')
  const page = openPage(RechargePage)
  await page.fire('load')
  page.checkPayItem = page.content![2]
  expect(await toastAfter(page.toRecharge())).toBe('请输入充值金额')
  page.rechargeAmount = '300'
  expect(await toastAfter(page.toRecharge())).toBe('请输入您的充值账户')
  page.PayAccount = '6222'
  await page.toRecharge()
  await page.toRecharge()
  expect(dialogs.modals).toMatchObject([{ content: '提交审核成功，已通知客服专员进行审核' }])
  expect([page.isReported, service.calls('RechargeOffline').length]).toEqual([true, 1])

  const records = openPage(RechargeListPage)
  await records.fire('load')
  await records.fire('reachBottom')
  expect([records.list.rows.length, records.list.rows[0]]).toMatchObject([13, { PayPrice: 300, Status: '待审核' }])
})
