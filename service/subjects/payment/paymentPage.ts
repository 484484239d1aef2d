/*
 * Serves a make-believe payment page and remembers, for each world, what it has to collect.
 * `paymentPageFor` files a collection under a random id and returns the page's address. The page
 * posts back to that same address, which runs `collect`, and then either moves on to the return
 * address or sends a message to the window that embeds it.
 */
import { randomUUID } from 'node:crypto'
import { html } from 'hono/html'
import { reachable } from '../../machinery/partnerPage'
import { route } from '../../machinery/routes'
import { type World, worldPart } from '../../machinery/world'

/** What a payment service has been asked to collect. */
interface Collection {
  provider: string
  title: string
  /**
   * Yuan, with any reduction already taken off by the caller.
   */
  amount: number
  /** Without one the page tells the app that shows it how it ended. */
  returnUrl?: string
  /** Gives the reason when the money cannot be taken. */
  collect: () => string | undefined
}

/**
 * An entry leaves the map only when its payment succeeds, so abandoned ones stay.
 */
const collectionsOf = worldPart(() => new Map<string, Collection>())

/** Gives the address of the page that stands in for Alipay, WeChat Pay and LianLian. */
export function paymentPageFor(world: World, collection: Collection) {
  const id = randomUUID()
  collectionsOf(world).set(id, collection)
  return `/partners/pay?version=1&trade=${id}`
}

route('GET', '/partners/pay', (context, world) => {
  const collection = collectionsOf(world).get(context.req.query('trade') ?? '')
  // A page reloaded after payment ends up here too, since its entry is gone.
  if (!collection) return context.text('这笔交易已失效', 404)
  const { provider, title, amount, returnUrl } = collection
  // The `html` tag escapes the inserted values, so a title with markup shows as text. Cancelling
  // only sends a message to the parent window, hence the hidden button when there is a return
  // address. Both buttons are disabled during the request, and a failure or a wait of over 60
  // seconds shows a network error and enables them again.
  return context.html(html`<!doctype html>
    <html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${provider}</title>
    <style>
      body { margin: 0; padding: 48px 24px; background: #f5f5f5; color: #1f2329; font: 15px/1.5 sans-serif; text-align: center }
      h1 { margin: 0; font-size: 20px } b { display: block; margin-top: 32px; font-size: 40px } p { margin: 4px; color: #4e545e }
      button { width: 100%; height: 46px; margin-top: 12px; border: 0; border-radius: 23px; font: inherit }
      #pay { background: #057bff; color: #fff } #cancel { background: #e8f2ff; color: #057bff }
      #refusal { min-height: 24px; margin-top: 24px; color: #fa2c2c }
    </style>
    <body data-return="${reachable(returnUrl)}">
      <h1>${provider}</h1><p>本地试用，不会真的扣款</p><b>￥${amount}</b><p>${title}</p><p id="refusal" role="alert"></p>
      <button id="pay">确认付款</button><button id="cancel" ${returnUrl ? 'hidden' : ''}>取消</button>
      <script>
        const tell = payment => parent.postMessage({ payment }, '*')
        const [pay, cancel, refusal] = ['pay', 'cancel', 'refusal'].map(id => document.getElementById(id))
        cancel.onclick = () => tell('cancelled')
        pay.onclick = async () => {
          pay.disabled = cancel.disabled = true
          const { message } = await fetch(location.href, { method: 'POST', signal: AbortSignal.timeout(60000) })
            .then(reply => reply.json()).catch(() => ({ message: '网络异常' }))
          if (!message) return document.body.dataset.return ? location.replace(document.body.dataset.return) : tell('paid')
          refusal.textContent = message
          pay.disabled = cancel.disabled = false
        }
      </script>
    </body></html>`)
})

route('POST', '/partners/pay', (context, world) => {
  const id = context.req.query('trade') ?? ''
  const collection = collectionsOf(world).get(id)
  // `collect` gives undefined on success, which JSON leaves out, and the page's script takes a
  // reply without a message as paid.
  const message = collection ? collection.collect() : '这笔交易已失效'
  // Deleted only on success: a refused payment can be tried again from the same page, while a paid
  // one cannot be collected twice.
  if (!message) collectionsOf(world).delete(id)
  return context.json({ message })
})
