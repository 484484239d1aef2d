import { html } from 'hono/html'
import { appAddress } from '../../machinery/deskLinks'
import { route } from '../../machinery/routes'
import { type World, worldPart } from '../../machinery/world'
import { membersOf } from '../members/members'
import { digestOf } from './agents'
import chatWindow from './window.html?raw'

// Stands in for the outside chat service: the script that opens its window, and the workbench of its agents.

interface Chat {
  /** What the chat page has told of the customer, by key. */
  customer: Record<string, { orderNo?: string }>
  messages: { isAgent: boolean, text: string }[]
}

/** By member id, the latest last. */
const chatsOf = worldPart(() => new Map<string, Chat>())

const widget = `{
  let uid
  const commands = {
    onready: ready => ready(),
    config({ success, error, ...config }) {
      uid = config.uid
      fetch('/partners/chat/config', { method: 'POST', body: JSON.stringify(config) }).then(({ ok }) => ok ? success() : error(), error)
    },
    open: () => document.body.append(Object.assign(document.createElement('iframe'), {
      title: '对话',
      className: 'ysf-chat-layeropen',
      src: '/partners/chat/window?uid=' + encodeURIComponent(uid),
      style: 'position: fixed; inset: 0; width: 100%; height: 70%',
    })),
  }
  const waiting = ysf.a ?? []
  ysf = (name, argument) => commands[name](argument)
  for (const command of waiting) ysf(...command)
}`

route('GET', '/partners/chat/script/:file', ({ body }) => body(widget, 200, { 'Content-Type': 'text/javascript; charset=utf-8' }))
route('GET', '/partners/chat/window', ({ html }) => html(chatWindow))

route('POST', '/partners/chat/config', async ({ req, json }, world) => {
  const { uid, data } = await req.json<{ uid?: string, data: string }>()
  if (!uid) return json({}, 400)
  const customer: Chat['customer'] = Object.fromEntries(JSON.parse(data).map(({ key, value }: Record<string, unknown>) => [key, value]))
  const chats = chatsOf(world)
  const messages = chats.get(uid)?.messages ?? []
  const orderNo = customer.currentInfo?.orderNo
  const text = orderNo ? `您好，关于订单${orderNo}，请问有什么可以帮您？` : '您好，我是您的出行管家，请问有什么可以帮您？'
  if (messages.at(-1)?.text !== text) messages.push({ isAgent: true, text })
  chats.delete(uid)
  chats.set(uid, { customer, messages })
  return json({})
})

route('GET', '/partners/chat/messages', ({ req, json }, world) => json(chatsOf(world).get(req.query('uid') ?? '')?.messages ?? []))

route('POST', '/partners/chat/messages', async ({ req, json }, world) => {
  chatsOf(world).get(req.query('uid') ?? '')?.messages.push({ isAgent: !!req.query('agent'), text: await req.text() })
  return json({})
})

function panelAddress(world: World, uid: string, { customer }: Chat) {
  const authTime = world.clock.now().format('YYYY-MM-DD HH:mm:ss')
  const qiyuCustomer = encodeURI(JSON.stringify(customer))
  const md5 = digestOf(uid, authTime)
  return appAddress('/hybrid/html/online_service_template.html', { qiyuCustomer, md5, authTime, StuffAccount: '客服小诺' })
}

route('GET', '/partners/chat/workbench', (context, world) => {
  const chats = chatsOf(world)
  const ids = [...chats.keys()].reverse()
  const uid = context.req.query('uid') ?? ids[0] ?? ''
  const chat = chats.get(uid)
  const nameOf = (id: string) => membersOf(world).all.find(({ MemberId }) => MemberId === id)?.customer.CustomerName ?? id
  return context.html(html`<!doctype html><html lang="zh-CN"><title>客服工作台</title>
    <style>
      body { display: grid; grid-template: 100vh / 180px 1fr 400px; margin: 0; font: 14px/2 sans-serif }
      nav { padding: 0 16px } a { display: block; color: #057bff }
      iframe { width: 100%; height: 100%; border: 0; border-left: 1px solid #eceef2 }
    </style>
    <nav><h3>客服工作台</h3>${ids.map(id => html`<a href="${appAddress('', { uid: id })}">${nameOf(id)}</a>`)}</nav>
    ${chat
      ? html`<iframe title="对话" src="${appAddress('/partners/chat/window', { uid, agent: 1 })}"></iframe>
        <iframe title="更多信息" src="${panelAddress(world, uid, chat)}"></iframe>`
      : html`<p>还没有客户咨询</p>`}`)
})
