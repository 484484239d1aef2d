/**
 * A browser that translates the page takes its texts out and puts <font> elements in their places. What the framework does to such a
 * text later would reach nobody, and the old price go on standing there. So the text comes back first, and is translated anew.
 */
export function outliveTranslation(page: Node) {
  const translations = new WeakMap<Node, ChildNode>()
  const taken = new WeakSet<Node>()

  function putBack(text: Node | null) {
    if (!text) return
    translations.get(text)?.replaceWith(text)
    translations.delete(text)
  }

  /** By these ways alone the framework reaches a text. */
  function guard(text: Node, parent: Node) {
    for (const name of ['nodeValue', 'parentNode', 'nextSibling']) {
      const { get, set } = Object.getOwnPropertyDescriptor(Node.prototype, name)!
      Object.defineProperty(text, name, {
        configurable: true,
        get() { putBack(text); return get!.call(text) },
        set(value) { putBack(text); set?.call(text, value) },
      })
    }
    parent.insertBefore = (node, before) => {
      putBack(node)
      putBack(before)
      return Node.prototype.insertBefore.call(parent, node, before) as typeof node
    }
  }

  new MutationObserver((changes) => {
    for (const { target, addedNodes, removedNodes, previousSibling, nextSibling } of changes) {
      const text = removedNodes[0]
      if (text?.nodeType !== Node.TEXT_NODE) continue
      const translation = [addedNodes[0], previousSibling, nextSibling].find(node => node?.nodeName === 'FONT' && !taken.has(node))
      if (!translation) continue
      taken.add(translation)
      translations.set(text, translation as ChildNode)
      guard(text, target)
    }
  }).observe(page, { childList: true, subtree: true })
}
