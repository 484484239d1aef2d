// Sizes and times that others can repeat. Each file in bench/subjects/ exports `rows`: { name, unit, goal, measure }, where
// `goal` is the most that it should be. `npm run bench -- trips hotels` measures only those subjects. `--keep` keeps the
// numbers in bench.json, with which later runs are compared; `--json` prints them as JSON.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { root } from './install.mjs'

const subjects = readdirSync(`${root}/scripts/bench/subjects`).map(file => file.replace(/\.mjs$/, '')).sort()
const named = process.argv.slice(2).filter(word => !word.startsWith('--'))
if (named.some(name => !subjects.includes(name))) {
  console.error(`The subjects are: ${subjects.join(', ')}`)
  process.exit(1)
}

const asJson = process.argv.includes('--json')
const lineOf = ({ name, value, unit, goal, last, isOverGoal }) => [
  name.padEnd(52),
  `${value} ${unit}`.padStart(9),
  last === undefined ? ''.padEnd(14) : `  last ${last}`.padEnd(14),
  goal ? `  goal ${goal}${isOverGoal ? '  ← over' : ''}` : '',
].join('')

const { finish } = await import('./bench/tools.mjs')
const kept = existsSync(`${root}/bench.json`) ? JSON.parse(readFileSync(`${root}/bench.json`, 'utf8')) : {}
const rows = []
for (const subject of named.length ? named : subjects) {
  for (const { name, unit, goal, measure } of (await import(`./bench/subjects/${subject}.mjs`)).rows) {
    const value = Number((await measure()).toPrecision(3))
    rows.push({ name, value, unit, goal, last: kept[name], isOverGoal: value > goal })
    if (!asJson) console.log(lineOf(rows.at(-1)))
  }
}
await finish()

if (process.argv.includes('--keep')) {
  const figures = { ...named.length && kept, ...Object.fromEntries(rows.map(({ name, value }) => [name, value])) }
  writeFileSync(`${root}/bench.json`, `${JSON.stringify(figures, null, 2)}\n`)
}
if (asJson) console.log(JSON.stringify(rows, null, 2))
