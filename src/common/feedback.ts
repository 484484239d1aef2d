import { hideToast, type ModalResult, showModal, showToast, type ToastOptions } from '@/kit/dialogs'
import { phone } from '@/kit/phone'
import { useRootStore } from './store'

/** Covers the page until `HideLoading`, but for the way back. */
export function Loading(text?: string) {
  useRootStore().switch_loading({ text })
  showToast({ title: '', position: 'center', mask: true, duration: 200_000 })
}

/** Also takes away a message that happens to be showing: hide first, then tell. */
export function HideLoading() {
  useRootStore().switch_loading({ show: false })
  hideToast()
}

/** Whoever has left a page no longer waits for what it had asked. */
export function endLoading() {
  if (useRootStore().loading) HideLoading()
}

/** The phone's own waiting sign. */
export function baseLoading() {
  showToast({ title: '加载中', icon: 'loading', mask: true, duration: 200_000 })
}

export function Toast(message?: string, icon: ToastOptions['icon'] = 'none') {
  if (!message) return
  const show = () => showToast({ title: message, icon, position: 'bottom', duration: 2000 })
  // Right after a page change iOS would drop it.
  if (phone.system === 'iOS') setTimeout(show, 60)
  else show()
}

export async function Confirm(
  title: string | undefined,
  content: string,
  confirmText?: string,
  cancelText = '',
  showCancel = false,
  onClose?: (result: ModalResult) => void,
): Promise<ModalResult> {
  const result = await showModal({ title: title?.trim() || '提示', content, confirmText, cancelText, showCancel })
  onClose?.(result)
  return result
}
