// A walk without faults, and the same taps once more with a reload, or "back" and "forward", before each. What a tap does otherwise then
// was lost on the way.
import { clock, pass } from './clock.mjs'
import { handOf, home } from './hand.mjs'
import { clean, controlsIn, isVisible, labelOf } from './page.mjs'
import { phoneOf } from './phone.mjs'
import { randomOf } from './random.mjs'

const monday = '2026-03-16T10:00:00+08:00'
const neverTapped = /《|客服|热线|400-|拨打|退出|切换企业|注销|登录|^返回|复制|倒计时|\d+s/
const isPassing = text => /^(\d\d:)?\d\d:\d\d$|^\d+ ?[秒s分]|剩余|倒计时|^\d{1,2}$|%$|同意/.test(text)
const withoutNumbers = text => text.replace(/\d{6,}|\d\d:\d\d:\d\d/g, '#')

/** The texts, ticks and entries under an element, without what time changes by itself. */
function linesOf(element) {
  const lines = []
  const add = (mark, text) => text && !isPassing(text) && lines.push(mark + withoutNumbers(text))
  function read(node) {
    if (node.nodeType === 3) return void add('', clean(node.textContent))
    if (node.nodeType !== 1 || !isVisible(node)) return
    if (['true', 'mixed'].includes(node.getAttribute('aria-checked'))) add('✓', labelOf(node).slice(0, 40))
    if (node.matches('input, textarea') && node.type !== 'password') add('✎', String(node.value ?? ''))
    node.childNodes.forEach(read)
  }
  if (element) read(element)
  return lines
}

/** Those lines that the others lack. */
function without(lines, others) {
  const left = [...others]
  return lines.filter((line) => {
    const at = left.indexOf(line)
    if (at >= 0) left.splice(at, 1)
    return at < 0
  })
}
const isSame = (one, other) => one.place === other.place
  && !without(one.lines, other.lines).length && !without(other.lines, one.lines).length

/** Walks a form's pages. With `steps` of an earlier walk it repeats those, each after a `detour`. */
async function repeat(form, seed, { tell, steps, detour }) {
  const random = randomOf(seed)
  const taps = randomOf(seed * 31 + 7)
  Math.random = randomOf(-seed).next
  clock.now = Date.parse(monday)
  const phone = phoneOf({
    member: random.of(form.member), settings: form.settings?.(random), prepare: form.prepare, webPage: form.webPage,
    now: monday, start: form.home || home, faults: { lost: 0, refused: 0, slow: 0 }, random, tell, onCall() {},
    write: reply => JSON.stringify(reply), isSignedOut: form.isSignedOut, disk: form.disk?.(random),
  })
  Object.assign(phone, { isCalm: true, home: form.home || home, words: form.words })
  form.onStart?.(phone, random)
  const hand = handOf(phone, random, tell)
  const { layer } = hand
  const isQuiet = () => phone.calls.every(({ isOver }) => isOver) && layer().kind !== 'busy'
  const pagesOpen = () => phone.app.kit.pages.length

  async function comeToRest() {
    for (let quiet = 0, waited = 0; quiet < 5 && waited < 80; waited++) {
      await pass(250)
      quiet = isQuiet() ? quiet + 1 : 0
    }
  }
  function see() {
    const { kind, element } = layer()
    return { place: `${hand.route()} ${kind}`, lines: linesOf(element ?? hand.page()) }
  }
  const offers = () => controlsIn(layer().element).filter(control => labelOf(control) && !neverTapped.test(labelOf(control)))
  const find = ({ label, place }) => offers().filter(control => labelOf(control) === label)[place]
  async function act({ label, place }) {
    if (label) await hand.tap(find({ label, place }))
    else await hand.goBack()
    await comeToRest()
  }

  function choose() {
    const isOver = layer().kind === 'busy' || !offers().length
    if (isOver || taps.is(0.06)) return layer().kind === 'page' && pagesOpen() > 1 ? {} : undefined
    const control = taps.of(offers())
    const label = labelOf(control)
    return { label, place: offers().filter(one => labelOf(one) === label).indexOf(control) }
  }

  /** False when it can't lead back here. */
  async function makeDetour() {
    if (layer().kind !== 'page' || pagesOpen() < 2) return true
    if (detour === 'reload') await hand.restart(false)
    else {
      const before = pagesOpen()
      await hand.useHistory('back')
      await comeToRest()
      if (layer().kind === 'dialog' || pagesOpen() >= before) return false
      await hand.useHistory('forward')
    }
    await comeToRest()
    return true
  }

  const onError = error => phone.errors.push(error)
  process.on('unhandledRejection', onError)
  try {
    phone.start()
    await pass(2000)
    await hand.open(form.open)
    await comeToRest()
    const taken = []
    const differences = []
    if (!steps) {
      for (let step; taken.length < 16 && (step = choose());) {
        const before = see()
        await act(step)
        taken.push({ ...step, before, after: see() })
      }
      return { taken }
    }
    for (const step of steps) {
      const here = see()
      if (here.place !== step.before.place || !await makeDetour()) break
      const name = `“${(step.label ?? '返回').slice(0, 40)}” on ${hand.route()}`
      const there = see()
      const isAsBefore = isSame(here, step.before) && isSame(there, here)
      if (isSame(here, step.before) && !isAsBefore) differences.push(lostBy(`${detour} on ${hand.route()}`, here, there))
      if (step.label && !find(step)) {
        if (isAsBefore) differences.push({ name, shown: 'there', sent: 'gone' })
        break
      }
      await act(step)
      const now = see()
      if (isAsBefore && !isSame(now, step.after)) differences.push(lostBy(name, step.after, now))
    }
    return { differences: [...differences, ...phone.programErrors()] }
  }
  finally {
    process.off('unhandledRejection', onError)
    phone.end()
  }
}

const lostBy = (name, was, is) => was.place === is.place
  ? { name, shown: without(was.lines, is.lines).slice(0, 8).join(' | '), sent: without(is.lines, was.lines).slice(0, 8).join(' | ') }
  : { name, shown: was.place, sent: is.place }

/** Gives what differed, and the number of taps. `detour`: "reload" or "history". */
export async function twin(form, seed, { detour, tell = () => {} }) {
  const { taken } = await repeat(form, seed, { tell })
  tell('--- the same again')
  const { differences } = await repeat(form, seed, { tell, steps: taken, detour })
  return { orders: taken.length, differences }
}
