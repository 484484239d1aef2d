import { showModal } from '../dialogs'

/** Whether this still runs in the tap's own moment, in which browsers refuse nothing for want of a tap. */
export const isAtTap = () => globalThis.event?.type === 'click'

/**
 * Does what browsers do only for a tap. Safari lets none count once it has waited for the network, others for some seconds.
 * Where the browser refuses so, the user is asked to tap again. `deed` has to throw when it is refused.
 */
export async function atTap<Result>(thing: string, verb: string, deed: () => Result | Promise<Result>): Promise<Result> {
  const isFresh = isAtTap()
  try {
    return await deed()
  }
  catch (refusal) {
    if (isFresh || (refusal as Error).name === 'AbortError') throw refusal
    const { confirm } = await showModal({ title: '提示', content: `${thing}已准备好，请点击${verb}`, confirmText: verb })
    // He went back by himself, so there is no fault to tell.
    if (!confirm) throw undefined
    return deed()
  }
}
