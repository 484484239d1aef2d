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

/** An iPhone draws hardly more at once. */
const mostPixels = 16_000_000

/** By how much a picture is drawn smaller: its width counts, and its height only where that alone is larger. */
export function scaleOf(width: number, height: number, limit: number) {
  // A long screenshot stays wide enough to be read.
  const wanted = Math.max(limit / (width > limit ? width : height), limit / 2 / Math.min(width, height))
  return Math.min(1, wanted, Math.sqrt(mostPixels / (width * height)))
}

async function drawSmaller(file: File, limit: number): Promise<File> {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    const scale = scaleOf(width, height, limit)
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
    // Many phones keep all photos as HEIC, which few browsers read, so another one would fail as well.
    throw { message: '文件无法读取，请上传它的截图' }
  }
  finally {
    URL.revokeObjectURL(picture.src)
  }
}

/** Pictures are processed one at a time: a weak phone lacks the memory for nine large ones. */
let lastDrawing: Promise<unknown> = Promise.resolve()

export function compressImage(file: File, limit: number): Promise<File> {
  const drawing = lastDrawing.then(() => drawSmaller(file, limit))
  lastDrawing = drawing.catch(() => {})
  return drawing
}
