import type { Phone } from './types'

/** The system's own chooser. */
function pickFiles(attributes: { accept: string, multiple?: boolean, capture?: string }): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', ...attributes })
    input.onchange = () => resolve([...input.files!])
    input.oncancel = () => resolve([])
    input.click()
  })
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
  copy: async text => navigator.clipboard.writeText(text),
  pickImages: (source, count) => pickFiles({
    accept: 'image/*',
    multiple: count > 1,
    ...(source === 'camera' && { capture: 'environment' }),
  }),
  async pickVideo() {
    const [file] = await pickFiles({ accept: 'video/*' })
    return file && { file, seconds: await (await import('./pickedFiles')).secondsOf(file) }
  },
  compressImage: async (file, longestSide) => (await import('./pickedFiles')).compressImage(file, longestSide),
  authorisation: async () => 3,
  requestPermission: async permission => ({ granted: [permission], deniedPresent: [], deniedAlways: [] }),
  openAppSettings: async () => {},
  async openAddress(address) {
    window.open(address, '_blank', 'noopener')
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
