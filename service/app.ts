import { Hono, type HonoRequest } from 'hono'
import agreement from './agreement.html?raw'
import { inEnvelope, resultOf, withoutDoubleSlashes } from './answer'
import { desk } from './desk'
import { hotelPicture } from './hotelPictures'
import { mapTile } from './mapTiles'
import { codePicture } from './pictureCode'
import { offerPicture } from './offers'
import { picture } from './pictures'
import { openAs } from './platforms'
import { uploads } from './uploads'
import { hotelWithId } from './world/hotels'
import { type Env, worldOf } from './worlds'
import './authentication'
import './cities'
import './employees'
import './flightRules'
import './frequentlyUsed'
import './home'
import './hotelDestinations'
import './hotelFilters'
import './hotelOrders'
import './hotels'
import './hotelSearch'
import './invoiceTitles'
import './members'
import './points'
import './registration'
import './rewards'
import './signIn'
import './start'
import './timetables'
import './trains'
import './weChat'

export const app = new Hono<Env>({ strict: false })

app.get('/norvant/b2b/File/SecurityCode', ({ req, body }) => body(codePicture(req.query('v')), 200, { 'Content-Type': 'image/svg+xml' }))

app.on(['GET', 'POST'], '/norvant/*', async (context) => {
  const { req } = context
  const world = worldOf(context)
  const path = withoutDoubleSlashes(req.path).slice('/norvant/'.length)
  const params = await fieldsOf(req)
  const member = world.members.withToken(req.header('MemberId') || params.MemberId, req.header('Token') || params.Token)

  const result = await world.faults.pass(path, () => resultOf(path, params, { world, member, sessionId: req.header('sessionId') ?? '' }))
  return result ? context.json(inEnvelope(path, result)) : Response.error()
})

function fieldsOf(req: HonoRequest) {
  if (req.method === 'GET') return fromQuery(req.query())
  return req.header('Content-Type')?.startsWith('multipart/') ? req.parseBody() : req.json().catch(() => ({}))
}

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

app.route('/images/uploads', uploads)
app.get('/images/hotels/:file', ({ req, body, notFound }) => {
  const hotel = hotelWithId(req.param('file').replace('.svg', ''))
  return hotel ? body(hotelPicture(hotel), 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' }) : notFound()
})
app.get('/images/map/:zoom/:column/:row', ({ req, body }) => {
  const { zoom, column, row } = req.param()
  return body(mapTile(Number(zoom), Number(column), Number(row)), 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' })
})
app.get('/images/*', ({ req, body, notFound }) => {
  const path = req.path.slice('/images/'.length)
  const svg = picture(path) ?? offerPicture(path)
  return svg ? body(svg, 200, { 'Content-Type': 'image/svg+xml' }) : notFound()
})

app.get('/agreement', ({ html }) => html(agreement))

app.route('/desk/open', openAs)
app.route('/desk', desk)
