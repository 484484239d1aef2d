import { nextTick, watch } from 'vue'
import { currentPage, onBackPress, usePage } from './page'

/** What lies over pages now, the latest last. */
const layers: HTMLElement[] = []

const latestOf = (parts: HTMLCollection) => layers.findLast(layer => [...parts].includes(layer))

/** Only the latest layer of a page can be used, by whatever means. */
function updateParts(parts: HTMLCollection) {
  const latest = latestOf(parts)
  for (const part of parts) (part as HTMLElement).inert = !!latest && part !== latest
}

/**
 * Lays `layer`, while there is one, over the page beside whose content it stands, until the user is led back to where he
 * was. The way back and the Escape key close it; where `close` gives false, the way back closes the page.
 */
export function overPage(layer: () => HTMLElement | null | undefined | false, close: () => boolean) {
  const page = usePage()
  watch(layer, (layer, _, onCleanup) => {
    if (!layer) return
    const opener = document.activeElement
    const { children } = layer.parentElement!
    layers.push(layer)
    updateParts(children)
    void nextTick(() => (layer.querySelector<HTMLElement>('[role=dialog]') ?? layer).focus({ preventScroll: true }))

    const forget = onBackPress(close, page)
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === 'Escape' && !isComposing && currentPage() === page && latestOf(children) === layer) close()
    }
    addEventListener('keydown', onKey)
    onCleanup(() => {
      forget()
      removeEventListener('keydown', onKey)
      layers.splice(layers.indexOf(layer), 1)
      updateParts(children)
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    })
  })
}
