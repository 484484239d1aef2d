/** Of a video. */
export function secondsOf(file: File): Promise<number> {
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

export function compressImage(file: File, longestSide: number): Promise<File> {
  const drawing = lastDrawing.then(() => drawSmaller(file, longestSide))
  lastDrawing = drawing.catch(() => {})
  return drawing
}
