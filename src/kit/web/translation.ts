import { type Component, createRenderer, nodeOps, patchProp, queuePostFlushCb } from 'vue'

/**
 * A browser that translates the page takes out what it shows, merges and splits its texts, and puts its own in their places. What the
 * framework does to such a text would reach nobody, and the old price go on standing there. So the framework is told of the children that
 * it has left, and before it changes one they come back as they were, to be translated anew.
 */
const left = new WeakMap<Node, ChildNode[]>()
const homes = new WeakMap<Node, Node>()
const written = new WeakMap<Node, string>()
/** Elements that others have added, such as a map or a password manager. They may stay, and go again. */
const guests = new WeakSet<Node>()
let isDrawing = false
let observer: MutationObserver | undefined

const isText = (node: Node) => node instanceof CharacterData

/** Hears only what others do to the page: the framework's own changes are taken from the records. */
function noteOthers(records: MutationRecord[]) {
  const changes = new Map<Node, MutationRecord[]>()
  for (const record of records) {
    const { target, type, oldValue } = record
    if (type === 'childList') changes.set(target, [record, ...changes.get(target) ?? []])
    else if (!written.has(target)) written.set(target, oldValue!)
  }
  for (const [parent, newestFirst] of changes) {
    if (!left.has(parent)) {
      const children = childrenBefore(newestFirst, parent).filter(child => !guests.has(child))
      const own = new Set<Node>(children)
      const now = [...parent.childNodes]
      const still = now.filter(child => own.has(child))
      const added = now.filter(child => !own.has(child))
      if (!added.some(isText) && children.every((child, place) => child === still[place] && !written.has(child))) {
        for (const child of added) guests.add(child)
        continue
      }
      left.set(parent, children)
    }
    for (const child of left.get(parent)!) if (child.parentNode !== parent) homes.set(child, parent)
  }
}

function childrenBefore(newestFirst: MutationRecord[], parent: Node) {
  const children: Node[] = [...parent.childNodes]
  for (const { addedNodes, removedNodes, previousSibling } of newestFirst) {
    children.splice(previousSibling ? children.indexOf(previousSibling) + 1 : 0, addedNodes.length, ...removedNodes)
  }
  return children as ChildNode[]
}

/** Until the framework has drawn all that waits for it, what changes is its own. */
function draw() {
  if (isDrawing || !observer) return
  isDrawing = true
  noteOthers(observer.takeRecords())
  queuePostFlushCb(endDrawing)
}

function endDrawing() {
  if (isDrawing) observer!.takeRecords()
  isDrawing = false
}
// First of all that follows: extensions answer at once to what changes, and to a field that gets the focus.
endDrawing.id = -1

/** What stands behind it, but for guests. */
function behind({ nextSibling }: Node): Node | null {
  return nextSibling && guests.has(nextSibling) ? behind(nextSibling) : nextSibling
}

function putBack(parent: Node | null) {
  draw()
  const children = parent && left.get(parent)
  if (!children) return
  left.delete(parent)
  const own = new Set(children)
  for (const child of [...parent.childNodes]) if (!own.has(child) && !guests.has(child)) child.remove()
  let next: ChildNode | null = null
  for (const child of children.reverse()) {
    homes.delete(child)
    guests.delete(child)
    if (written.has(child)) child.nodeValue = written.get(child)!
    written.delete(child)
    // What stands in its place stays there: moved, a field would lose its focus.
    if (child.parentNode !== parent || behind(child) !== next) parent.insertBefore(child, next)
    next = child
  }
}

function homeOf(node: Node) {
  draw()
  return homes.get(node) ?? node.parentNode
}

const renderer = createRenderer<Node, Element>({
  ...nodeOps,
  patchProp,
  parentNode: node => homeOf(node) as Element | null,
  nextSibling(node) {
    const children = left.get(homeOf(node)!)
    return children ? children[children.indexOf(node as ChildNode) + 1] ?? null : node.nextSibling
  },
  insert(child, parent, anchor) {
    putBack(homeOf(child))
    putBack(parent)
    nodeOps.insert(child, parent, anchor)
  },
  remove(child) {
    putBack(homeOf(child))
    nodeOps.remove(child)
  },
  setText(text, data) {
    putBack(homeOf(text))
    written.delete(text)
    nodeOps.setText(text, data)
  },
  setElementText(element, text) {
    draw()
    left.delete(element)
    nodeOps.setElementText(element, text)
  },
  insertStaticContent(content, parent, anchor, namespace, start, end) {
    putBack(parent)
    if (start) putBack(homeOf(start))
    return nodeOps.insertStaticContent!(content, parent, anchor, namespace, start, end)
  },
})

/** An app that outlives translations of its page. */
export function createApp(root: Component, props?: Record<string, unknown>) {
  if (!observer) {
    observer = new MutationObserver((records) => {
      if (!isDrawing) noteOthers(records)
      // Extensions hear next of what the end of a transition has taken out, and may answer before the framework draws again.
      isDrawing = false
    })
    observer.observe(document.getElementById('app')!, { childList: true, subtree: true, characterData: true, characterDataOldValue: true })
  }
  return renderer.createApp(root, props)
}
