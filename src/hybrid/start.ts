import type { Component } from 'vue'
import { abortable, carrier } from '@/kit/http'
import { keepPlain } from '@/kit/phone/keyboard'
import { offerReload } from '@/kit/web/newVersion'
import { createApp } from '@/kit/web/translation'
import { shareWithApp, startTab } from '@/common/settings'
import { reportHttpErrors } from './errorReports'
import WebPage from './WebPage.vue'
import './hybrid.css'

/** The native shell serves only the app's own window, so a page of the same site sends through that. */
function borrowShell() {
  const host = frameElement?.ownerDocument.defaultView as (Window & { Capacitor?: { isNativePlatform(): boolean } }) | null | undefined
  if (!host?.Capacitor?.isNativePlatform()) return
  // As text: the shell would not recognise a form that another window has made.
  carrier.fetch = abortable((address, init) => host.fetch(address, { ...init, body: init?.body?.toString() }))
}

export function startWebPage(content: Component) {
  shareWithApp()
  startTab(() => location.reload())
  borrowShell()
  reportHttpErrors()
  // Nothing here is fetched before it is needed.
  addEventListener('vite:preloadError', offerReload)
  keepPlain()
  createApp(WebPage, { content }).mount(document.getElementById('app')!)
}
