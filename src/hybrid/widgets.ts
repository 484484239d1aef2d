import { reactive } from 'vue'
import { showModal, showToast } from '@/kit/dialogs'

/** The overlay. It does not count: one `close` ends any number of `open`. */
export const loading = reactive({
  isOpen: false,
  open() { this.isOpen = true },
  close() { this.isOpen = false },
})

export function toastIt(text?: string, ms = 3000) {
  if (text) showToast({ title: text, position: 'bottom', duration: ms })
}

/** Settles when the user has read it. */
export const alertDialog = (title: string, content: string) => showModal({ title, content, confirmText: '知道了' })
