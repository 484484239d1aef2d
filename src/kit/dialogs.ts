import { shallowReactive } from 'vue'

export interface ToastOptions {
  title: string
  icon?: 'none' | 'success' | 'error' | 'loading'
  position?: 'top' | 'center' | 'bottom'
  /** ms */
  duration?: number
  /** Blocks all taps while the toast shows. */
  mask?: boolean
}

export interface ModalOptions {
  title: string
  content: string
  /** Its first occurrence in the title is red. */
  replaceText?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

/** Both flags are false when the user went back instead of answering. */
export interface ModalResult {
  confirm: boolean
  cancel: boolean
}

export interface OpenModal extends ModalOptions {
  close(result: ModalResult): void
}

/** What KitDialogs.vue draws: the latest toast, and the first of the waiting modals. */
export const dialogs = shallowReactive({
  toast: undefined as ToastOptions | undefined,
  modals: [] as OpenModal[],
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function showToast(options: ToastOptions) {
  clearTimeout(toastTimer)
  dialogs.toast = options
  toastTimer = setTimeout(hideToast, options.duration ?? 1500)
}

export function hideToast() {
  clearTimeout(toastTimer)
  dialogs.toast = undefined
}

/** Settles when the user has answered. */
export function showModal(options: ModalOptions): Promise<ModalResult> {
  return new Promise((resolve) => {
    const modal: OpenModal = {
      ...options,
      close(result) {
        dialogs.modals = dialogs.modals.filter(other => other !== modal)
        resolve(result)
      },
    }
    dialogs.modals = [...dialogs.modals, modal]
  })
}
