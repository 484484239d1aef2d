import { watch } from 'vue'
import { hideSeenToast } from './dialogs'
import { onBackPress, type OpenPage, usePage } from './page'

/** Until the returned function is called, something lies over the page, and the back button calls `close` first. */
export function layOver(page: OpenPage, close: () => boolean) {
  hideSeenToast()
  page.overlays = (page.overlays ?? 0) + 1
  const forget = onBackPress(close, page)
  return () => {
    page.overlays!--
    forget()
  }
}

/** While a part of the page is open that is no overlay, such as the panel of a filter, the back button closes it. */
export function closeOnBack(isOpen: () => boolean, close: () => unknown) {
  const page = usePage()
  watch(isOpen, (isOpen, _, onCleanup) => {
    if (!isOpen) return
    onCleanup(layOver(page, () => {
      close()
      return true
    }))
  }, { flush: 'sync', immediate: true })
}
