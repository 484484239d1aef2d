import { showModal } from '@/kit/dialogs'
import { phone, type PhonePermission } from '@/kit/phone'
import { changeSettings, GetSettings } from '../settings'

interface Permission {
  name: string
  /** The explanation shown before the system's prompt. */
  tips: string
  android: string
  /** Reads iOS's own number for the state; without a rule iOS needs no permission. */
  isGranted?: (state: number) => boolean
}

const isAuthorised = (state: number) => state === 3

export const permissions = {
  location: {
    name: '定位',
    tips: '定位权限使用说明：用于获取当前位置，方便为您获取所在城市的差旅信息',
    android: 'android.permission.ACCESS_FINE_LOCATION',
    isGranted: state => state !== 2,
  },
  camera: {
    name: '相机',
    tips: '相机权限使用说明：用于拍摄发票、凭证、反馈信息等场景',
    android: 'android.permission.CAMERA',
    isGranted: isAuthorised,
  },
  album: {
    name: '相册',
    tips: '相册权限使用说明：用于上传发票、凭证、反馈信息等场景',
    android: 'android.permission.READ_EXTERNAL_STORAGE',
    isGranted: isAuthorised,
  },
  record: {
    name: '麦克风',
    tips: '麦克风权限使用说明：用于录制音频，视频等场景',
    android: 'android.permission.RECORD_AUDIO',
    // The codes for "denied" and "not asked yet".
    isGranted: state => state !== 1684369017 && state !== 1970168948,
  },
  push: {
    name: '推送',
    tips: '推送权限使用说明：用于接收推送消息',
    android: 'android.permission.RECEIVE_BOOT_COMPLETED',
    isGranted: state => state !== 0,
  },
  contact: {
    name: '通讯录',
    tips: '通讯录权限使用说明：用于获取通讯录信息',
    android: 'android.permission.READ_CONTACTS',
    isGranted: isAuthorised,
  },
  calendar: {
    name: '日历',
    tips: '日历权限使用说明：用于获取日历信息',
    android: 'android.permission.READ_CALENDAR',
    isGranted: isAuthorised,
  },
  memo: {
    name: '备忘录',
    tips: '备忘录权限使用说明：用于获取备忘录信息',
    android: 'android.permission.READ_CALENDAR',
    isGranted: isAuthorised,
  },
  callPhone: {
    name: '打电话',
    tips: '打电话权限使用说明：用于联系客服、联系司机等场景',
    android: 'android.permission.CALL_PHONE',
  },
  sendSMS: {
    name: '发短信',
    tips: '发短信权限使用说明：用于发送短信验证码',
    android: 'android.permission.SEND_SMS',
  },
} satisfies Record<string, Permission>

export type PermissionKey = keyof typeof permissions

/** Grants that were seen once; refusals are never kept. */
function granted(settings = GetSettings()): Record<string, unknown> {
  const { authorizedPermissions: seen } = settings
  return seen && typeof seen === 'object' && !Array.isArray(seen) ? seen : {}
}

const ask = async (content: string) => (await showModal({ title: '提示', content, showCancel: true })).confirm

/** Requests permissions before they are used. Rejects with undefined when one is denied without a dialog of ours. */
export class PermissionManager {
  // Only declared: a field would bring a helper for older browsers along.
  declare private readonly isIos: boolean

  constructor(isIos = false) {
    this.isIos = isIos
  }

  async judgeIosPermission(key: PermissionKey): Promise<boolean> {
    const permission: Permission | undefined = permissions[key]
    if (!permission) return false
    return permission.isGranted?.(await phone.authorisation(key as PhonePermission)) ?? true
  }

  judgeIosPermissionPush() { return this.judgeIosPermission('push') }
  judgeIosPermissionLocation() { return this.judgeIosPermission('location') }
  judgeIosPermissionAudioSession() { return this.judgeIosPermission('record') }
  judgeIosPermissionCamera() { return this.judgeIosPermission('camera') }
  judgeIosPermissionPhotoLibrary() { return this.judgeIosPermission('album') }
  judgeIosPermissionContact() { return this.judgeIosPermission('contact') }
  judgeIosPermissionCalendar() { return this.judgeIosPermission('calendar') }
  judgeIosPermissionMemo() { return this.judgeIosPermission('memo') }
  judgeIosPermissionCallPhone() { return this.judgeIosPermission('callPhone') }
  judgeIosPermissionSendSMS() { return this.judgeIosPermission('sendSMS') }

  async requestAndroidPermission(permission: string): Promise<boolean> {
    const { granted, deniedPresent, deniedAlways } = await phone.requestPermission(permission)
    return granted.length > 0 && !deniedPresent.length && !deniedAlways.length
  }

  gotoAppPermissionSetting(): Promise<void> {
    return phone.openAppSettings()
  }

  async requestPermission(key: PermissionKey, askSettings = true): Promise<boolean> {
    const { name, android } = permissions[key]
    const isFirst = !(key in granted())
    const answer = this.isIos ? this.judgeIosPermission(key) : this.requestAndroidPermission(android)
    const isGranted = await answer.catch((error) => {
      console.error('申请权限错误：', error)
      return false
    })
    if (isGranted) {
      changeSettings((settings) => {
        settings.authorizedPermissions = { ...granted(settings), [key]: true }
      })
      return true
    }
    // iOS asks by itself when the function is first used.
    if (this.isIos && isFirst) return true
    if (askSettings && !isFirst) {
      if (!await ask(`${name}权限未开启，是否前往设置页面开启？`)) return false
      await this.gotoAppPermissionSetting()
    }
    throw undefined
  }

  /** What pages call. Of a list, every permission must be granted; they are asked for one after the other. */
  async requestApplicationPermission(keys: PermissionKey | PermissionKey[], askSettings = true): Promise<boolean> {
    if (Array.isArray(keys)) {
      let areAllGranted = true
      for (const key of keys) areAllGranted = await this.requestApplicationPermission(key) && areAllGranted
      return areAllGranted
    }
    if (!phone.system) return true
    if (!permissions[keys]) {
      console.error('非法的权限申请')
      throw undefined
    }
    if (!this.isIos && !(keys in granted()) && !await ask(permissions[keys].tips)) return false
    return this.requestPermission(keys, askSettings)
  }
}

export const $permissionManager = new PermissionManager(phone.system === 'iOS')
