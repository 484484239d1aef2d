import { coverPage, type ModalResult, showModal, showToast, type ToastOptions, uncoverPage } from '@/kit/dialogs'
import { currentPage, pages } from '@/kit/page'
import type { OpenPage } from '@/kit/pageLife'
import { phone } from '@/kit/phone'
import { useRootStore } from './store'

/** A page for each work under way: one may hold another. */
const busyPages: (OpenPage | undefined)[] = []

/** Covers the page with the loading overlay until `HideLoading`; the back button stays usable. */
export function Loading(text?: string) {
  useRootStore().switch_loading({ text })
  coverPage()
}

export function HideLoading() {
  if (currentPage() && busyPages.includes(currentPage())) return
  useRootStore().switch_loading({ show: false })
  uncoverPage()
}

/** Covers the page on top as long as `work` takes, whatever other calls end meanwhile: nobody changes what he has just sent. */
export async function covering<Result>(work: () => Promise<Result>, text?: string): Promise<Result> {
  const page = currentPage()
  busyPages.push(page)
  Loading(text)
  try {
    return await work()
  }
  finally {
    busyPages.splice(busyPages.indexOf(page), 1)
    // Another page has an overlay of its own.
    if (page && pages.includes(page)) HideLoading()
  }
}

/** Removes the loading overlay when the user leaves a page. */
export function endLoading() {
  if (useRootStore().loading) HideLoading()
}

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
  const result = await showModal({ title: title?.trim() || '提示', content, confirmText, cancelText, showCancel })
  onClose?.(result)
  return result
}

/** Settles when the user has read it. */
export const inform = (content: string, confirmText = '知道了') => showModal({ title: '提示', content, confirmText })

/** Whether he agrees. */
export const agrees = async (content: string, confirmText = '确定', cancelText = '取消') =>
  (await showModal({ title: '提示', content, confirmText, cancelText, showCancel: true })).confirm
