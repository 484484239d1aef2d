import { Hono, type HonoRequest } from 'hono'
import { inEnvelope, type Result, resultOf, withoutDoubleSlashes } from './machinery/answer'
import { desk } from './machinery/desk'
import { written } from './machinery/empties'
import { fromForm } from './machinery/forms'
import { subjectRoutes } from './machinery/routes'
import { type Env, worldOf } from './machinery/worlds'
import { membersOf } from './subjects/members/members'

// Loading a subject's file registers its handlers and routes.
import.meta.glob(['./subjects/**/*.ts', '!**/*.test.ts'], { eager: true })

export const app = new Hono<Env>({ strict: false })

app.route('/', subjectRoutes())
app.route('/desk', desk)

app.on(['GET', 'POST'], '/norvant/*', async (context) => {
  const { req } = context
  const world = worldOf(context)
  const path = withoutDoubleSlashes(req.path).slice('/norvant/'.length)
  const params = await fieldsOf(req)
  const member = membersOf(world).withToken(req.header('MemberId') || params.MemberId, req.header('Token') || params.Token)

  const call = { world, member, sessionId: req.header('sessionId') ?? '' }
  let own: Result | undefined
  const result = await world.faults.pass(path, () => own = resultOf(path, params, call))
  if (!result) return Response.error()
  // What a test gives as a reply stays whole.
  const gaps = result === own ? world.gaps : undefined
  return context.body(written(inEnvelope(path, result), world.empties, gaps), 200, { 'Content-Type': 'application/json' })
})

function fieldsOf(req: HonoRequest) {
  if (req.method === 'GET') return fromQuery(req.query())
  const type = req.header('Content-Type') ?? ''
  const isForm = type.startsWith('application/x-www-form-urlencoded')
  if (isForm && req.path.startsWith('/norvant/car/')) return req.text().then(fromForm)
  if (isForm) return req.parseBody<Record<string, string>>().then(fromQuery)
  return type.startsWith('multipart/') ? req.parseBody() : req.json().catch(() => ({}))
}

/** What somebody has typed stays text, whatever it looks like. */
const typedFields = ['searchKey', 'keyword']

/** A query holds only text: this turns numbers, booleans and JSON back into values. */
function fromQuery(query: Record<string, string>) {
  return Object.fromEntries(Object.entries(query).map(([name, text]) => {
    if (typedFields.includes(name)) return [name, text]
    try {
      const value = JSON.parse(text)
      return [name, typeof value === 'object' || String(value) === text ? value : text]
    }
    catch {
      return [name, text]
    }
  }))
}
