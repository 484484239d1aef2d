import { type Ref, ref } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, onLoad, pages, usePage } from '@/kit/page'
import { failureText } from '@/common/refusals'

/** Loads, once, the data that a page needs to render. On failure its `LoadFailed` says why, and the user can retry. */
export function openingMixin<Content>(ask: () => Promise<Content>) {
  const content = ref() as Ref<Content | undefined>
  /** Why there is no content, or none that is up to date. */
  const failure = ref<string>()
  const page = usePage()

  async function load() {
    failure.value = undefined
    try {
      content.value = await covering(ask, undefined, page)
    }
    catch (error) {
      failure.value = failureText(error)
      throw error
    }
  }
  onLoad(load)

  return { content, failure, load }
}

/** Sends what a form holds, busy from the first tap to the end of the request. */
export function submitMixin() {
  const page = usePage()
  let isBusy = false

  /** Resolves true when the request succeeded and the page is still open. */
  async function submit(send: () => Promise<unknown>, text?: string): Promise<boolean> {
    // Who has left while his tap waited for answers has sent nothing.
    if (isBusy || !pages.includes(page)) return false
    isBusy = true
    await covering(send, text, page).finally(() => (isBusy = false))
    return currentPage() === page
  }

  return { submit }
}

/** A deletion: `forget` runs without a reply too, since the thing may be gone then. */
export const deletion = (sent: Promise<unknown>, forget: () => void) => sent.then(forget, (refusal) => {
  if (refusal === null) forget()
  throw refusal
})
