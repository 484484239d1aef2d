import { type ModalResult, showModal, showToast, type ToastOptions } from '@/kit/dialogs'
import { phone } from '@/kit/phone'
import { somethingFailed } from './endpoint'

export function Toast(message?: string, icon: ToastOptions['icon'] = 'none', position: ToastOptions['position'] = 'bottom') {
  if (!message) return
  const show = () => showToast({ title: message, icon, position, duration: 2000 })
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
  const heading = title?.trim() || '提示'
  // A title of its own may say it all.
  const words = content || (heading === '提示' ? somethingFailed : '')
  const result = await showModal({ title: heading, content: words, confirmText, cancelText, showCancel })
  onClose?.(result)
  return result
}

/** Settles when the user has read it. Many a service refuses without a word. */
export const inform = (content: string, confirmText = '知道了') =>
  showModal({ title: '提示', content: content || somethingFailed, confirmText })

/** Whether he agrees. */
export const agrees = async (content: string, confirmText = '确定', cancelText = '取消') =>
  (await showModal({ title: '提示', content, confirmText, cancelText, showCancel: true })).confirm
