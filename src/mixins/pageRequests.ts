import { type Ref, ref } from 'vue'
import { currentPage, onLoad, pages, usePage } from '@/kit/page'
import { HideLoading, Loading } from '@/common/feedback'

/** Takes away the page's overlay. Once the page has been left, what shows belongs to another one. */
export function loadingMixin() {
  const page = usePage()
  return { hideLoading: () => pages.includes(page) && HideLoading() }
}

/** What a page needs before it can show itself, asked for once. When it fails, the user reads why and may ask again. */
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

  /** Whether it has arrived and its page is still there to go on. */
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
