import { html } from 'hono/html'

/** A partner's own page. Each button sends its form to the same address, with the button's name. */
export const partnerPage = (title: string, texts: string[], buttons: Record<string, string>) => html`<!doctype html>
  <html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
  <style>
    body { margin: 0; padding: 48px 24px; background: #f5f5f5; color: #1f2329; font: 15px/1.5 sans-serif; text-align: center }
    h1 { margin: 0 0 16px; font-size: 20px } p { margin: 4px; color: #4e545e }
    button { width: 100%; height: 46px; margin-top: 12px; border: 0; border-radius: 23px; font: inherit }
    button { background: #e8f2ff; color: #0557b5 }
    button:first-child { margin-top: 32px; background: #0569d8; color: #fff }
  </style>
  <body>
    <h1>${title}</h1>${[...texts, '本地试用'].map(text => html`<p>${text}</p>`)}
    <form method="post">${Object.entries(buttons).map(([name, text]) => html`<button name="${name}">${text}</button>`)}</form>
  </body></html>`

/** Where a partner leads back to. The editions' web sites are made up; here the app stands at the root. */
export function reachable(address = '') {
  if (/^\/(?!\/)/.test(address)) return address
  if (!/^https?:\/\//.test(address) || !URL.canParse(address)) return ''
  const { hostname, pathname, search, hash } = new URL(address)
  return hostname.endsWith('.example') ? `${pathname}${search}${hash}` : address
}
