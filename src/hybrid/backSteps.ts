import { onScopeDispose, watch } from 'vue'

/** Each layer of a web page gets a step of the browser's history, so that "back" closes the upper one instead of leaving. */
export function backSteps(layers: () => number, close: () => unknown) {
  let steps = 0
  /** Steps that the page itself has taken back. */
  let taken = 0

  watch(layers, (count) => {
    for (; steps < count; steps++) history.pushState(null, '')
    if (steps === count) return
    taken++
    history.go(count - steps)
    steps = count
  })

  function onPop() {
    if (taken) return void taken--
    if (!steps) return
    steps--
    close()
  }
  addEventListener('popstate', onPop)
  onScopeDispose(() => removeEventListener('popstate', onPop))
}
