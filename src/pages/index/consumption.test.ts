import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetFinanceTripReason } from '@/common/endpoints/costs/financeReasons'
import { validateBudgetApi } from '@/common/endpoints/enterprise/costCenters'
import { createPayReasonInfoApi, GetUserBindInfo, savePayInfoApi } from '@/common/endpoints/payment/alipay'
import { changeSettings } from '@/common/settings'
import { initTripay } from '@/mixins/home/tripay'
import { need } from '@/mixins/orderForm/applicationRules'
import { askedRow, chosenFor } from '@/mixins/pickers/picker'
import type { PersonName } from '../../../service/subjects/members/people'
import { givenTop, refuse, reloadPage, startService } from '../../../service/testing'
import { ConsumptionDetailPage } from './ConsumptionDetailPage'
import { ControlInformationPage } from './ControlInformationPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  phone.openAddress = vi.fn(async () => {})
  openPage(() => ({}), {}, 'pages/home')
})

async function open<Logic extends object>(name: PersonName, logic: () => Logic, query = {}) {
  service.signIn(name)
  await initTripay()
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

test('who comes before the enterprise\'s rules waits for them', async () => {
  service.signIn('noHotels')
  const arrive = service.slow(GetUserBindInfo.address)
  const pages = [openPage(ControlInformationPage), openPage(ConsumptionDetailPage, { id: '1' })]
  const loaded = Promise.all(pages.map(page => page.fire('load')))
  await vi.waitFor(() => expect(service.calls(GetUserBindInfo.address)).toHaveLength(1))
  expect(pages.map(({ content }) => content)).toEqual([undefined, undefined])
  arrive()
  await loaded
  expect(pages.map(({ content }) => content)).toMatchObject([{ type: 1 }, { fields: { type: 1 } }])
})

test('who is not signed in is asked to, before he fills anything in', async () => {
  await openPage(ControlInformationPage).fire('load')
  expect(currentPage()?.route).toBe('pages/loginAndRegister/login/login')
})

test('what is required is asked for in order; the page closes only after Alipay has opened', async () => {
  const page = await open('applicant', ControlInformationPage)
  page.chooseApplication()
  expect(givenTop(askedRow)).toMatchObject({ current: { travellers: [{ NeedTravelForm: need.required }] } })
  navigateBack()
  page.form.reasonDesc = '  '
  const steps = {
    消费描述不能为空: () => (page.form.reasonDesc = '工作餐'),
    客户名称不能为空: () => (page.form.customerEnterpriseName = 'YFHZ'),
    请选择出差申请单: () => chosenFor('applications').give({ applications: [{ ProcessInstanceId: 'SQ20260001' }] }, currentPage()),
    图片不能为空: () => page.form.consumeImageUrlList.push('/images/uploads/1'),
  }
  for (const [text, fill] of Object.entries(steps)) {
    await page.pay()
    expect(dialogs.toast?.title).toBe(text)
    fill()
    await page.fire('show')
  }

  vi.mocked(phone.openAddress).mockRejectedValueOnce(new Error('nothing opens alipays:'))
  await page.pay()
  await page.fire('show')
  expect([dialogs.toast?.title, currentPage()!.route]).toEqual(['打开支付宝失败！请检查是否已安装？', 'pages/test'])

  await Promise.all([page.pay(), page.pay()])
  await page.fire('show')
  const calls = service.calls(createPayReasonInfoApi.address)
  expect([calls.length, currentPage()!.route]).toEqual([2, 'pages/home'])
  expect(calls[1]!.body).toMatchObject({ consumeReason: 501, travelOrderNo: 'SQ20260001' })
})

test('a required kind that did not load is asked for again at the tap', async () => {
  const { address } = GetFinanceTripReason
  service.failNext(address)
  const page = await open('applicant', ControlInformationPage)
  await vi.waitFor(() => expect(page.reasons.failure).toBe('网络异常，请检查网络'))
  service.answerNext(address, refuse('暂无权限'))
  await page.pay()
  expect(dialogs.toast?.title).toBe('暂无权限')
  await page.pay()
  expect([dialogs.toast?.title, page.index]).toEqual(['消费描述不能为空', 0])
})

test('nothing is registered with a kind that he has not read, over the budget, or when its check is refused', async () => {
  const page = await open('owner', ControlInformationPage)
  // The kinds came only after the tap.
  await page.pay()
  expect(dialogs.toast?.title).toBe('请确认消费类型')
  await page.pay()
  expect(dialogs.modals[0]?.content).toBe('本月部门预算已用完，请联系管理员')
  service.answerNext(validateBudgetApi.address, refuse('预算服务繁忙'))
  await expect(page.pay()).rejects.toMatchObject({ Msg: '预算服务繁忙' })
  expect(service.calls(createPayReasonInfoApi.address)).toEqual([])
})

test('an optional kind that he has chosen shows again after a reload, before it goes along', async () => {
  await open('applicant', ControlInformationPage)
  changeSettings({ isWriteReasonRequiredInfo: [2] })
  const page = openPage(ControlInformationPage)
  await page.fire('load')
  await vi.waitUntil(() => page.reasons.value)
  page.chooseType(1)
  page.travelBillList = [{ ProcessInstanceId: 'SQ20260001', BusinessTripReason: '拜访', ProductType: 0 }]
  Object.assign(page.form, { reasonDesc: '工作餐', customerEnterpriseName: 'YFHZ', consumeImageUrlList: ['/images/uploads/1'] })
  const arrive = service.slow(GetFinanceTripReason.address)
  const { page: reloaded, loaded } = reloadPage(page, ControlInformationPage)
  await loaded
  const paying = reloaded.pay()
  arrive()
  await paying
  expect([dialogs.toast?.title, reloaded.index]).toEqual(['请确认消费类型', 1])
  await reloaded.pay()
  expect(service.sent(createPayReasonInfoApi.address)).toMatchObject([{ consumeReason: 502 }])
})

test('vouchers stay after a refused save, and cannot be changed once they are stored', async () => {
  const page = await open('noHotels', ConsumptionDetailPage, { id: '1' })
  await page.save()
  expect(dialogs.toast?.title).toBe('请上传消费凭证')
  page.voucherImgList.push('/images/uploads/1')
  function save() {
    const isDone = page.save()
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    return isDone
  }
  service.answerNext(savePayInfoApi.address, refuse('保存失败'))
  await expect(save()).rejects.toMatchObject({ message: '保存失败' })
  expect(page.needsVouchers).toBe(true)
  await save()
  expect([page.needsVouchers, page.content?.payCertificateImageUrlList]).toEqual([false, ['/images/uploads/1']])
})
