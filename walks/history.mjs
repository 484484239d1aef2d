// The browser's history and address, which the app shares with a web page in it.
import { timersOf } from './clock.mjs'

/**
 * Outlives a reload, unlike that of a simulated page. Each entry has the app's place (`top`), which the steps of a web page in it share,
 * and that of the web page (`web`).
 */
export function historyOf(entries, run) {
  const { host = run } = run
  const side = host === run ? 'top' : 'web'
  const here = () => entries.list[entries.at]
  const hashOf = url => url ? url.slice((url.indexOf('#') + 1 || url.length + 1) - 1) : here().top.hash
  const placeOf = (state, url) => ({ state: structuredClone(state), hash: hashOf(url), ...side === 'web' && { run } })
  const arrive = ({ window }, { state } = { state: null }) =>
    window.dispatchEvent(Object.assign(new window.Event('popstate'), { state: structuredClone(state) }))

  function move(to) {
    const from = here(), next = entries.list[to]
    if (!next || next === from) return
    entries.at = to
    if (next.top !== from.top) arrive(host, next.top)
    const web = (from.web ?? next.web)?.run
    if (next.web !== from.web && !web.isOver) arrive(web, next.web)
  }
  const go = (steps = 0) => timersOf(host)(() => move(entries.at + steps), 1)
  function pushState(state, _, url) {
    const entry = { top: here().top, [side]: placeOf(state, url) }
    entries.list.splice(++entries.at, Infinity, entry)
  }
  return {
    get state() { return here()[side]?.state ?? null },
    get length() { return entries.list.length },
    pushState,
    replaceState: (state, _, url) => void Object.assign(here()[side] ??= {}, placeOf(state, url)),
    go, back: () => go(-1), forward: () => go(1),
  }
}

export const locationOf = (entries, run, { pathname, search } = { pathname: '/', search: '' }) => ({
  origin: 'http://localhost', protocol: 'http:', host: 'localhost', hostname: 'localhost', pathname, search,
  get hash() { return run.host ? '' : entries.list[entries.at].top.hash },
  get href() { return `http://localhost${pathname}${search}${this.hash}` },
  set href(address) { run.tell('leaves for', address) },
  assign: address => run.tell('leaves for', address),
  replace: address => run.tell('leaves for', address),
  reload: run.reload,
  toString() { return this.href },
})
