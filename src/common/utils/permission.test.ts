import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { phone } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { changeSettings, GetSettings } from '../settings'
import { PermissionManager } from './permission'

let asked: string[]

/** A phone with its system's answers, and a user who confirms every question or none. */
function startPhone(system: 'iOS' | 'Android', answers: { state?: number, isGranted?: boolean | Error }, isConfirming = true) {
  const { isGranted = false } = answers
  Object.assign(phone, {
    system,
    authorisation: async () => answers.state,
    requestPermission: vi.fn(async (permission: string) => {
      if (isGranted instanceof Error) throw isGranted
      return { granted: isGranted ? [permission] : [], deniedPresent: isGranted ? [] : [permission], deniedAlways: [] }
    }),
    openAppSettings: vi.fn(async () => {}),
  })
  const manager = new PermissionManager(system === 'iOS')
  return async (...keys: Parameters<typeof manager.requestApplicationPermission>) => {
    const answering = setInterval(() => {
      const [modal] = dialogs.modals
      if (!modal) return
      asked.push(modal.content)
      modal.close({ confirm: isConfirming, cancel: !isConfirming })
    })
    return manager.requestApplicationPermission(...keys)
      .catch(reason => reason === undefined ? 'refused' : reason)
      .finally(() => clearInterval(answering))
  }
}

const wasGranted = (...keys: string[]) => changeSettings({ authorizedPermissions: Object.fromEntries(keys.map(key => [key, true])) })

beforeEach(() => {
  storage.clear()
  asked = []
})

test('Android: the purpose is told until the permission was once granted', async () => {
  const tips = '相机权限使用说明：用于拍摄发票、凭证、反馈信息等场景'
  expect(await startPhone('Android', { isGranted: false })('camera')).toBe('refused')
  expect(await startPhone('Android', { isGranted: true })('camera')).toBe(true)
  expect(GetSettings().authorizedPermissions).toEqual({ camera: true })
  expect(await startPhone('Android', { isGranted: true })('camera')).toBe(true)
  expect(asked).toEqual([tips, tips])
})

test('Android: who declines the purpose is not asked by the system', async () => {
  expect(await startPhone('Android', { isGranted: true }, false)('camera')).toBe(false)
  expect(phone.requestPermission).not.toHaveBeenCalled()
})

test('a grant that was taken back leads to the system settings, if the user likes', async () => {
  wasGranted('location', 'camera')
  expect(await startPhone('Android', {}, false)('location')).toBe(false)
  expect(phone.openAppSettings).not.toHaveBeenCalled()
  expect(await startPhone('Android', {})('location')).toBe('refused')
  expect(phone.openAppSettings).toHaveBeenCalledOnce()
  expect(await startPhone('iOS', { state: 2 }, false)(['camera', 'album'])).toBe(false)
  expect(asked).toEqual([...Array(2).fill('定位权限未开启，是否前往设置页面开启？'), '相机权限未开启，是否前往设置页面开启？'])
})

test('Android: a request that breaks down is a refusal and leaves no grant', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await startPhone('Android', { isGranted: new Error('broken') })('album')).toBe('refused')
  expect(log).toHaveBeenCalledWith('申请权限错误：', expect.any(Error))
  expect(GetSettings().authorizedPermissions).toBeUndefined()
})

test('iOS: the system asks at first use, and only real grants are remembered', async () => {
  expect(await startPhone('iOS', { state: 0 })(['camera', 'callPhone'])).toBe(true)
  expect(GetSettings().authorizedPermissions).toEqual({ callPhone: true })
  expect(asked).toEqual([])
})

test.each([
  ['push', 0, 1],
  ['location', 2, 0],
  ['record', 1684369017, 1735552628],
  ['record', 1970168948, 1735552628],
  ['album', 4, 3],
] as const)('iOS: %s is refused in the state %i, not in %i', async (key, refused, granted) => {
  const manager = new PermissionManager(true)
  startPhone('iOS', { state: refused })
  expect(await manager.judgeIosPermission(key)).toBe(false)
  startPhone('iOS', { state: granted })
  expect(await manager.judgeIosPermission(key)).toBe(true)
})

test('a browser asks by itself', async () => {
  Object.assign(phone, { system: '' })
  expect(await new PermissionManager().requestApplicationPermission(['camera', 'location'])).toBe(true)
})
