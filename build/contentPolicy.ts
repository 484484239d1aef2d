import { basename } from 'node:path'
import type { Plugin } from 'vite'

type Settings = Partial<Record<string, string>>

/**
 * Where a page may take scripts from, so that markup which finds its way into it stays harmless. Pictures, frames and calls go
 * wherever the travel service names.
 */
export function policyOf(page: string, settings: Settings) {
  const { VITE_WEB_SITE_URL, VITE_AMAP_KEY, VITE_CHAT_SCRIPT_URL = '', VITE_ERROR_REPORT_LOADER_URL = '' } = settings
  const scripts = [`'self'`]
  const styles = [`'self'`, `'unsafe-inline'`]
  const workers = [`'self'`]
  if (VITE_AMAP_KEY) {
    scripts.push('https://*.amap.com', `'unsafe-eval'`)
    styles.push('https://*.amap.com')
    workers.push('blob:')
  }
  if (page === 'tc_car.html') scripts.push('https://res.wx.qq.com')
  // Only their suppliers know from where these scripts load the others that they need.
  const foreign = {
    'online_service.html': VITE_CHAT_SCRIPT_URL,
    'online_service_template.html': VITE_ERROR_REPORT_LOADER_URL,
    'tc_car.html': VITE_ERROR_REPORT_LOADER_URL,
  }[page]
  const [scheme] = foreign?.match(/^https?:/) ?? []
  if (scheme) [scripts, styles].forEach(sources => sources.push(scheme))
  const sources = Object.entries({ script: scripts, style: styles, worker: workers }).map(([kind, from]) => `${kind}-src ${from.join(' ')}`)
  // A browser opens no http page within an https one: a banner's link would wait for ever.
  const upgrade = VITE_WEB_SITE_URL?.startsWith('https:') ? ['upgrade-insecure-requests'] : []
  return [...sources, `object-src 'none'`, `base-uri 'none'`, ...upgrade].join('; ')
}

/** Gives each page of the build its policy, ahead of whatever it loads. */
export function contentPolicy(): Plugin {
  let settings: Settings = {}
  return {
    name: 'content-policy',
    apply: 'build',
    configResolved: ({ env }) => void (settings = env),
    transformIndexHtml: {
      order: 'post',
      handler: (html, { filename }) => html.replace(
        '<meta charset="utf-8">',
        `$&<meta http-equiv="Content-Security-Policy" content="${policyOf(basename(filename), settings)}">`,
      ),
    },
  }
}
