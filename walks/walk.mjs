// Runs the walks of forms in several processes, and lists those that differ.
import { fork } from 'node:child_process'
import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { parseArgs } from 'node:util'
import { built } from './build.mjs'

const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: {
    seeds: { type: 'string', default: '1-200' },
    jobs: { type: 'string', default: '4' },
    calm: { type: 'boolean' },
    tell: { type: 'boolean' },
    twin: { type: 'string' },
    why: { type: 'boolean' },
  },
})
const known = readdirSync(new URL('forms', import.meta.url)).map(file => basename(file, '.mjs'))
const forms = positionals.length ? positionals : known
if (!forms.every(form => known.includes(form))) {
  console.error('node walks/walk.mjs [FORM …] [--seeds 1-200] [--jobs 4] [--calm] [--tell] [--why] [--twin reload|history]')
  console.error(`Forms: ${known.join(' ')}`)
  process.exit(2)
}
const [first, last = first] = values.seeds.split('-').map(Number)
const folder = await built()
const startedAt = Date.now()
const newTotals = () => ({ walks: 0, orders: 0, refused: 0, without: 0, differing: 0 })
/** Why orders were refused, and what was heard last in walks without one. */
const reasons = new Map()
const totals = Object.fromEntries(forms.map(form => [form, newTotals()]))
const walks = forms.flatMap(form => Array.from({ length: last - first + 1 }, (_, index) => ({ form, seed: first + index })))
const total = walks.length

function note(form, kind, reason) {
  const text = `${kind} ${forms.length > 1 ? `${form} ` : ''}${reason.slice(0, 80)}`
  reasons.set(text, (reasons.get(text) ?? 0) + 1)
}

function take({ form, seed, orders, refusals = [], heard, differences, failure }) {
  const ofForm = totals[form]
  ofForm.walks++
  ofForm.orders += orders
  ofForm.refused += refusals.length
  for (const reason of refusals) note(form, 'refused:', reason)
  if (heard) note(form, 'without:', heard)
  if (!orders) ofForm.without++
  if (!differences.length && !failure) return
  ofForm.differing++
  const texts = differences.map(({ name, shown, sent }) => `${name}: page “${shown}”, sent “${sent}”`)
  console.log(`${forms.length > 1 ? `${form} ` : ''}${seed}  ${failure ?? texts.join('; ').replaceAll('\n', ' ')}`)
}

/** A process walks one seed after another. One that dies is a difference too, and its work goes on in a new one. */
const work = () => new Promise((done) => {
  const options = JSON.stringify({ isCalm: values.calm, isTold: values.tell, detour: values.twin })
  const worker = fork(new URL('worker.mjs', import.meta.url), [folder, options])
  let given
  worker.on('message', (result) => {
    if (result) take({ ...given, ...result })
    given = walks.shift()
    if (given) worker.send(given)
    else worker.disconnect()
  })
  worker.on('exit', (code) => {
    if (!code) return done()
    if (!given) process.exit(2)
    take({ ...given, orders: 0, differences: [], failure: 'the process ended' })
    done(work())
  })
})

/** One that the service refuses proves little. */
const countsOf = ({ walks, orders, refused }) => `${walks} walks, ${orders} orders${refused ? ` (${refused} refused)` : ''}`

function end() {
  const all = newTotals()
  for (const [form, own] of Object.entries(totals)) {
    for (const name in all) all[name] += own[name]
    if (forms.length > 1 && own.walks) console.log(`${form.padEnd(24)}${countsOf(own)}, ${own.differing} differ`)
  }
  if (values.why) for (const [reason, count] of [...reasons].sort(([, one], [, other]) => other - one)) console.log(`${count} × ${reason}`)
  const seconds = Math.round((Date.now() - startedAt) / 1000)
  console.log(`${all.differing} differ of ${countsOf(all)}; ${all.without} walks without one; ${seconds} s`)
  process.exit(all.differing ? 1 : 0)
}
// Who interrupts thousands of walks hears what they have found so far.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, end)

await Promise.all(Array.from({ length: Math.min(Number(values.jobs), total) }, work))
end()
