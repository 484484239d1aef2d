// Tells which fields of a request a form's comparison notices: each is changed by itself, at every order of some walks.
import { built } from './build.mjs'
import { walk } from './oneWalk.mjs'
import { useBuild } from './phone.mjs'

const [name, last = 20] = process.argv.slice(2)
const { default: form } = await import(`./forms/${name}.mjs`)
await useBuild(await built())
const found = {}

function* leavesOf(value, path = []) {
  if (value && typeof value === 'object') for (const [key, one] of Object.entries(value)) yield* leavesOf(one, [...path, key])
  else yield path
}
const otherThan = value => typeof value === 'number' ? value + 1 : typeof value === 'boolean' ? !value : `7${value ?? ''}`

function compare(shown, sent, world) {
  for (const path of leavesOf(sent)) {
    const changed = structuredClone(sent)
    const parent = path.slice(0, -1).reduce((value, key) => value[key], changed)
    parent[path.at(-1)] = otherThan(parent[path.at(-1)])
    let isNoticed = true
    try { isNoticed = !!form.compare(shown, changed, world).flat().length }
    catch { /* A number that nothing has is noticed too. */ }
    const name = path.map(key => /^\d+$/.test(key) ? '#' : key).join('.')
    const field = found[name] ??= { noticed: 0, all: 0 }
    field.all++
    if (isNoticed) field.noticed++
  }
  return []
}
for (let seed = 1; seed <= last; seed++) await walk({ ...form, compare }, seed, {})
for (const [field, { noticed, all }] of Object.entries(found)) console.log(`${noticed} of ${all}`.padEnd(12), field)
process.exit()
