// Runs the walks of a form in several processes, and lists those that differ.
import { fork } from 'node:child_process'
import { parseArgs } from 'node:util'
import { built } from './build.mjs'

const { positionals: [form], values } = parseArgs({
  allowPositionals: true,
  options: {
    seeds: { type: 'string', default: '1-200' },
    jobs: { type: 'string', default: '4' },
    calm: { type: 'boolean' },
    tell: { type: 'boolean' },
  },
})
if (!form) {
  console.error('node walks/walk.mjs FORM [--seeds 1-200] [--jobs 4] [--calm] [--tell]')
  process.exit(2)
}
const [first, last = first] = values.seeds.split('-').map(Number)
const folder = await built()
const startedAt = Date.now()
const totals = { walks: 0, orders: 0, without: 0, differing: 0 }
let next = first

function take({ seed, orders, differences, failure }) {
  totals.walks++
  totals.orders += orders
  if (!orders) totals.without++
  if (!differences.length && !failure) return
  totals.differing++
  const texts = differences.map(({ name, shown, sent }) => `${name}: page “${shown}”, sent “${sent}”`)
  console.log(`${seed}  ${failure ?? texts.join('; ').replaceAll('\n', ' ')}`)
}

/** A process walks one seed after another. One that dies is a difference too, and its work goes on in a new one. */
const work = () => new Promise((done) => {
  const worker = fork(new URL('worker.mjs', import.meta.url), [folder, form, JSON.stringify({ isCalm: values.calm, isTold: values.tell })])
  let seed
  const give = () => {
    if (next <= last) worker.send(seed = next++)
    else worker.disconnect()
  }
  worker.on('message', (result) => {
    if (result) take(result)
    seed = undefined
    give()
  })
  worker.on('exit', (code) => {
    if (!code) return done()
    if (seed === undefined) process.exit(2)
    take({ seed, orders: 0, differences: [], failure: 'the process ended' })
    done(work())
  })
})

function end() {
  const { walks, orders, without, differing } = totals
  const seconds = Math.round((Date.now() - startedAt) / 1000)
  console.log(`${differing} of ${walks} walks differ; ${orders} orders, ${without} walks without one; ${seconds} s`)
  process.exit(differing ? 1 : 0)
}
// Who interrupts thousands of walks hears what they have found so far.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, end)

await Promise.all(Array.from({ length: Math.min(Number(values.jobs), last - first + 1) }, work))
end()
