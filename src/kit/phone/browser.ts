import { showModal } from '../dialogs'
import type { Phone } from './types'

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
    input.click()
  })
}

function openTab(address: string) {
  const tab = window.open(address, '_blank')
  // With "noopener" nobody would learn whether it has opened.
  if (tab) tab.opener = null
  return !!tab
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
  async makeCall(phoneNumber) {
    location.href = `tel:${phoneNumber}`
  },
  // Without HTTPS there is no clipboard: that has to reject, not throw.
  async copy(text) {
    if (typeof text === 'string') return navigator.clipboard.writeText(text)
    try {
      // Safari copies nothing once a tap has waited for the network.
      const content = text.then(text => new Blob([text], { type: 'text/plain' }))
      // Whoever asked for the text hears of its refusal below.
      content.catch(() => {})
      await navigator.clipboard.write([new ClipboardItem({ 'text/plain': content })])
    }
    catch {
      await navigator.clipboard.writeText(await text)
    }
  },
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
  async openAddress(address) {
    // Another app leaves the page open.
    if (/^(?!https?:)[a-z][\w+.-]*:/i.test(address)) return void (location.href = address)
    if (openTab(address)) return
    // Safari opens nothing once a tap has waited for the network.
    const { confirm } = await showModal({ title: '提示', content: '页面已准备好，请点击打开', confirmText: '打开' })
    if (!confirm || !openTab(address)) throw new Error('No page has opened')
  },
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
