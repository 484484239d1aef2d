import { beforeEach, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, setUpAs } from '@/kit/page'
import { Login, LoginV2 } from '@/common/endpoints/signIn/login'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { startService } from '../../../service/testing'
import { people } from '../../../service/subjects/members/people'
import { personalLogin, type TypedLogin } from './personalLogin'

const { phone, name } = people.traveller

let service: ReturnType<typeof startService>
let heard: (TypedLogin | undefined)[]
beforeEach(() => {
  service = startService()
  heard = []
})
const open = (isPopup: boolean) => openPage(() => personalLogin(isPopup, typed => heard.push(typed)))

test('on a page the panel checks what was typed, and signs nobody in', async () => {
  const panel = open(false)
  const says = async (message: string) => {
    await panel.handelLoginRegister()
    expect(dialogs.toast?.title).toBe(message)
  }
  await says('请输入手机号')
  panel.phoneValue = '1380000000'
  await says('请输入正确的手机号')
  panel.phoneValue = phone
  await says('请输入验证码')
  panel.code = '0000'
  await says('请阅读并同意服务协议及隐私政策！')
  panel.isAgreeCheck = true
  await panel.handelLoginRegister()
  expect([heard, service.calls(Login.address)]).toEqual([[{ phoneValue: phone, code: '0000' }], []])
})

test('a popup signs the visitor in by itself, and the channel knows him from then on', async () => {
  const store = useCommonStore()
  store.setQuvexUserInfo({ QuvexTraceId: 't1' })
  const panel = open(true)
  Object.assign(panel, { phoneValue: phone, code: '0000', isAgreeCheck: true })
  await expect(panel.handelLoginRegister()).rejects.toMatchObject({ Msg: '验证码错误或已失效' })
  expect([heard, GetSettings().isLogin, store.QuvexUserInfo.phone]).toEqual([[], undefined, undefined])

  await panel.sendCode()
  panel.code = service.world.sms.outbox[0]!.code
  await Promise.all([panel.handelLoginRegister(), panel.handelLoginRegister()])
  expect(heard).toEqual([undefined])
  expect(GetSettings()).toMatchObject({
    isLogin: true,
    phone,
    MemberName: name,
    Customers: [{ EnterpriseId: 1001 }, { EnterpriseId: 1002 }],
  })
  expect(store.QuvexUserInfo).toMatchObject({ QuvexTraceId: 't1', phone, EnterpriseId: 1001 })
})

test('who closes the popup before the answer comes is not signed in, and books nothing', async () => {
  openPage(() => ({}))
  const popup = effectScope()
  const panel = setUpAs(currentPage()!, () => popup.run(() => personalLogin(true, typed => heard.push(typed)))!)
  panel.phoneValue = phone
  await panel.sendCode()
  Object.assign(panel, { code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  const arrive = service.slow(LoginV2.address)
  const answer = panel.handelLoginRegister()
  popup.stop()
  arrive()
  await expect(answer).rejects.toBeUndefined()
  expect([heard, GetSettings().isLogin, useCommonStore().QuvexUserInfo.phone]).toEqual([[], undefined, undefined])
})
