import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Camera, CameraResultType, CameraSource } from '@capacitor/camera'
import { Clipboard } from '@capacitor/clipboard'
import { Capacitor, type PermissionState, type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { Geolocation } from '@capacitor/geolocation'
import { Network } from '@capacitor/network'
import { SplashScreen } from '@capacitor/splash-screen'
import { watch } from 'vue'
import { dialogs, showModal } from '../dialogs'
import { abortable, carrier } from '../http'
import { currentPage, navigateBack, pages, pressBack } from '../page'
import { type AppSwitch, payInAlipay } from './alipay'
import { browserPhone } from './browser'
import type { Phone, PhonePermission } from './types'

// Our own plugins, in native/.
interface PhonePermissions {
  /** iOS */
  authorisation(options: { permission: PhonePermission }): Promise<{ state: number }>
  /** Android */
  requestPermissions(options: { permissions: string[] }): Promise<Partial<Record<string, PermissionState>>>
  /** Android */
  openAppSettings(): Promise<void>
}
const permissions = registerPlugin<PhonePermissions>('PhonePermissions')

/** Android */
interface AppUpdate {
  install(options: { address: string }): Promise<{ isInstalled: boolean }>
  restart(): Promise<void>
  addListener(event: 'progress', listener: (progress: { percent: number }) => void): Promise<PluginListenerHandle>
}
const appUpdate = registerPlugin<AppUpdate>('AppUpdate')

interface PhotoAlbum {
  save(options: { base64: string, fileName: string }): Promise<void>
}
const album = registerPlugin<PhotoAlbum>('PhotoAlbum')

interface SecureStore {
  keep(options: { name: string, text: string }): Promise<void>
  read(options: { name: string }): Promise<{ text?: string }>
  clear(): Promise<void>
}
const secureStore = registerPlugin<SecureStore>('SecureStore')

const isIos = Capacitor.getPlatform() === 'ios'

async function openAddress(url: string) {
  const { completed } = await AppLauncher.openUrl({ url })
  if (!completed) throw new Error(`Nothing opens ${url.split(':')[0]}:`)
}

const onReturn: AppSwitch['onReturn'] = async (listener) => {
  const handles = await Promise.all([
    App.addListener('resume', () => listener()),
    App.addListener('appUrlOpen', ({ url }) => listener(url)),
  ])
  return () => Promise.all(handles.map(handle => handle.remove()))
}

export const nativePhone: Phone = {
  system: isIos ? 'iOS' : 'Android',
  networkType: async () => (await Network.getStatus()).connectionType,
  networkBack: () => new Promise((resolve) => {
    // Where Android's own test of the network is blocked, as often in China, it never counts as connected.
    const listener = Network.addListener('networkStatusChange', async ({ connectionType }) => {
      if (connectionType === 'none') return
      resolve()
      await (await listener).remove()
    })
  }),
  async position(options) {
    // Without Google's services, as on many phones in China, only Android's web view finds a position.
    if (!isIos) return browserPhone.position(options)
    try {
      const { coords: { latitude, longitude } } = await Geolocation.getCurrentPosition({
        enableHighAccuracy: options?.isHighAccuracy ?? true,
        timeout: options?.timeout ?? 10_000,
        maximumAge: options?.maximumAge ?? 60_000,
      })
      return { latitude, longitude, type: 'wgs84' }
    }
    catch (error) {
      // After a failure the kit hears of no position any more, and answers nobody, until a watch has ended.
      await Geolocation.clearWatch({ id: '' })
      throw error
    }
  },
  // iOS knows no address with a space.
  makeCall: phoneNumber => openAddress(`tel:${phoneNumber.replace(/\s/g, '')}`),
  copy: text => Clipboard.write({ string: text }),
  async pickImages(source, count) {
    const { confirm: isCamera, cancel: isAlbum } = source === 'both'
      ? await showModal({ title: '上传照片', content: '拍一张，还是从相册选择？', confirmText: '拍照', cancelText: '相册', showCancel: true })
      : { confirm: source === 'camera', cancel: source === 'album' }
    if (!isCamera && !isAlbum) return []
    try {
      // Of an album, Android takes a limit of one for none.
      const photos = isCamera || count === 1
        ? [await Camera.getPhoto({ source: isCamera ? CameraSource.Camera : CameraSource.Photos, resultType: CameraResultType.Uri })]
        : (await Camera.pickImages({ limit: count })).photos
      return await Promise.all(photos.slice(0, count).map(async ({ webPath, format }, index) => {
        const picture = await (await fetch(webPath!)).blob()
        return new File([picture], `${index + 1}.${format}`, { type: `image/${format}` })
      }))
    }
    catch (error) {
      const { message } = error as Error
      if (message.includes('cancelled')) return []
      if (!message.startsWith('User denied')) throw error
      // iOS asks only once. From then on the user can allow it in the settings alone.
      const content = `${isCamera ? '相机' : '相册'}权限未开启，是否前往设置页面开启？`
      const { confirm } = await showModal({ title: '提示', content, showCancel: true })
      if (confirm) await nativePhone.openAppSettings()
      return []
    }
  },
  pickVideo: browserPhone.pickVideo,
  compressImage: browserPhone.compressImage,
  authorisation: async permission => (await permissions.authorisation({ permission })).state,
  async requestPermission(permission) {
    // Android's own picker hands over the chosen pictures alone and needs no permission.
    const state = permission === 'android.permission.READ_EXTERNAL_STORAGE'
      ? 'granted'
      : (await permissions.requestPermissions({ permissions: [permission] }))[permission]
    const when = (isSo: boolean) => (isSo ? [permission] : [])
    return {
      granted: when(state === 'granted'),
      deniedPresent: when(state !== 'granted' && state !== 'denied'),
      deniedAlways: when(state === 'denied'),
    }
  },
  openAppSettings: () => (isIos ? openAddress('app-settings:') : permissions.openAppSettings()),
  openAddress,
  canOpen: async url => (await AppLauncher.canOpenUrl({ url })).value,
  async requestPayment(provider, orderInfo) {
    // WeChat takes an order only from its own kit; without that it can be paid on its page alone.
    const isSignedOrder = provider === 'alipay' && /^\w+=/.test(orderInfo)
    if (!isSignedOrder) return browserPhone.requestPayment(provider, orderInfo)
    await payInAlipay(orderInfo, { system: nativePhone.system, scheme: (await App.getInfo()).id, openAddress, onReturn })
  },
  savePicture: (picture, fileName) => album.save({ base64: picture.replace(/^data:image\/\w+;base64,/, ''), fileName }),
  frontCamera: browserPhone.frontCamera,
  keepSecret: (name, text) => secureStore.keep({ name, text }),
  secret: async name => (await secureStore.read({ name })).text,
  forgetSecrets: () => secureStore.clear(),
  // iOS lets no app end itself.
  exitApp: async () => (isIos ? undefined : App.exitApp()),
  async installUpdate(address, onProgress) {
    const listener = await appUpdate.addListener('progress', ({ percent }) => onProgress(percent))
    try {
      return (await appUpdate.install({ address })).isInstalled
    }
    finally {
      await listener.remove()
    }
  },
  restart: () => appUpdate.restart(),
}

/** What the app needs of the phone's shell from its start on. */
export function startNative() {
  watch(() => pages.some(page => page.isLoaded), isDrawn => isDrawn && SplashScreen.hide(), { immediate: true })

  void App.addListener('backButton', () => {
    const isInWebView = currentPage()?.hasWebView && frames.length && !dialogs.modals.length
    // What lies open there closes first, and only the history knows of it.
    if (isInWebView && pages.length > 1) history.back()
    // With no page below, "back" sends the app to the background.
    else void pressBack(pages.length > 1 ? navigateBack : App.minimizeApp)
  })

  carrier.fetch = abortable(carrier.fetch)
}
