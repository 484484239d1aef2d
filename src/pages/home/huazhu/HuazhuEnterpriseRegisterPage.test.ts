import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { startService } from '../../../../service/testing'
import { HuazhuEnterpriseRegisterPage } from './HuazhuEnterpriseRegisterPage'

test('the application to Huazhu is checked in order and sent without an e-mail address', async () => {
  const service = startService()
  service.signIn('consultant')
  const page = openPage(HuazhuEnterpriseRegisterPage)
  for (const [name, value, toast] of [
    ['CompanyName', '岚山咨询有限公司', '请填写企业名称'],
    ['CompanyTaxpayerId', '91310000MA1K000025', '请填写企业税号'],
    ['ContactPhone', '139', '请输入手机号'],
    ['Address', '南京西路966号', '请填写公司地址'],
    ['LegalPerson', '陆知行', '请填写法人姓名'],
    ['ContactName', '陆知行', '请填写联系人姓名'],
    ['ContactPhone', '13912345678', '请输入正确的手机号'],
    ['VerifyCode', '0000', '请填写验证码'],
    ['LicenseAttach', '/images/licence.png', '请上传营业执照'],
  ] as const) {
    await page.register()
    expect(dialogs.toast?.title).toBe(toast)
    page.registerForm[name] = value
  }
  await page.sendCode()
  page.registerForm.VerifyCode = service.world.sms.outbox[0]!.code
  const registering = page.register()
  const dialog = await vi.waitUntil(() => dialogs.modals[0])
  expect(dialog.content).toBe('提交成功，请等待审核')
  dialog.close({ confirm: true, cancel: false })
  await registering
  await vi.waitFor(() => expect(currentPage()!.route).not.toBe('pages/test'))
})
