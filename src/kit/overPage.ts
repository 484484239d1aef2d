import { nextTick, watch } from 'vue'
import { onBackPress, usePage } from './page'

/** What lies over pages now, the latest last. */
const layers: HTMLElement[] = []

/** Only the latest layer of a page can be used, by whatever means. */
function updateParts(parts: HTMLCollection) {
  const latest = layers.findLast(layer => [...parts].includes(layer))
  for (const part of parts) (part as HTMLElement).inert = !!latest && part !== latest
}

/**
 * Lays `layer`, while there is one, over the page beside whose content it stands, until the user is led back to where he
 * was. The way back closes it, or the page if `close` gives false.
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
    onCleanup(() => {
      forget()
      layers.splice(layers.indexOf(layer), 1)
      updateParts(children)
      if (opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    })
  })
}
