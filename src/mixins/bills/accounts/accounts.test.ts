import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { keptState } from '@/kit/frame/keptPages'
import { currentPage, type Opened, openPage } from '@/kit/page'
import {
  DeleteBillPersonalAccountInfo,
  GetBillPresonalAccountListPage,
  SaveBillPersonalAccountInfo,
} from '@/common/endpoints/bills/accounts'
import { DeleteReceiptAccountInfo, GetReceiptAccountList, ListBankType } from '@/common/endpoints/expenseControl/accounts'
import { tellRefusal } from '@/common/refusals'
import { enterPage, startService } from '../../../../service/testing'
import { AccountFormPage } from './accountForm'
import { AccountListPage } from './accountList'
import { BankBranchListPage, BankListPage } from './bankPickers'
import { chosenPayAccount, onAccountDeleted } from './handOver'

let service: ReturnType<typeof startService>
let deleted: number[]
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  deleted = []
  const ids = deleted
  openPage(() => ({ stop: onAccountDeleted(id => ids.push(id)) }), {}, 'pages/bill')
})

async function loaded<Logic extends object>(page: Opened<Logic>) {
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}
const open = <Logic extends object>(logic: () => Logic, query = {}) => loaded(openPage(logic, query))

const suzhou = [{ value: 3, text: '江苏省' }, { value: 302, text: '苏州市' }]
const place = { provinceName: '江苏省', cityName: '苏州市' }

test('a list that shows again stays as long as it was, and a blank searches nothing new', async () => {
  const page = await open(() => AccountListPage('expenseControl'), { type: '1' })
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.canSearch, page.canAdd]).toEqual([20, true, false])
  await page.fire('show')
  expect(page.list.rows).toHaveLength(20)
  await page.KeyInput('远 帆')
  await page.KeyInput('远 帆 ')
  expect([page.list.rows.length, service.calls(GetReceiptAccountList.address).length]).toEqual([5, 5])
})

test('a chosen account goes to the bill below, once, and is never stored', async () => {
  const chosen: unknown[] = []
  const bill = openPage(() => (chosenPayAccount.onGiven(({ Id }) => chosen.push(Id)), {}))
  const { list, choose } = await open(() => AccountListPage('repayment'), { type: '1' })
  const [, account] = list.rows
  choose(account!)
  expect(JSON.stringify(keptState(currentPage()!.id))).not.toContain(account!.BankAccount)
  for (let times = 2; times; times--) await bill.fire('show')
  expect(chosen).toEqual([82])
})

test.each([
  ['classic', DeleteBillPersonalAccountInfo, GetBillPresonalAccountListPage],
  ['expenseControl', DeleteReceiptAccountInfo, GetReceiptAccountList],
] as const)('%s: the bill hears of a deleted account, which cannot be chosen any more', async (name, { address }, list) => {
  const page = await open(() => AccountListPage(name), { type: '2' })
  for (const confirm of [false, true]) {
    if (confirm) service.failNext(list.address)
    const isDone = page.deleteCollection(1)
    dialogs.modals[0]!.close({ confirm, cancel: !confirm })
    await isDone
    expect([deleted, page.list.rows.length]).toEqual(confirm ? [[1], 1] : [[], 2])
  }
  // It may be gone.
  service.failNext(address)
  const isLost = page.deleteCollection(2).catch(tellRefusal)
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await isLost
  expect(deleted).toEqual([1, 2])
})

test('a new area clears bank and branch, a new bank the branch; a save without a reply can be repeated', async () => {
  const form = await open(() => AccountFormPage('classic'), { id: '1' })
  const refusal = async () => (await form.save(), dialogs.toast?.title)
  expect(form.areaStr).toBe('上海市')
  form.chooseArea(suzhou)
  expect([form.areaStr, await refusal()]).toEqual(['江苏省苏州市', '请选择开户银行'])

  async function chooseBank() {
    form.toBanks()
    const banks = await loaded(enterPage(BankListPage))
    banks.choose(banks.list.rows[1]!)
  }
  async function chooseBranch() {
    form.toBranches()
    const branches = await loaded(enterPage(BankBranchListPage))
    await branches.fire('reachBottom')
    expect([branches.list.rows.length, branches.list.status]).toEqual([20, 'noMore'])
    branches.choose(branches.list.rows[0]!)
  }
  await chooseBank()
  await chooseBranch()
  await chooseBank()
  expect(await refusal()).toBe('请选择开户支行')
  await chooseBranch()

  service.failNext(SaveBillPersonalAccountInfo.address)
  await expect(form.save()).rejects.toBeNull()
  await Promise.all([form.save(), form.save()])
  const calls = service.sent(SaveBillPersonalAccountInfo.address)
  expect([calls.length, currentPage()!.route]).toEqual([2, 'pages/bill'])
  expect(calls[1]).toEqual({
    CollectionInfoId: 1,
    CollectionName: '陈一鸣',
    BankAccount: '6214830000000001',
    ProvinceId: 3,
    CityId: 302,
    DepositBankId: 302,
    BranchBankName: form.account.BranchBankName,
    BranchBankCode: '302302000001',
    SupplierId: '',
    Type: 2,
    IsTravelBussiness: 1,
  })
})

test('the newer form asks for its four fields in order, and its account is listed', async () => {
  const form = await open(() => AccountFormPage('expenseControl'))
  const steps = {
    '请输入收款户名': () => (form.account.CollectionName = '陈一鸣'),
    '请输入银行账户': () => (form.account.BankAccount = '6225 8800 1234'),
    '请选择省份/城市': () => form.chooseArea(suzhou),
    '请输入开户行名称': () => (form.account.BranchBankName = '园区支行'),
  }
  for (const [text, fill] of Object.entries(steps)) {
    await form.save()
    expect(dialogs.toast?.title).toBe(text)
    fill()
  }
  await form.save()
  const { list } = await open(() => AccountListPage('expenseControl'), { type: '2' })
  expect(list.rows[0]).toMatchObject({ BankAccount: '622588001234', BranchBankName: '园区支行', CityName: '苏州市' })
})

test('a late reply to an earlier search changes nothing; without a place nothing is asked', async () => {
  const banks = await open(BankListPage, place)
  const arrive = service.slow(ListBankType.address)
  const earlier = banks.KeyInput('中国')
  await expect.poll(() => service.calls(ListBankType.address).length).toBe(2)
  await banks.KeyInput('招商')
  arrive()
  await earlier
  expect(banks.list.rows.map(({ bankName }) => bankName)).toEqual(['招商银行'])

  await open(BankListPage)
  await expect.poll(() => dialogs.toast?.title).toBe('请选择省市!')
  expect(service.calls(ListBankType.address)).toHaveLength(3)
})
