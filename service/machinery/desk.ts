import { Hono } from 'hono'
import { membersOf } from '../subjects/members/members'
import { people } from '../subjects/members/people'
import { answeredPaths, refuse } from './answer'
import page from './desk.html?raw'
import { deskLinksOf } from './deskLinks'
import { gapsOf, manners } from './empties'
import type { Fault } from './faults'
import { type Env, worldOf } from './worlds'

const ways: Fault['way'][] = ['slow', 'silent', 'failing', 'answering']

/** The page "/desk" and its JSON calls, which the browser tests use too. They act on the caller's own world. */
export const desk = new Hono<Env>({ strict: false })
  .get('/', ({ html }) => html(page))

  .get('/state', (context) => {
    const { clock, sms, faults, empties } = worldOf(context)
    return context.json({ now: clock.now().format('YYYY-MM-DD HH:mm'), sms: sms.outbox, faults: faults.list, empties })
  })

  .get('/members', (context) => {
    const members = membersOf(worldOf(context))
    return context.json(Object.entries(people).map(([key, { phone, name, about }]) => ({
      key,
      phone,
      name,
      about,
      backLoginToken: members.all.find(({ person }) => person.phone === phone)?.backLoginToken,
    })))
  })

  .get('/links', context => context.json(deskLinksOf(worldOf(context))))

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

  /** Sets how empty lists and texts are written. `gaps`, any name, decides which lists within lists are empty. */
  .post('/empties', async (context) => {
    const { manner, gaps } = await context.req.json()
    if (!manners.includes(manner)) return context.text(`"manner" is one of ${manners.join(', ')}`, 400)
    Object.assign(worldOf(context), { empties: manner, gaps: gaps && gapsOf(gaps) })
    return context.body(null, 204)
  })

  /** Sets a switch in all of the member's enterprises; an empty value removes it. */
  .post('/switches', async (context) => {
    const { phone, code, value } = await context.req.json()
    for (const { enterprise: { configs } } of membersOf(worldOf(context)).all.filter(({ person }) => person.phone === phone)) {
      if (value) configs[code] = value
      else delete configs[code]
    }
    return context.body(null, 204)
  })

  /** Sets the clock. As a browser's first call, it also dates the world's records from that day. */
  .post('/clock', async (context) => {
    const { now } = await context.req.json()
    worldOf(context, now).clock.set(now)
    return context.body(null, 204)
  })
