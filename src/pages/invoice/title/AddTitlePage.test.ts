import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type Query } from '@/kit/page'
import { GetInvoiceTitleInfo, SubmitInvoiceTitleInfo } from '@/common/endpoints/invoices/titles'
import { reloadPage, startService } from '../../../../service/testing'
import { invoiceTitlesOf } from '../../../../service/subjects/invoices/titles'
import { AddTitlePage } from './AddTitlePage'

const { address } = SubmitInvoiceTitleInfo

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(query: Query) {
  const page = openPage(AddTitlePage, query)
  await page.fire('load')
  return page
}

test('a company title with VAT data is checked field by field, saved and edited', async () => {
  const list = currentPage()
  const page = await open({ type: '0' })
  Object.assign(page, { isCompany: true, hasVat: true })
  const steps = [
    ['Title', '云栖科技有限公司', '请输入抬头'],
    ['No', '91310000 MA1K000025', '请输入税号'],
    ['RegisterAddress', '南京西路966号', '请输入公司地址'],
    ['CompanyTel', '02162880000', '请输入公司电话'],
    ['RegisterBank', '招商银行静安支行', '请输入开户银行'],
    ['BankNum', '121900000010001', '请输入银行账号'],
  ] as const
  for (const [name, text, message] of steps) {
    await page.save()
    expect(dialogs.toast?.title).toBe(message)
    page.content![name] = text
  }
  await Promise.all([page.save(), page.save()])
  expect([dialogs.toast?.title, currentPage(), service.calls(address).length]).toEqual(['保存成功', list, 1])

  const again = await open({ type: '1', tid: invoiceTitlesOf(service.world).at(-1)!.Tid })
  expect([again.isCompany, again.hasVat, again.content]).toEqual([true, true, { ...page.content, No: '91310000MA1K000025' }])

  again.content!.Title = '陈一鸣'
  await again.fire('show')
  again.isCompany = false
  await again.save()
  expect(invoiceTitlesOf(service.world).at(-1)!.title).toMatchObject({ Type: 0, Title: '陈一鸣', No: '91310000MA1K000025' })
})

test('what is hidden stays as it was, also a number that was changed before a reload', async () => {
  const { Tid, title } = invoiceTitlesOf(service.world)[0]!
  Object.assign(title, { Type: 2, RegisterAddress: '南京西路966号', BankNum: '121900000010001' })
  const page = await open({ type: '1', tid: Tid })
  page.content!.BankNum = '999'
  page.hasVat = false
  const { page: again, loaded } = reloadPage(page, AddTitlePage)
  await loaded
  again.content!.Title = '新名称'
  await again.save()
  expect(invoiceTitlesOf(service.world)[0]!.title).toMatchObject({ ...title, Type: 1, Title: '新名称' })
})

test('a title that does not load is not overwritten, and can be asked for again', async () => {
  service.failNext(GetInvoiceTitleInfo.address)
  const page = await open({ type: '1', tid: '1' })
  expect([page.content, page.failure]).toEqual([undefined, '网络异常，请检查网络'])
  await page.load()
  expect(page.content?.Title).toBe('江畔酒店集团有限公司')
})

test('a reply that comes after the user has left moves no other page', async () => {
  const page = await open({ type: '0' })
  page.content!.Title = '陈一鸣'
  const arrive = service.slow(address)
  const saving = page.save()
  page.close()
  const other = openPage(AddTitlePage)
  const top = currentPage()
  arrive()
  await saving
  expect(currentPage()).toBe(top)
  other.close()
})
