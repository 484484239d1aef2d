import { nextTick, watch } from 'vue'
import { layOver } from '../closeOnBack'
import { coverLastTap, openerOfOverlay } from './lastTap'
import { currentPage, usePage } from '../page'

/** The open overlays, the latest last. */
const layers: HTMLElement[] = []

const latestOf = (parts: HTMLCollection) => layers.findLast(layer => [...parts].includes(layer))

/** Makes everything but a page's top overlay inert. */
function updateParts(parts: HTMLCollection) {
  const latest = latestOf(parts)
  for (const part of parts) {
    ;(part as HTMLElement).inert = !!latest && part !== latest
    // A popup that is opened from a full screen lies over it.
    part.toggleAttribute('data-over-full', part === latest && [...parts].some(other => other !== part && other.matches('.kit-full')))
  }
}

/**
 * Shows `layer`, while it exists, as an overlay of its page, and restores the focus afterwards.
 * The back button and the Escape key close it; if `close` returns false, the back button closes the page.
 */
export function overPage(layer: () => HTMLElement | null | undefined | false, close: () => boolean) {
  const page = usePage()
  watch(layer, (layer, _, onCleanup) => {
    if (!layer) return
    const opener = openerOfOverlay()
    const { children } = layer.parentElement!
    layers.push(layer)
    updateParts(children)
    void nextTick(() => (layer.querySelector<HTMLElement>('[role=dialog]') ?? layer).focus({ preventScroll: true }))

    const uncover = layOver(page, close)
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === 'Escape' && !isComposing && currentPage() === page && latestOf(children) === layer) close()
    }
    addEventListener('keydown', onKey)
    onCleanup(() => {
      coverLastTap()
      uncover()
      removeEventListener('keydown', onKey)
      layers.splice(layers.indexOf(layer), 1)
      updateParts(children)
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    })
  })
}
