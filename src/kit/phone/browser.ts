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

function secondsOf(file: File): Promise<number> {
  const video = document.createElement('video')
  return new Promise<number>((resolve) => {
    video.onloadedmetadata = () => resolve(video.duration)
    // Some phones keep videos that their browser cannot read.
    video.onerror = () => resolve(0)
    setTimeout(resolve, 3000, 0)
    video.preload = 'metadata'
    video.src = URL.createObjectURL(file)
  }).finally(() => URL.revokeObjectURL(video.src))
}

async function drawSmaller(file: File, longestSide: number): Promise<File> {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    // A long screenshot stays wide enough to be read.
    const scale = Math.min(1, Math.max(longestSide / Math.max(width, height), longestSide / 2 / Math.min(width, height)))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    const pen = canvas.getContext('2d')!
    // Fills with white, since JPEG would turn transparent areas black.
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const jpeg = await new Promise<Blob>((resolve, reject) => canvas.toBlob(blob => (blob ? resolve(blob) : reject()), 'image/jpeg', 0.9))
    return new File([jpeg], `${file.name.replace(/\.\w+$/, '')}.jpg`, { type: jpeg.type })
  }
  catch {
    throw { message: '图片无法识别，请换一张' }
  }
  finally {
    URL.revokeObjectURL(picture.src)
  }
}

/** Pictures are processed one at a time: a weak phone lacks the memory for nine large ones. */
let lastDrawing: Promise<unknown> = Promise.resolve()

export const browserPhone: Phone = {
  system: '',
  networkType: async () => (globalThis.navigator?.onLine === false ? 'none' : 'unknown'),
  networkBack: () => new Promise(resolve => addEventListener('online', () => resolve(), { once: true })),
  position: options => new Promise((resolve, reject) => {
    if (!globalThis.navigator?.geolocation) return reject(new Error('no position'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude, type: 'wgs84' }),
      reject,
      { enableHighAccuracy: options?.isHighAccuracy ?? true, timeout: 10_000, maximumAge: options?.maximumAge ?? 60_000 },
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
    return file && { file, seconds: await secondsOf(file) }
  },
  compressImage(file, longestSide) {
    const drawing = lastDrawing.then(() => drawSmaller(file, longestSide))
    lastDrawing = drawing.catch(() => {})
    return drawing
  },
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
  installUpdate: async () => {},
}
