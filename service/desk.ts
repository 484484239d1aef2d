import { Hono } from 'hono'
import { answeredPaths, refuse } from './answer'
import page from './desk.html?raw'
import type { Fault } from './faults'
import { people } from './world/members'
import { type Env, worldOf } from './worlds'

const ways: Fault['way'][] = ['slow', 'silent', 'failing', 'answering']

/** The engineers' own page, and the same by JSON for the roads. All of it is about the caller's world. */
export const desk = new Hono<Env>({ strict: false })
  .get('/', ({ html }) => html(page))

  .get('/state', (context) => {
    const { clock, sms, faults } = worldOf(context)
    return context.json({ now: clock.now().format('YYYY-MM-DD HH:mm'), sms: sms.outbox, faults: faults.list })
  })

  .get('/members', (context) => {
    const { members } = worldOf(context)
    return context.json(Object.values(people).map(({ phone, name, about }) => ({
      phone,
      name,
      about,
      backLoginToken: members.all.find(({ person }) => person.phone === phone)?.backLoginToken,
    })))
  })

  .get('/addresses', ({ json }) => json(answeredPaths()))

  .post('/faults', async (context) => {
    const { address = '', once = false, way, message, code } = await context.req.json()
    if (!ways.includes(way)) return context.text(`"way" is one of ${ways.join(', ')}`, 400)
    worldOf(context).faults.add({ address, once, way, reply: refuse(message, code) })
    return context.body(null, 204)
  })

  .delete('/faults', (context) => {
    worldOf(context).faults.clear()
    return context.body(null, 204)
  })

  /** Sets a switch of the member's enterprises, or takes it away. */
  .post('/switches', async (context) => {
    const { phone, code, value } = await context.req.json()
    for (const { enterprise: { configs } } of worldOf(context).members.all.filter(({ person }) => person.phone === phone)) {
      if (value) configs[code] = value
      else delete configs[code]
    }
    return context.body(null, 204)
  })

  /** Where the app goes on in Alipay. */
  .get('/alipay', ({ html }) => html('<!doctype html><meta name="viewport" content="width=device-width"><title>Alipay</title><p>Alipay would open here. Go back to the app.'))

  /** Before anything else has been asked, this makes a world for that day. */
  .post('/clock', async (context) => {
    const { now } = await context.req.json()
    worldOf(context, now).clock.set(now)
    return context.body(null, 204)
  })
