import { reactive } from 'vue'
import { dialogs, hideToast, showModal, showToast, type ToastOptions } from '@/kit/dialogs'
import { type Envelope, somethingFailed, wordOf } from '@/common/endpoint'
import { getQueryString } from './query'

/** The overlay. It does not count: one `close` ends any number of `open`. */
export const loading = reactive({
  isOpen: false,
  open() { this.isOpen = true },
  close() { this.isOpen = false },
})

export function toastIt(text?: string, ms = 3000) {
  if (text) showToast({ title: text, position: 'bottom', duration: ms })
}
/** Nothing where no reply has come, which the request tells by itself. */
export const tellRefusal = (reply?: Envelope) => void (reply && toastIt(wordOf(reply)))

let waiting: ToastOptions | undefined

/** In the app, until the next answer or failure of a request: a wait that takes no taps. Styles 1 and 2 show a moving mark. */
export function showWaiting(text?: string, style = 1) {
  if (getQueryString('isApp') !== '1') return
  showToast({ title: text || '加载中…', icon: style === 1 || style === 2 ? 'loading' : 'none', mask: true, duration: 200_000 })
  waiting = dialogs.toast
}

export function closeWaiting() {
  if (waiting && dialogs.toast === waiting) hideToast()
  waiting = undefined
}

/** The page takes no taps for a moment. */
export function bodyNoClick() {
  document.body.style.pointerEvents = 'none'
  setTimeout(() => (document.body.style.pointerEvents = ''), 400)
}

/** Settles when the user has read it. */
export const alertDialog = (title: string | undefined, content: string) =>
  showModal({ title: title || '提示', content: content || (title ? '' : somethingFailed), confirmText: '知道了' })
