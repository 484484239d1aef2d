import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import postcss from 'postcss'

const data = createRequire(import.meta.url)('@mdn/browser-compat-data')
const oldest = { chrome: 92, safari_ios: 15 }

/** What these browsers lack and get in another way, or can do without. */
const harmless = new Set([
  // build/olderBrowsers.ts and public/floor.js see to it.
  'translate', 'rotate', 'scale', 'overflow: clip', 'overflow-x: clip',
  'at', 'findLast', 'findLastIndex', 'hasOwn', 'toReversed', 'toSorted', 'toSpliced', 'with',
  // The styles name a substitute beside it.
  'color-mix()', '@property', 'contain', 'contain: strict', 'mask-composite', 'mask-composite: intersect', 'dvh',
  'scrollbar-width', 'scrollbar-width: none',
  // It eases, speeds up or adorns.
  '@starting-style', 'content-visibility', 'content-visibility: auto', 'content-visibility: hidden', 'content-visibility: visible',
  'contain-intrinsic-size', 'contain-intrinsic-block-size', 'overscroll-behavior', 'overscroll-behavior: contain',
  'overscroll-behavior: none', 'overscroll-behavior-x', 'overscroll-behavior-x: contain', ':focus-visible', 'outline',
  'overflow-wrap: anywhere', 'color-scheme: only',
  'text-decoration: dotted', 'user-select: all', 'mix-blend-mode: plus-lighter', 'print-color-adjust: exact', 'lh',
  'container-type', 'container-type: inline-size', 'cqw',
  // They stand in lists that no browser needs to know whole.
  ':open', ':popover-open', '::-webkit-slider-thumb',
])

const isIn = (support, version) => [support].flat().some(({ version_added: added, flags, version_removed: removed }) =>
  added && added !== 'preview' && !flags && !removed && Number.parseFloat(String(added).replace('≤', '')) <= version)

/** Whether a browser lacks it that some other version of it has. */
const isNewer = feature => Boolean(feature?.__compat) && Object.entries(oldest).some(([browser, version]) => {
  const support = feature.__compat.support[browser]
  return support && [support].flat().some(({ version_added: added }) => added) && !isIn(support, version)
})

function* featuresOf(css) {
  const { 'at-rules': atRules, selectors, properties, types } = data.css
  for (const node of nodesOf(postcss.parse(css))) {
    if (node.type === 'atrule') yield [`@${node.name}`, atRules[node.name]]
    if (node.type === 'rule') for (const [text, name] of node.selector.matchAll(/(?<!\\)::?([a-z-]+)/g)) yield [text, selectors[name]]
    if (node.type !== 'decl' || node.prop.startsWith('--')) continue
    const { prop, value } = node
    yield [prop, properties[prop]]
    for (const [word] of value.matchAll(/(?<![\w-])[a-z-]+(?![\w(-])/g)) yield [`${prop}: ${word}`, properties[prop]?.[word]]
    for (const [text, name] of value.matchAll(/([a-z-]+)\(/g)) yield [`${text})`, types.color?.[name] ?? types[name]]
    for (const [, unit] of value.matchAll(/\d([dsl]v[hw]|cq\w+|r?lh)\b/g)) yield [unit, properties['container-type']]
  }
}

function nodesOf(root) {
  const nodes = []
  root.walk(node => void nodes.push(node))
  return nodes
}

/** Functions of the language that only newer browsers have, by their names alone. */
function newerFunctions() {
  const owners = ['Array', 'Object', 'String', 'Promise', 'Map', 'Set', 'RegExp'].map(name => data.javascript.builtins[name])
  const names = new Set(owners.flatMap(owner => Object.keys(owner)))
  return [...names].filter(name => /^\w+$/.test(name) && owners.every(owner => !owner[name] || isNewer(owner[name])))
}

/** What the built app uses though the oldest browsers for which it is made have no such thing. */
export function newerFeaturesIn(folder) {
  const found = new Set()
  // CSS.escape is older than its namesake of RegExp.
  const calls = new RegExp(String.raw`(?<!\bCSS)\.(${newerFunctions().join('|')})\(`, 'g')
  for (const file of readdirSync(folder, { recursive: true })) {
    const read = () => readFileSync(join(folder, file), 'utf8')
    if (file.endsWith('.css')) for (const [name, feature] of featuresOf(read())) if (isNewer(feature)) found.add(`${name} (${file})`)
    if (!file.endsWith('.js')) continue
    const code = read()
    for (const [, name] of code.matchAll(calls)) found.add(`${name} (${file})`)
    if (/\(\?<[=!]/.test(code)) found.add(`a look behind in a regular expression (${file})`)
  }
  return [...found].filter(text => !harmless.has(text.replace(/ \([^(]*$/, '')))
}
