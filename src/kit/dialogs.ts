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
  const { title, duration = 1500, mask } = options
  clearTimeout(toastTimer)
  dialogs.toast = options
  // A long refusal stays until it can be read, but blocks nobody meanwhile.
  const rest = Math.max(100 * title.length - duration, 0)
  toastTimer = setTimeout(() => {
    if (mask) dialogs.toast = { ...options, mask: false }
    toastTimer = setTimeout(hideToast, rest)
  }, duration)
}

export function hideToast() {
  clearTimeout(toastTimer)
  dialogs.toast = undefined
}

let seenToast: ToastOptions | undefined

/** The user goes on under what shows now. */
export const noteTap = () => void (seenToast = dialogs.toast)

/** What opens is not covered by a message from before the tap. One that comes with it stays. */
export function hideSeenToast() {
  if (dialogs.toast && dialogs.toast === seenToast) hideToast()
}

/** Settles when the user has answered. */
export function showModal(options: ModalOptions): Promise<ModalResult> {
  hideSeenToast()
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

/** A question that may lose its point while it stands: `withdraw` closes it, as if the user had gone back. */
export function passingModal() {
  let open: OpenModal | undefined
  return {
    ask(options: ModalOptions) {
      const answer = showModal(options)
      open = dialogs.modals.at(-1)
      return answer
    },
    withdraw: () => open?.close({ confirm: false, cancel: false }),
  }
}
