import { type Context, Hono } from 'hono'
import type { World } from './world'
import { type Env, worldOf } from './worlds'

/** Only these reach the service (build/travelService.ts); every other address belongs to the app. */
type OurPath = `/${'partners' | 'images' | 'norvant' | 'desk' | 'agreement'}/${string}` | '/agreement'
type Method = 'GET' | 'POST'
type Reply = Response | undefined
type Handler<Path extends string> = (context: Context<Env, Path>, world: World) => Reply | Promise<Reply>

/** By method and path, so that a file which the development server loads again replaces its own routes. */
const routes = new Map<string, { method: Method, path: string, handler: Handler<string> }>()

/**
 * Adds a plain HTTP route: a picture under "/images/", a partner's web page under "/partners/". A handler that returns
 * nothing leaves the request to the next route that matches.
 */
export function route<Path extends OurPath>(method: Method, path: Path, handler: Handler<Path>) {
  const key = `${method} ${path}`
  if (routes.has(key) && import.meta.env.MODE === 'test') throw new Error(`Two handlers answer ${key}`)
  routes.set(key, { method, path, handler })
}

/** A drawing as a reply, or nothing without one. The browser may keep a `cached` one for a day. */
export const svgReply = (svg: string | undefined, { cached = false } = {}): Reply => svg
  ? new Response(svg, { headers: { 'Content-Type': 'image/svg+xml', ...(cached && { 'Cache-Control': 'max-age=86400' }) } })
  : undefined

export function subjectRoutes() {
  const router = new Hono<Env>({ strict: false })
  for (const { method, path, handler } of routes.values()) {
    router.on(method, path, async (context, next) => await handler(context, worldOf(context)) ?? next())
  }
  return router
}
