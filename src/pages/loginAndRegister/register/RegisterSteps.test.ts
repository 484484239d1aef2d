import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { CheckPhoneIsRegister, HouseKeeperRegister } from '@/common/endpoints/signIn/register'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { getPlatInfo } from '@/mixins/signIn/start'
import { textOfPicture } from '../../../../service/pictures/pictureCode'
import { startService } from '../../../../service/testing'
import { people } from '../../../../service/subjects/members/people'
import { RegisterStep1Page, RegisterStep2Page, RegisterStep3Page } from './RegisterSteps'

const phone = '13900000001'
const companyName = '松泉科技有限公司'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

/** The message shown after a tap. */
async function hears(tap: () => unknown) {
  await tap()
  return dialogs.toast?.title
}

test('a new enterprise\'s first member proves his number and comes to his home', async () => {
  await getPlatInfo()
  const first = openPage(RegisterStep1Page)
  expect(await hears(first.nextStep)).toBe('请输入企业名称')
  first.companyName = companyName
  expect(await hears(first.nextStep)).toBe('请输入手机号')
  first.phoneValue = phone
  first.inviterPhone = people.sales.phone
  await Promise.all([first.nextStep(), first.nextStep()])
  expect(service.calls(CheckPhoneIsRegister.address)).toHaveLength(1)
  expect(currentPage()).toMatchObject({ route: 'pages/loginAndRegister/register/register2', query: { phone, companyName } })

  const second = openPage(RegisterStep2Page, currentPage()!.query)
  expect(await hears(second.sendCode)).toBe('请输入图形验证码')
  second.imgCode = 'XXXX'
  expect(await hears(second.sendCode)).toBe('图形验证码错误')
  expect([second.isShowSend, service.world.sms.outbox]).toEqual([true, []])
  second.imgCode = textOfPicture(second.checkCode).toLowerCase()
  expect(await hears(second.sendCode)).toBe('发送成功')
  expect(await hears(second.nextStep)).toBe('请输入短信验证码')
  second.code = service.world.sms.outbox[0]!.code
  second.nextStep()

  const third = openPage(RegisterStep3Page, currentPage()!.query)
  expect(await hears(third.register)).toBe('请输入真实姓名')
  third.name = '宋泉'
  for (const password of ['12345', '12345678901234567']) {
    third.password = password
    expect(await hears(third.register)).toBe('密码长度必须在6-16位中')
  }
  third.password = '123456'
  service.failNext(HouseKeeperRegister.address)
  await expect(third.register()).rejects.toBeNull()
  await Promise.all([third.register(), third.register()])
  const sent = service.calls(HouseKeeperRegister.address)
  expect(sent).toHaveLength(2)
  expect(sent[1]!.body).toMatchObject({ CompanyNature: '', InviterPhone: people.sales.phone, passwordA: '123456', AgentPlatId: '1004' })

  expect(currentPage()!.route).toBe('pages/index3.0/veldra/index')
  expect(GetSettings()).toMatchObject({ isLogin: true, phone, IsManage: 1, CompanyName: companyName })
  expect(JSON.stringify(GetSettings())).not.toContain('123456')
  const { Data } = await $request({ apiName: GetCustomerIndexInfo })
  expect([Data.Enterprise.EnterpriseName, Data.Customer.CustomerName]).toEqual([companyName, '宋泉'])
})

test('a number that somebody has goes no further than a question', async () => {
  const page = openPage(RegisterStep1Page)
  Object.assign(page, { companyName, phoneValue: people.traveller.phone })
  const step = page.nextStep()
  await expect.poll(() => dialogs.modals[0]?.content).toBe(`手机号${people.traveller.phone}已注册，请更换或直接登录`)
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await step
  expect(currentPage()!.route).toBe('pages/test')
})

test('without a code nobody registers', async () => {
  const page = openPage(RegisterStep3Page, { phone, companyName })
  expect(await hears(page.register)).toBe('请先获取验证码')
})
