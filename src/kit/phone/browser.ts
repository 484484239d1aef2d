import type { Phone, PhotoFile } from './types'

export function readFile(file: File): Promise<PhotoFile> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve({ name: file.name, type: file.type, dataUrl: reader.result as string })
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

export const browserPhone: Phone = {
  system: '',
  networkType: async () => (globalThis.navigator?.onLine === false ? 'none' : 'unknown'),
  position: options => new Promise((resolve, reject) => {
    if (!globalThis.navigator?.geolocation) return reject(new Error('no position'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
      reject,
      { enableHighAccuracy: options?.isHighAccuracy ?? true, timeout: 10_000, maximumAge: 60_000 },
    )
  }),
  async makeCall(phoneNumber) {
    location.href = `tel:${phoneNumber}`
  },
  copy: text => navigator.clipboard.writeText(text),
  pickImages: (source, count) => new Promise((resolve, reject) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', multiple: count > 1 })
    if (source === 'camera') input.setAttribute('capture', 'environment')
    input.onchange = () => Promise.all([...(input.files ?? [])].slice(0, count).map(readFile)).then(resolve, reject)
    input.oncancel = () => resolve([])
    input.click()
  }),
  authorisation: async () => 3,
  requestPermission: async permission => ({ granted: [permission], deniedPresent: [], deniedAlways: [] }),
  openAppSettings: async () => {},
  async openAddress(address) {
    window.open(address, '_blank', 'noopener')
  },
  exitApp: async () => {},
}
