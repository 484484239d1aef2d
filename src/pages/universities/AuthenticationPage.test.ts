import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { getUserAuthenticationInfoApi, saveMemberRoleApplicationRecordApi } from '@/common/endpoints/member/role'
import { $request } from '@/common/request'
import { refuse, startService } from '../../../service/testing'
import { AuthenticationPage } from './AuthenticationPage'

const { address } = saveMemberRoleApplicationRecordApi
const filled = { name: '陈一鸣', cardNo: '110101199001011234', phone: '13800000001', otherImages: ['/a.jpg', '/b.jpg'], agree: true }

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each([
  [{ name: '', cardNo: '' }, '请输入姓名'],
  [{ cardNo: '', phone: '' }, '请输入身份证号'],
  [{ phone: '' }, '请输入电话号码'],
  [{ phone: '23800000001' }, '请输入正确的电话号码'],
  [{ otherImages: [], agree: false }, '请上传证件'],
  [{ agree: false }, '请阅读认证协议'],
])('%o is not sent', async (gap, message) => {
  const page = openPage(AuthenticationPage)
  Object.assign(page, filled, gap)
  await page.apply()
  expect([dialogs.toast?.title, service.calls(address)]).toEqual([message, []])
})

test('a teacher applies once, with one picture, and is under review', async () => {
  const page = openPage(AuthenticationPage)
  Object.assign(page, filled, { tabActiveKey: 'teacher' })
  await Promise.all([page.apply(), page.apply()])
  expect(service.calls(address).map(({ body }) => body)).toMatchObject([{ roleType: 1, imageUrl: '/a.jpg' }])
  expect(page).toMatchObject({ showResultDailog: true, resultVal: true, resultMsg: '预计1个工作日完成审核' })
  expect((await $request({ apiName: getUserAuthenticationInfoApi })).data.status).toBe(2)
})

test('a failure promises no review, and the form may be sent again', async () => {
  const page = openPage(AuthenticationPage)
  Object.assign(page, filled)
  service.answerNext(address, refuse(''))
  await page.apply()
  expect([page.resultVal, page.resultMsg]).toEqual([false, '出错了，请稍后再试'])
  service.failNext(address)
  await page.apply()
  expect(page).toMatchObject({ resultVal: false, resultMsg: '网络异常，请检查网络', name: filled.name })
  await page.apply()
  expect([page.resultVal, service.calls(address)[2]!.body.roleType]).toEqual([true, 2])
})
