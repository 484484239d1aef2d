import { computed, shallowReactive } from 'vue'
import { dialogs } from './dialogs'
import { currentPage } from './page'
import type { OpenPage } from './pageLife'

interface Work {
  page?: OpenPage
  text: string
}

/** ms after which the user is let go on: what takes longer may never end. */
const patience = 200_000

/** What is under way, in the order in which it began. */
const works = shallowReactive(new Set<Work>())

/** Whether the page on top takes taps hangs on its own works alone. What they ask the user lies above. */
export const cover = computed(() => dialogs.modals.length ? undefined : [...works].filter(({ page }) => page === currentPage()).pop())

/** Covers the page as long as `work` takes. Its back button stays usable. */
export async function covering<Result>(work: () => Promise<Result>, text?: string, page = currentPage()): Promise<Result> {
  const entry = { page, text: text || '加载中...' }
  const end = () => void works.delete(entry)
  works.add(entry)
  const timer = setTimeout(end, patience)
  try {
    return await work()
  }
  finally {
    clearTimeout(timer)
    end()
  }
}

/** For a tap that leads on with an answer: the page is covered meanwhile, and for whoever has left it nothing opens. */
export async function goWith<Answer, Result>(ask: () => Promise<Answer>, go: (answer: Answer) => Result, opener = currentPage()) {
  const answer = await covering(ask, undefined, opener)
  if (currentPage() === opener) return go(answer)
}
