import { type Ref, ref } from 'vue'
import { currentPage, onLoad, pages, usePage } from '@/kit/page'
import { HideLoading, Loading } from '@/common/feedback'

/** Hides the loading overlay, unless the page has been left: then the overlay belongs to another page. */
export function loadingMixin() {
  const page = usePage()
  return { hideLoading: () => pages.includes(page) && HideLoading() }
}

/** Loads, once, the data that a page needs to render. On failure the user sees why and can retry. */
export function openingMixin<Content>(ask: () => Promise<Content>) {
  const content = ref() as Ref<Content | undefined>
  const hasFailed = ref(false)
  const { hideLoading } = loadingMixin()

  async function load() {
    hasFailed.value = false
    Loading()
    try {
      content.value = await ask()
      hideLoading()
    }
    catch (error) {
      hasFailed.value = true
      throw error
    }
  }
  onLoad(load)

  return { content, hasFailed, load }
}

/** Sends what a form holds, busy from the first tap to the end of the request. */
export function submitMixin() {
  const page = usePage()
  const { hideLoading } = loadingMixin()
  let isBusy = false

  /** Resolves true when the request succeeded and the page is still open. */
  async function submit(send: () => Promise<unknown>, text?: string): Promise<boolean> {
    if (isBusy) return false
    isBusy = true
    Loading(text)
    try {
      await send()
      hideLoading()
      return currentPage() === page
    }
    finally {
      isBusy = false
    }
  }

  return { submit }
}
