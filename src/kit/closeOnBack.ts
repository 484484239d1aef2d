import { watch } from 'vue'
import { onBackPress, usePage } from './page'

/** While a part of the page is open that is no overlay, such as the panel of a filter, the back button closes it. */
export function closeOnBack(isOpen: () => boolean, close: () => unknown) {
  const page = usePage()
  watch(isOpen, (isOpen, _, onCleanup) => {
    if (!isOpen) return
    page.overlays = (page.overlays ?? 0) + 1
    const forget = onBackPress(() => {
      close()
      return true
    }, page)
    onCleanup(() => {
      page.overlays!--
      forget()
    })
  }, { flush: 'sync', immediate: true })
}
