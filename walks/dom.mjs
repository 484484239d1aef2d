// A page in memory, with no more of a browser than the app uses: many times faster than a whole simulated browser.
/** Counts what changes on any page, except for texts: what was found once holds until then. */
export const changes = { count: 0 }

function pathFrom(node) {
  const path = []
  for (; node; node = node.parentNode ?? (node.nodeType === 9 ? node.defaultView : null)) path.push(node)
  return path
}

class Target {
  addEventListener(type, listener, options) {
    const { capture = options === true, once } = Object(options)
    const all = (this.listeners ??= {})[type] ??= []
    if (!all.some(one => one.listener === listener && one.capture === capture)) all.push({ listener, capture, once })
  }

  removeEventListener(type, listener, options) {
    const { capture = options === true } = Object(options)
    const all = this.listeners?.[type]
    if (all) this.listeners[type] = all.filter(one => one.listener !== listener || one.capture !== capture)
  }

  dispatchEvent(event) {
    const path = pathFrom(this)
    event.target = this
    for (let at = path.length - 1; at >= 0; at--) path[at].hear(event, true)
    for (const at of event.bubbles ? path : [this]) at.hear(event, false)
    event.currentTarget = null
    return !event.defaultPrevented
  }

  hear(event, capture) {
    const all = this.listeners?.[event.type]
    if (!all?.length || event.isStopped) return
    event.currentTarget = this
    for (const one of [...all]) {
      if (one.capture !== capture || event.isOver) continue
      if (one.once) this.removeEventListener(event.type, one.listener, capture)
      try { (one.listener.handleEvent ?? one.listener).call(this, event) }
      catch (error) { (this.ownerDocument ?? this).defaultView.console.error(error) }
    }
  }
}

class Event {
  defaultPrevented = false
  /** Vue passes over listeners that are not older than the event. Here a tap may follow in the same millisecond. */
  _vts = Date.now() + 0.5
  constructor(type, given) { Object.assign(this, { type, bubbles: false, cancelable: false, timeStamp: Date.now() }, given) }
  preventDefault() { this.defaultPrevented = this.cancelable }
  stopPropagation() { this.isStopped = true }
  stopImmediatePropagation() { this.isStopped = this.isOver = true }
  composedPath() { return [] }
}
class MouseEvent extends Event {}

class Node extends Target {
  parentNode = null
  previousSibling = null
  nextSibling = null
  firstChild = null
  lastChild = null
  constructor(ownerDocument) {
    super()
    this.ownerDocument = ownerDocument
  }

  get parentElement() { return this.parentNode?.nodeType === 1 ? this.parentNode : null }
  get childNodes() {
    const all = []
    for (let child = this.firstChild; child; child = child.nextSibling) all.push(child)
    return all
  }

  get isConnected() { return this.getRootNode() === this.ownerDocument }
  getRootNode() { return this.parentNode?.getRootNode() ?? this }
  contains(other) {
    for (; other; other = other.parentNode) if (other === this) return true
    return false
  }

  insertBefore(node, next) {
    if (node.nodeType === 11) {
      for (const child of node.childNodes) this.insertBefore(child, next)
      return node
    }
    node.remove()
    changes.count++
    const previous = next ? next.previousSibling : this.lastChild
    node.parentNode = this
    node.previousSibling = previous
    node.nextSibling = next ?? null
    if (previous) previous.nextSibling = node
    else this.firstChild = node
    if (next) next.previousSibling = node
    else this.lastChild = node
    return node
  }

  appendChild(node) { return this.insertBefore(node, null) }
  append(...nodes) {
    for (const node of nodes) this.insertBefore(typeof node === 'string' ? new Text(this.ownerDocument, node) : node, null)
  }

  prepend(...nodes) { for (const node of nodes.reverse()) this.insertBefore(node, this.firstChild) }
  removeChild(node) {
    node.remove()
    return node
  }

  remove() {
    const { parentNode, previousSibling, nextSibling } = this
    if (!parentNode) return
    changes.count++
    if (previousSibling) previousSibling.nextSibling = nextSibling
    else parentNode.firstChild = nextSibling
    if (nextSibling) nextSibling.previousSibling = previousSibling
    else parentNode.lastChild = previousSibling
    this.parentNode = this.previousSibling = this.nextSibling = null
  }

  get textContent() { return this.childNodes.map(({ nodeType, textContent }) => nodeType === 8 ? '' : textContent).join('') }
  set textContent(text) {
    while (this.firstChild) this.firstChild.remove()
    if (text) this.append(String(text))
  }
}

class Text extends Node {
  constructor(ownerDocument, text) {
    super(ownerDocument)
    this.nodeValue = String(text)
  }

  get data() { return this.nodeValue }
  get textContent() { return this.nodeValue }
  set textContent(text) { this.nodeValue = text }
  cloneNode() { return new this.constructor(this.ownerDocument, this.nodeValue) }
}
class Comment extends Text {}

class Style {
  #display
  get display() { return this.#display }
  set display(value) {
    this.#display = value
    changes.count++
  }

  setProperty(name, value) { this[name] = value }
  getPropertyValue(name) { return this[name] ?? '' }
  removeProperty(name) {
    if (name === 'display') this.display = undefined
    else delete this[name]
  }

  set cssText(text) {
    this.display = undefined
    for (const name of Object.keys(this)) delete this[name]
    for (const [, name, value] of text.matchAll(/([\w-]+)\s*:\s*([^;]+)/g)) this[name] = value.trim()
  }
}

const both = tests => tests.length === 1 ? tests[0] : element => tests.every(test => test(element))

const partPattern = /:not\(([^)]*)\)|\.([\w-]+)|#([\w-]+)|\[([\w-]+)(?:=["']?([^"'\]]*)["']?)?\]/g

function compoundOf(text) {
  const tests = []
  const rest = text.replace(partPattern, (_, not, name, id, attribute, value) => {
    if (not) tests.push(element => !element.matches(not))
    else if (name) tests.push(element => element.hasClass(name))
    else if (id) tests.push(element => element.id === id)
    else tests.push(value === undefined ? element => attribute in element.marks : element => element.marks[attribute] === value)
    return ''
  })
  if (!/^[\w-]*$/.test(rest)) throw new Error(`The selector ${text} is not known`)
  if (rest) tests.unshift(({ localName }) => localName === rest)
  return both(tests)
}
const isUnder = (element, above) => above.every((test) => {
  do element = element.parentElement
  while (element && !test(element))
  return element
})
const selectors = new Map()
/** The test that a selector names. */
function testOf(selector) {
  if (!selectors.has(selector)) {
    const tests = selector.split(/,(?![^(]*\))/).map((one) => {
      const [last, ...above] = one.trim().match(/(?:\[[^\]]*\]|\([^)]*\)|[^\s[(])+/g).map(compoundOf).reverse()
      return above.length ? element => last(element) && isUnder(element, above) : last
    })
    selectors.set(selector, tests.length === 1 ? tests[0] : element => tests.some(test => test(element)))
  }
  return selectors.get(selector)
}

/** The next node under `top`, in the page's order. */
function after(node, top) {
  if (node.firstChild) return node.firstChild
  while (node !== top && !node.nextSibling) node = node.parentNode
  return node === top ? null : node.nextSibling
}

const entities = { lt: '<', gt: '>', quot: '"', amp: '&', nbsp: '\u00A0' }
const decode = text => text.replace(/&(?:#(\d+)|(\w+));/g, (all, code, name) => code ? String.fromCodePoint(code) : entities[name] ?? all)
const markupPattern = /<!--([^]*?)-->|<(\/?)([\w-]+)((?:[^>"']|"[^"]*"|'[^']*')*?)(\/?)>|([^<]+)/g
const isEmpty = /^(area|br|col|hr|img|input|link|meta|path|rect|circle|line|use)$/

class Element extends Node {
  value = ''
  checked = false
  constructor(ownerDocument, name) {
    super(ownerDocument)
    this.localName = name
    this.tagName = name.toUpperCase()
    this.marks = {}
  }

  get style() { return this.ownStyle ??= new Style() }
  get children() { return this.childNodes.filter(({ nodeType }) => nodeType === 1) }
  get firstElementChild() { return this.children[0] ?? null }
  get dataset() {
    const data = Object.entries(this.marks).filter(([name]) => name.startsWith('data-'))
    return Object.fromEntries(data.map(([name, value]) => [name.slice(5).replace(/-(\w)/g, (_, letter) => letter.toUpperCase()), value]))
  }

  get options() { return this.querySelectorAll('option') }
  get offsetParent() { return this.parentNode }
  getAttribute(name) { return this.marks[name] ?? null }
  hasAttribute(name) { return name in this.marks }
  setAttribute(name, value) {
    this.marks[name] = String(value)
    changes.count++
    if (name === 'style') this.style.cssText = String(value)
  }

  removeAttribute(name) {
    delete this.marks[name]
    changes.count++
  }

  toggleAttribute(name, isSet = !(name in this.marks)) {
    if (isSet) this.setAttribute(name, '')
    else this.removeAttribute(name)
  }

  cloneNode(isDeep) {
    const copy = new this.constructor(this.ownerDocument, this.localName)
    for (const name in this.marks) copy.setAttribute(name, this.marks[name])
    if (isDeep) for (const child of this.childNodes) copy.append(child.cloneNode(true))
    return copy
  }

  get className() { return this.marks.class ?? '' }
  set className(names) { this.setAttribute('class', names) }
  hasClass(name) {
    const names = this.marks.class
    return !!names?.includes(name) && ` ${names} `.includes(` ${name} `)
  }

  get classList() {
    const names = new Set(this.className.split(/\s+/).filter(Boolean))
    const change = way => (...changed) => {
      for (const name of changed) names[way](name)
      this.className = [...names].join(' ')
    }
    return { add: change('add'), remove: change('delete'), contains: name => names.has(name) }
  }

  matches(selector) { return testOf(selector)(this) }
  closest(selector) { return this.matches(selector) ? this : this.parentElement?.closest(selector) ?? null }
  querySelectorAll(selector) {
    const found = [], test = testOf(selector)
    for (let at = after(this, this); at; at = after(at, this)) if (at.nodeType === 1 && test(at)) found.push(at)
    return found
  }

  querySelector(selector) {
    const test = testOf(selector)
    for (let at = after(this, this); at; at = after(at, this)) if (at.nodeType === 1 && test(at)) return at
    return null
  }

  set innerHTML(markup) {
    this.textContent = ''
    let at = this.localName === 'template' ? this.content = new Fragment(this.ownerDocument) : this
    const top = at
    for (const [, comment, isEnd, name, marks, isClosed, text] of markup.matchAll(markupPattern)) {
      if (comment !== undefined) at.append(new Comment(this.ownerDocument, comment))
      else if (text) at.append(decode(text))
      else if (isEnd) at = at === top ? top : at.parentNode
      else {
        const element = new Element(this.ownerDocument, name)
        for (const [, mark, value = ''] of marks.matchAll(/([^\s=]+)(?:="([^"]*)")?/g)) element.setAttribute(mark, decode(value))
        at.append(element)
        if (!isClosed && !isEmpty.test(name)) at = element
      }
    }
  }

  getBoundingClientRect() { return { x: 0, y: 0, top: 0, left: 0, right: 0, bottom: 0, width: 0, height: 0 } }
  focus() {
    const { activeElement } = this.ownerDocument
    if (activeElement === this) return
    activeElement.blur()
    this.ownerDocument.activeElement = this
    this.dispatchEvent(new Event('focus'))
    this.dispatchEvent(new Event('focusin', { bubbles: true }))
  }

  blur() {
    const { activeElement, body } = this.ownerDocument
    if (activeElement !== this || this === body) return
    this.ownerDocument.activeElement = body
    this.dispatchEvent(new Event('blur'))
    this.dispatchEvent(new Event('focusout', { bubbles: true }))
  }

  click() { this.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true })) }
  dispatchEvent(event) {
    const goesOn = super.dispatchEvent(event)
    const sends = goesOn && event.type === 'click' && this.closest('button')
    if (sends && sends.type !== 'button') sends.closest('form')?.dispatchEvent(new Event('submit', { bubbles: true, cancelable: true }))
    return goesOn
  }

  scrollTo() {}
  scrollIntoView() {}
  select() {}
  setSelectionRange() {}
}
class SVGElement extends Element {}
class HTMLElement extends Element {}
class HTMLInputElement extends HTMLElement {}
class HTMLLinkElement extends HTMLElement {}
class Fragment extends Node {}
class Document extends Element {}

for (const [type, number] of [[Element, 1], [Text, 3], [Comment, 8], [Document, 9], [Fragment, 11]]) type.prototype.nodeType = number
const measures = 'scrollTop scrollLeft scrollHeight clientWidth clientHeight offsetWidth offsetHeight offsetTop offsetLeft'
for (const name of measures.split(' ')) Element.prototype[name] = 0
for (const name of ['id', 'title', 'placeholder', 'href', 'src', 'name', 'type']) {
  Object.defineProperty(Element.prototype, name, {
    get() { return this.marks[name] ?? '' },
    set(value) { this.setAttribute(name, value) },
  })
}
for (const name of ['disabled', 'hidden', 'inert', 'readOnly', 'multiple', 'required']) {
  Object.defineProperty(Element.prototype, name, {
    get() { return name.toLowerCase() in this.marks },
    set(value) { this.toggleAttribute(name.toLowerCase(), !!value) },
  })
}

class DOMParser {
  parseFromString(markup) {
    const { document } = openWindow()
    document.body.innerHTML = markup
    return document
  }
}

const svg = 'http://www.w3.org/2000/svg'
const computed = { display: 'block', position: 'static', overflowY: 'visible', transform: 'none', getPropertyValue: () => '' }

/** Its window, with an empty page. */
export function openWindow() {
  const document = new Document(null, '#document')
  function create(name) {
    const element = new (name === 'input' || name === 'textarea' ? HTMLInputElement : HTMLElement)(document, name)
    if (name === 'iframe') window.openFrame?.(element)
    return element
  }
  const window = Object.assign(new Target(), {
    document, Event, MouseEvent, CustomEvent: Event, Node, Element, HTMLElement, HTMLInputElement, HTMLLinkElement, SVGElement, Document,
    Text, DOMParser,
    innerWidth: 375, innerHeight: 800, devicePixelRatio: 2, pageXOffset: 0, pageYOffset: 0,
    navigator: { userAgent: 'Mozilla/5.0 (Linux; Android 14) Chrome/130.0 Mobile Safari/537.36', onLine: true, language: 'zh-CN' },
    getComputedStyle: () => computed,
    matchMedia: () => ({ matches: false, addEventListener() {}, removeEventListener() {} }),
    visualViewport: Object.assign(new Target(), { scale: 1, height: 800 }),
    CSS: { escape: text => text },
    open: () => null,
  })
  const html = create('html')
  Object.assign(document, {
    defaultView: window, documentElement: html, head: create('head'), body: create('body'),
    hidden: false, visibilityState: 'visible', readyState: 'complete', cookie: '', title: '',
    createElement: create,
    createElementNS: (space, name) => space === svg ? new SVGElement(document, name) : create(name),
    createTextNode: text => new Text(document, text),
    createComment: text => new Comment(document, text),
    getElementById: id => document.querySelector(`#${id}`),
  })
  document.activeElement = document.body
  document.append(html)
  html.append(document.head, document.body)
  return window
}
