import { Hono } from 'hono'
import agreement from './agreement.html?raw'
import { inEnvelope, resultOf, withoutDoubleSlashes } from './answer'
import { desk } from './desk'
import { picture } from './pictures'
import { type Env, worldOf } from './worlds'
import './members'
import './signIn'
import './start'

export const app = new Hono<Env>()

app.on(['GET', 'POST'], '/norvant/*', async (context) => {
  const { req } = context
  const world = worldOf(context)
  const path = withoutDoubleSlashes(req.path).slice('/norvant/'.length)
  const params = req.method === 'GET' ? fromQuery(req.query()) : await req.json().catch(() => ({}))
  const member = world.members.withToken(req.header('MemberId') || params.MemberId, req.header('Token') || params.Token)

  const result = await world.faults.pass(path, () => resultOf(path, params, { world, member }))
  return result ? context.json(inEnvelope(path, result)) : brokenOff()
})

/** Everything is text in an address; numbers, flags and records become what they were. */
function fromQuery(query: Record<string, string>) {
  return Object.fromEntries(Object.entries(query).map(([name, text]) => {
    try {
      const value = JSON.parse(text)
      return [name, typeof value === 'object' || String(value) === text ? value : text]
    }
    catch {
      return [name, text]
    }
  }))
}

/** Ends as a lost connection does, in a browser as well as in a test. */
const brokenOff = () => new Response(new ReadableStream({ start: stream => stream.error(new Error('No reply, as the desk wants it')) }))

app.get('/images/*', ({ req, body, notFound }) => {
  const svg = picture(req.path.slice('/images/'.length))
  return svg ? body(svg, 200, { 'Content-Type': 'image/svg+xml' }) : notFound()
})

app.get('/agreement/', ({ html }) => html(agreement))

app.route('/desk', desk)
