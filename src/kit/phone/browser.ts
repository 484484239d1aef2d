import { showModal, showToast } from '../dialogs'
import { atTap, isAtTap } from './atTap'
import type { Phone } from './types'

const tapIsOver = new Error('The tap is over')

/** Safari may drop one that nobody holds, with its answer, while the user takes a picture. */
const choosers = new Set<HTMLInputElement>()

/** The system's own chooser. */
function pickFiles(attributes: { accept: string, multiple?: boolean, capture?: string }): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', ...attributes })
    choosers.add(input)
    const end = (files: File[]) => {
      choosers.delete(input)
      resolve(files)
    }
    input.onchange = () => end([...input.files!])
    input.oncancel = () => end([])
    atTap(attributes.capture ? '相机' : '相册', '打开', () => {
      // Older browsers open nothing without a word.
      if (!isAtTap() && !navigator.userActivation?.isActive) throw tapIsOver
      if (input.showPicker) input.showPicker()
      else input.click()
    }).catch(() => end([]))
  })
}

function openTab(address: string) {
  const tab = window.open(address, '_blank')
  // With "noopener" nobody would learn whether it has opened.
  if (tab) tab.opener = null
  // Chat apps on iPhones open a page without giving it. At a tap nothing is refused.
  else if (!isAtTap()) throw tapIsOver
}

/** Nothing tells whether another app has opened. It leaves the page open. */
function openApp(address: string) {
  if (navigator.userActivation?.isActive === false) throw tapIsOver
  location.href = address
}

async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  }
  catch (refusal) {
    // Without HTTPS, and in a frame on another site, only the older way is open.
    const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
    field.style.position = 'fixed'
    document.body.append(field)
    field.select()
    const isCopied = document.execCommand('copy')
    field.remove()
    if (!isCopied) throw refusal
  }
}

/** A computer may have nothing to call with, and then does nothing without a word. So the user also reads the number. */
async function makeCall(phoneNumber: string) {
  await atTap('电话', '拨打', () => openApp(`tel:${phoneNumber}`))
  if (!globalThis.matchMedia?.('(pointer: fine)').matches) return
  const { confirm } = await showModal({ title: '电话号码', content: phoneNumber, confirmText: '复制', cancelText: '关闭', showCancel: true })
  if (confirm) await browserPhone.copy(phoneNumber).then(() => showToast({ title: '复制成功' }), () => showToast({ title: '复制失败' }))
}

export const browserPhone: Phone = {
  system: '',
  networkType: async () => (globalThis.navigator?.onLine === false ? 'none' : 'unknown'),
  networkBack: () => new Promise(resolve => addEventListener('online', () => resolve(), { once: true })),
  position: ({ isHighAccuracy = true, timeout = 10_000, maximumAge = 60_000 } = {}) => new Promise((resolve, reject) => {
    if (!globalThis.navigator?.geolocation) return reject(new Error('no position'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude, type: 'wgs84' }),
      reject,
      { enableHighAccuracy: isHighAccuracy, timeout, maximumAge },
    )
  }),
  makeCall,
  copy: text => atTap('内容', '复制', () => copyText(text)),
  pickImages: (source, count) => pickFiles({
    accept: 'image/*',
    multiple: count > 1,
    ...(source === 'camera' && { capture: 'environment' }),
  }),
  async pickVideo() {
    const [file] = await pickFiles({ accept: 'video/*' })
    return file && { file, seconds: await (await import('./pickedFiles')).secondsOf(file) }
  },
  compressImage: async (file, limit) => (await import('./pickedFiles')).compressImage(file, limit),
  authorisation: async () => 3,
  requestPermission: async permission => ({ granted: [permission], deniedPresent: [], deniedAlways: [] }),
  openAppSettings: async () => {},
  openAddress: address => /^(?!https?:)[a-z][\w+.-]*:/i.test(address)
    ? atTap('应用', '打开', () => openApp(address))
    : atTap('页面', '打开', () => openTab(address)),
  canOpen: async () => false,
  requestPayment: async (provider, orderInfo) => (await import('./paymentPage')).payOnPage(provider, orderInfo),
  async savePicture(picture, fileName) {
    Object.assign(document.createElement('a'), { href: picture, download: fileName }).click()
  },
  frontCamera: async () => (await import('./camera')).openFrontCamera(),
  keepSecret: async () => {},
  secret: async () => undefined,
  forgetSecrets: async () => {},
  exitApp: async () => {},
  installUpdate: async () => false,
  restart: async () => location.reload(),
}
