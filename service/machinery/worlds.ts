import type { ConfigType } from 'dayjs'
import type { Context } from 'hono'
import { getCookie } from 'hono/cookie'
import type { Sms } from './sms'
import { createWorld, type World } from './world'

/** What the server or a test passes in with each request. */
export interface Env {
  Bindings: { world?: World, onSms?: (sms: Sms) => void }
}

const worlds = new Map<string, World>()

/** The cookie "world" gives a browser a world of its own, made on first use. */
export function worldOf(context: Context<Env>, now?: ConfigType): World {
  if (context.env.world) return context.env.world
  const id = getCookie(context, 'world') ?? ''
  const world = worlds.get(id) ?? createWorld(now, context.env.onSms)
  worlds.set(id, world)
  return world
}
