import type { CameraPreview } from './types'

export async function openFrontCamera(): Promise<CameraPreview> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'user' } })
  const video = Object.assign(document.createElement('video'), { srcObject: stream, muted: true, playsInline: true, autoplay: true })
  return {
    video,
    async snapshot(quality) {
      if (!video.videoWidth) throw new Error('The camera shows no picture yet')
      const canvas = Object.assign(document.createElement('canvas'), { width: video.videoWidth, height: video.videoHeight })
      canvas.getContext('2d')!.drawImage(video, 0, 0)
      return canvas.toDataURL('image/jpeg', quality)
    },
    close() {
      for (const track of stream.getTracks()) track.stop()
      video.remove()
    },
  }
}
