import { reactive, shallowRef, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateBack, onHide, onShow, onUnload } from '@/kit/page'
import { type CameraPreview, phone } from '@/kit/phone'
import { pageTimers } from '@/kit/timers'
import { Confirm } from '@/common/feedback'

const waitText = '请稍后...'

/** Takes one photo with the front camera and gives it to `send`, as base64. */
export function faceCaptureMixin(send: (picture: string) => Promise<void>) {
  const timers = pageTimers()
  const preview = shallowRef<CameraPreview>()
  const state = reactive({
    /** The frame lies over the camera's picture. */
    isFramed: false,
    disabled: true,
    /** The photo is being checked. */
    loading: false,
    imageData: '',
  })
  let isTaken = false
  /** Ends with the page's showing, so that a camera that opens late is closed again. */
  let showing: object | undefined
  const pause = (ms: number) => new Promise<void>(resolve => timers.after(ms, resolve))

  onShow(() => {
    if (isTaken) return
    timers.after(500, () => (state.isFramed = true))
    void covering(openPreview, waitText)
  })

  async function openPreview() {
    const own = showing = {}
    await pause(800)
    const camera = own === showing ? await phone.frontCamera().catch(() => undefined) : undefined
    if (own !== showing) return camera?.close()
    preview.value = camera
    state.disabled = !camera
    if (!camera) await Confirm('温馨提示', '抱歉，您的摄像头开启失败', '知道了').then(() => navigateBack())
  }

  function closePreview() {
    preview.value?.close()
    preview.value = showing = undefined
    state.disabled = true
  }
  onHide(closePreview)
  onUnload(closePreview)

  async function takePhoto() {
    const photo = await preview.value!.snapshot(0.4).catch(() => '')
    if (photo) await pause(1000)
    return photo
  }

  async function capture() {
    if (state.disabled || isTaken) return
    isTaken = true
    const photo = await covering(takePhoto, waitText)
    isTaken = !!photo
    if (!photo) return
    closePreview()
    Object.assign(state, { imageData: photo, loading: true })
    await send(photo.slice(photo.indexOf(',') + 1))
    state.loading = false
  }

  return reactive({ ...toRefs(state), preview, capture })
}
