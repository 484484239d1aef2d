import { type AtRule, type ChildNode, type Container, type Declaration, list, type Plugin as StylePlugin, type Rule } from 'postcss'
import type { Plugin } from 'vite'

/** The oldest in which the app works and looks the same. public/floor.js brings what they lack. */
export const oldest = ['chrome92', 'safari15', 'ios15']

export const floor = (): Plugin => ({
  name: 'floor',
  /** Scripts that wait for the page keep their order, so public/floor.js runs before each entry. */
  transformIndexHtml: {
    order: 'post',
    handler: (_, { path }) => {
      const root = '../'.repeat(path.split('/').length - 2) || './'
      return [{ tag: 'script', attrs: { src: `${root}floor.js`, defer: true }, injectTo: 'head-prepend' }]
    },
  },
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        // An empty substitute needs a space, which the minifier takes away.
        file.source = file.source.toString().replace(/(var\(--[\w-]+,)\)/g, '$1 )')
      }
    },
  },
})

// ---- layers

/** From what gives way to what wins. */
const order = ['properties', 'theme', 'base', 'components', 'utilities']

const pseudoElement = /::?(?:before|after|first-letter)\b.*$|::.*$/
const classes = /\.|\[|:(?!where|not)/g
const types = /(?<![\w.:[=-])[a-z]/g

/** The same elements with less weight than any class has, and in the same order among each other. */
export function lowered(selector: string) {
  const [end = ''] = selector.match(pseudoElement) ?? []
  const start = selector.slice(0, selector.length - end.length)
  const outside = start.replace(/:where\((?:[^()]|\([^()]*\))*\)/g, '')
  const weight = outside.match(classes)?.length
  if (!weight) return selector
  // No element is an x; each of them weighs as much as an element's name.
  return `:where(${start}):not(${Array(weight * 3 + (outside.match(types)?.length ?? 0)).fill('x').join(' ')})${end}`
}

const isLayer = (node: ChildNode): node is AtRule => node.type === 'atrule' && node.name === 'layer'
const isIn = (rule: Rule, name: RegExp) => rule.parent?.type === 'atrule' && name.test((rule.parent as AtRule).name)

/**
 * Browsers before 2022 know no cascade layers. Order and weight take their place: components come before utilities,
 * and what libraries style weighs less than a class.
 */
export const withoutLayers = (): StylePlugin => ({
  postcssPlugin: 'without-layers',
  OnceExit(root) {
    const layers = root.nodes.filter(isLayer)
    const named = (name: string) => layers.filter(layer => layer.nodes && layer.params === name)
    const unknown = layers.find(layer => layer.nodes && !order.includes(layer.params))
    if (unknown) throw unknown.error(`The layers are ${order.join(', ')}`)
    for (const layer of named('base')) {
      layer.walkRules((rule) => {
        if (rule.parent?.type !== 'rule' && !isIn(rule, /keyframes$/)) rule.selectors = rule.selectors.map(lowered)
      })
    }
    root.prepend(order.flatMap(name => named(name).flatMap(layer => layer.nodes!)))
    for (const layer of layers) layer.remove()
  },
})

// ---- what else they lack

const moves = ['translate', 'rotate', 'scale']

/** Three properties that Chromium has had since 2022, as a single one. */
const asTransform = (declarations: Declaration[]) => [
  ...declarations.map(({ prop, value }) => ({ prop: `--${prop}`, value: `${prop}(${list.space(value).join(', ')})` })),
  { prop: 'transform', value: moves.map(name => `var(--${name},)`).join(' ') },
]

/** What only older browsers read: it costs the others a few bytes. */
export const olderStyles = (): StylePlugin => ({
  postcssPlugin: 'older-styles',
  OnceExit(root, { atRule, decl }) {
    const { source } = root
    /** At the end of the rule's surroundings, so that there is one block for each. */
    function forOlder(lacking: string, rule: Rule, nodes: { prop: string, value: string, important?: boolean }[]) {
      const parent = rule.parent as Container<ChildNode>
      const params = `not (${lacking})`
      let block = parent.nodes!.find((node): node is AtRule => node.type === 'atrule' && node.params === params)
      if (!block) parent.append(block = atRule({ name: 'supports', params, source }))
      block.append(rule.clone({ nodes: [] }).append(...nodes.map(node => ({ ...node, source: rule.source }))))
    }
    root.walkRules((rule) => {
      if (isIn(rule, /keyframes$|starting-style/)) return
      // A browser drops the whole rule for a selector that it does not know, and nothing here has a backdrop.
      if (rule.selectors.length > 1) rule.selectors = rule.selectors.filter(selector => selector !== '::backdrop')
      const declarations = rule.nodes.filter(node => node.type === 'decl')
      const clipped = declarations.filter(({ prop, value }) => prop.startsWith('overflow') && value === 'clip')
      if (clipped.length) forOlder('overflow: clip', rule, clipped.map(({ prop, important }) => ({ prop, value: 'hidden', important })))
      const moved = declarations.filter(({ prop }) => moves.includes(prop))
      if (moved.length) forOlder('translate: none', rule, asTransform(moved))
    })
    // Children do not take part in the moves of their parents.
    const properties = moves.map(name => atRule({ name: 'property', params: `--${name}`, source, nodes: [
      decl({ prop: 'syntax', value: '"*"', source }), decl({ prop: 'inherits', value: 'false', source }),
    ] }))
    if (root.toString().includes('var(--translate,)')) root.append(...properties)
  },
})
