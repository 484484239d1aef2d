/** How long the user may think about the system's question. */
const patience = 30_000

/** Asks for the front camera until it answers, six times at most: some web views drop the first requests. */
export function openCamera(side: number): Promise<MediaStream> {
  return new Promise((resolve, reject) => {
    let isStarted = false
    let attempts = 5
    const loop = setInterval(() => {
      setTimeout(request, 300)
      if (!attempts--) clearInterval(loop)
    }, 600)
    setTimeout(fail, patience)

    function fail() {
      isStarted = true
      clearInterval(loop)
      reject(new Error('No camera'))
    }

    async function request() {
      const size = { ideal: side, max: side }
      try {
        const video = { facingMode: 'user', width: size, height: size, frameRate: { ideal: 30, min: 10 } }
        const stream = await navigator.mediaDevices.getUserMedia({ video })
        if (isStarted) return closeCamera(stream)
        isStarted = true
        clearInterval(loop)
        resolve(stream)
      }
      catch {
        fail()
      }
    }
  })
}

export const closeCamera = (stream: MediaStream) => stream.getTracks().forEach(track => track.stop())

/** The middle square of the camera's picture, as the data address of a JPEG. */
export function snapshot(video: HTMLVideoElement, side: number) {
  const { videoWidth: width, videoHeight: height } = video
  const cut = Math.min(width, height)
  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
  canvas.getContext('2d')!.drawImage(video, (width - cut) / 2, (height - cut) / 2, cut, cut, 0, 0, side, side)
  return canvas.toDataURL('image/jpeg')
}
