import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { phone } from '@/kit/phone'
import { GetVersionInfo } from '@/common/endpoints/app/config'
import { changeSettings, GetSettings } from '@/common/settings'
import { okFields, startService } from '../../../service/testing'
import { appUpdate } from './appUpdate'
import { compareVersion, findNewVersion } from './newVersion'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  Object.assign(phone, { system: 'Android' })
})

test.each([
  ['8.13.00', '8.13.00', false],
  ['8.13.00', '8.13.1', true],
  ['8.13.00', '8.14.00', true],
  ['8.13.00', '8.12.99', false],
  ['8.13.00', '8.13.00.1', false],
  ['8.13.00', '8.13', false],
  ['8.13', '8.13.1', true],
  ['8.13.0', '8.13.00', true],
  ['8.13.00', '', false],
])('to %s, %s is newer: %s', (current, latest, isNewer) => {
  expect(compareVersion(current, latest)).toBe(isNewer)
})

test('a phone asks until the member has answered, then after a day; a browser never', async () => {
  const { address } = GetVersionInfo
  service.answerNext(address, okFields({ Version: '8.14.00' }))
  expect(await findNewVersion()).toMatchObject({ Version: '8.14.00' })
  expect(await findNewVersion()).toBeUndefined()
  expect(service.calls(address).map(({ body }) => [body.type, body.VersionType])).toEqual([[5, 3], [5, 3]])

  changeSettings({ LastVersionTip: Date.now() - 10 * 3_600_000 })
  await findNewVersion()
  changeSettings({ LastVersionTip: undefined })
  Object.assign(phone, { system: '' })
  await findNewVersion()
  expect(service.calls(address)).toHaveLength(2)
})

test('the package comes over https only, and whatever fails can be tried again', async () => {
  phone.installUpdate = vi.fn(async () => false)
  async function told(ApkAddress: string) {
    const { speedDownLoad, updateNow } = appUpdate({ ApkAddress })
    await updateNow()
    expect(speedDownLoad.value).toBeUndefined()
    return dialogs.modals.at(-1)?.content
  }
  expect(await told('https://app.example/8.14.apk')).toBeUndefined()
  expect(phone.installUpdate).toHaveBeenCalledOnce()
  expect(await told('http://app.example/8.14.apk')).toBe('下载失败，请稍后重试')
  expect(phone.installUpdate).toHaveBeenCalledOnce()

  dialogs.modals = []
  phone.restart = vi.fn(async () => {})
  phone.installUpdate = async () => true
  const updated = told('https://app.example/8.14.apk')
  const { content, close } = await vi.waitUntil(() => dialogs.modals[0])
  expect(content).toBe('更新完成')
  expect(phone.restart).not.toHaveBeenCalled()
  close({ confirm: true, cancel: false })
  await updated
  expect(phone.restart).toHaveBeenCalledOnce()

  phone.installUpdate = () => Promise.reject(Object.assign(new Error('空间不足'), { code: '-4' }))
  expect(await told('https://app.example/8.14.apk')).toBe('安装失败[-4]空间不足')
  expect(GetSettings().LastVersionTip).toBeGreaterThan(0)
})
