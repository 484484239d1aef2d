import { reactive, shallowRef, toRefs } from 'vue'
import { navigateBack, onHide, onShow, onUnload } from '@/kit/page'
import { type CameraPreview, phone } from '@/kit/phone'
import { pageTimers } from '@/kit/timers'
import { Confirm, endLoading, Loading } from '@/common/feedback'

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
  let setUp: ReturnType<typeof timers.after> | undefined

  onShow(() => {
    if (isTaken) return
    Loading(waitText)
    timers.after(500, () => (state.isFramed = true))
    setUp = timers.after(800, openPreview)
  })

  async function openPreview() {
    const own = setUp
    const camera = await phone.frontCamera().catch(() => undefined)
    if (own !== setUp) return camera?.close()
    endLoading()
    preview.value = camera
    state.disabled = !camera
    if (!camera) await Confirm('温馨提示', '抱歉，您的摄像头开启失败', '知道了').then(() => navigateBack())
  }

  function closePreview() {
    timers.stop(setUp)
    preview.value?.close()
    preview.value = setUp = undefined
    state.disabled = true
    endLoading()
  }
  onHide(closePreview)
  onUnload(closePreview)

  async function capture() {
    if (state.disabled || isTaken) return
    isTaken = true
    Loading(waitText)
    const photo = await preview.value!.snapshot(0.4).catch(() => '')
    isTaken = !!photo
    if (!photo) return endLoading()
    timers.after(1000, async () => {
      closePreview()
      Object.assign(state, { imageData: photo, loading: true })
      await send(photo.slice(photo.indexOf(',') + 1))
      state.loading = false
    })
  }

  return reactive({ ...toRefs(state), preview, capture })
}
