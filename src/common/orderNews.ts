import { emitEvent, onEvent } from '@/kit/events'
import { onShow } from '@/kit/page'

declare module '@/kit/events' {
  interface PageEvents {
    refreshTripList: void
  }
}

/** An order was made, changed, cancelled, paid or decided, or may have been. Every `orderCommand` tells it by itself. */
export const tellOrdersChanged = () => emitEvent('refreshTripList')

/**
 * Keeps a page's list of orders true: it loads again with every such news, also under another page, so that it stands
 * when the user comes back. `reload` gives false when that failed; the return is then another try.
 */
export function reloadWithOrders(reload: () => Promise<boolean>) {
  let isStale = false
  const refresh = async () => void (isStale = !await reload())
  onEvent('refreshTripList', refresh)
  onShow(() => isStale ? refresh() : undefined)
}
