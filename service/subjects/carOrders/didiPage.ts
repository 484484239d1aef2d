import { randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { FetchTicekt } from '../../../src/common/endpoints/car/didi'
import { answer, ok } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { type World, worldPart } from '../../machinery/world'
import type { Member } from '../members/members'
import { noSuchOrder, ownOrder } from '../orders/orders'
import { statusOf } from '../orders/products'
import { totalOf } from '../orders/record'
import { callCar, cancelRide, isRiding, mayCancel, type Terms } from './calls'
import type { Spot } from './ride'

/** What a member may do on DiDi's page: call a car on these terms, or look at his order. */
interface Ticket {
  member: Member
  terms?: Terms
  start?: Spot
  end?: Spot
  orderNo?: string
}

const ticketsOf = worldPart(() => new Map<string, Ticket>())

/** Gives the address of the page that stands in for DiDi's. */
export function didiPageFor(world: World, ticket: Ticket) {
  const id = randomUUID()
  ticketsOf(world).set(id, ticket)
  return `/partners/didi?ticket=${id}`
}

answer(FetchTicekt, ({ OrderSerialNo = '' }, { world, member }) =>
  ok({ WebAppEntryUrl: didiPageFor(world, { member, orderNo: OrderSerialNo }) }))

const shanghai = { address: '', cityName: '上海', cityId: '321' }
const usualStart: Spot = { ...shanghai, name: '人民广场', longitude: 121.4737, latitude: 31.2304 }
const usualEnd: Spot = { ...shanghai, name: '虹桥火车站', longitude: 121.3205, latitude: 31.1942 }
const express = { supplier: '滴滴', carType: '滴滴快车', price: 38.5, isFixed: false }

const payment = '支付'
/** DiDi has its orders paid in the app. */
const cashierFor = (orderNo: string) =>
  `/hybrid/html/onlinepay.html?client_id=didi&data_encode=${encodeURIComponent(Buffer.from(orderNo).toString('base64'))}`

function viewOf(world: World, { member, terms, orderNo, start = usualStart, end = usualEnd }: Ticket) {
  if (terms && !orderNo) return { title: '确认呼叫', intro: '', way: `${start.name} → ${end.name}`, price: express.price, action: '呼叫快车' }
  const order = ownOrder(world, member, orderNo ?? '', 'car')
  if (!order) return { title: noSuchOrder }
  const { from, to, driver } = order.details
  const { title, intro } = statusOf(order)
  const action = order.state === 'toPay' ? payment : mayCancel(order) ? '取消订单' : ''
  return { title, intro, action, way: `${from} → ${to}`, price: totalOf(order), driver: driver && `${driver.name} ${driver.plate}` }
}

/** What the page's one button stands for. Gives the reason when it cannot be done. */
function act(world: World, ticket: Ticket) {
  const { member, terms, orderNo, start = usualStart, end = usualEnd } = ticket
  const order = ownOrder(world, member, orderNo ?? '', 'car')
  if (order) return cancelRide(world, order)
  if (!terms) return noSuchOrder
  if (!terms.UseTime && isRiding(world, member)) return '您有进行中的行程'
  ticket.orderNo = callCar(world, member, { ...terms, start, end, cars: [express], supplyType: 3 }).no
}

route('POST', '/partners/didi', async (context, world) => {
  const ticket = ticketsOf(world).get(context.req.query('ticket') ?? '')
  if (!ticket) return context.json({ title: '登录已失效' })
  // The order may have moved on since the button was drawn.
  const pressed = await context.req.text()
  const { action } = viewOf(world, ticket)
  if (pressed === payment && action === payment) return context.json({ leadsTo: cashierFor(ticket.orderNo!) })
  const refusal = pressed && pressed === action ? act(world, ticket) : undefined
  return context.json({ ...viewOf(world, ticket), refusal })
})

route('GET', '/partners/didi', context => context.html(html`<!doctype html>
  <html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>滴滴企业版</title>
  <style>
    body { margin: 0; padding: 24px 16px; background: #f5f5f5; color: #1f2329; font: 15px/1.5 sans-serif }
    h1, h2, p { margin: 4px 0 } h1 { font-size: 20px } h2 { font-size: 17px } small, #intro { color: #4e545e } #refusal { color: #fa2c2c }
    main { margin-top: 16px; padding: 16px; border-radius: 10px; background: #fff } :is(p, button):empty { display: none }
    #price { font-size: 28px; font-weight: 600 } #price::before { content: "￥"; font-size: 15px }
    button { width: 100%; height: 46px; margin-top: 12px; border: 0; border-radius: 23px; background: #2b3040; color: #fff; font: inherit }
  </style>
  <h1>滴滴企业版</h1><small>本地试用，不会真的叫车</small>
  <main>
    <h2 id="title"></h2><p id="intro"></p><p id="way"></p><p id="driver"></p><p id="price"></p>
    <p id="refusal" role="alert"></p><button id="action"></button>
  </main>
  <script>
    async function show(body = '') {
      const view = await fetch(location.href, { method: 'POST', body, signal: AbortSignal.timeout(60000) })
        .then(reply => reply.json()).catch(() => {})
      if (view?.leadsTo) return location.assign(view.leadsTo)
      if (view) for (const line of document.querySelectorAll('main > :not(#refusal)')) line.textContent = view[line.id] ?? ''
      if (body) document.getElementById('refusal').textContent = view ? view.refusal ?? '' : '网络异常'
    }
    document.getElementById('action').onclick = async ({ target }) => {
      target.disabled = true
      await show(target.textContent)
      target.disabled = false
    }
    setInterval(show, 3000)
    show()
  </script></html>`))
