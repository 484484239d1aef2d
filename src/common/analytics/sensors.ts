import { currentPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { serviceMs, stamp } from '../clock'
import { deployment } from '../deployment'
import { onSignOut } from '../members/onSignOut'
import type { Endpoint } from '../endpoint'
import type { Account } from '../settings'
import { getUUId } from '../utils/text'

type Properties = Record<string, unknown>

const batchSize = 100
const flushInterval = 15_000

// ---- the sender

/** Whom the events belong to, until he signs out; the profile goes with every batch. */
let identity = { id: '', profile: {} as Properties }
const identityItem = 'sensors'

let address = ''
let queue: { event: string, time: number, properties: Properties }[] = []
let timer: ReturnType<typeof setTimeout> | undefined

function identify(change: Partial<typeof identity>) {
  if (!address) return
  flush()
  identity = { ...identity, ...change }
  storage.set(identityItem, JSON.stringify(identity))
}

onSignOut(() => identify({ id: getUUId(), profile: {} }))

function flush() {
  clearTimeout(timer)
  timer = undefined
  if (queue.length) navigator.sendBeacon(address, JSON.stringify({ ...identity, events: queue }))
  queue = []
}

function send(event: string, properties: Properties) {
  if (!address) return
  queue.push({ event, time: serviceMs(), properties })
  if (queue.length >= batchSize) flush()
  else timer ??= setTimeout(flush, flushInterval)
}

// ---- the events

function track(event: string, name: string, properties: Properties = {}) {
  const page = currentPage()
  send(event, {
    name,
    ...properties,
    $title: page?.route === 'pages/index/iframeWeb' ? 'webview' : page?.settings.title ?? '',
    $url_path: page ? `/${page.route}` : '',
  })
}

/** Usage events. They never contain the contents of requests or replies. */
export const $Sensors = {
  init() {
    const isProduction = !!phone.system || deployment.analyticsHosts.includes(globalThis.location?.hostname)
    address = isProduction ? deployment.analyticsUrl : deployment.analyticsDefaultUrl
    identify(JSON.parse(storage.get(identityItem) ?? 'null') ?? { id: getUUId(), profile: {} })
    globalThis.document?.addEventListener('visibilitychange', () => document.hidden && flush())
    if (address && globalThis.document) void import('./automatic').then(({ tellByItself }) => tellByItself(track))
  },

  update_profile: (properties: Properties) => identify({ profile: { ...identity.profile, ...properties } }),

  login(member: Partial<Account> & { PlatId?: string | number, Version?: string }) {
    const { MemberId = '', MemberName = '', EnterpriseId = 0, EnterpriseName = '', Version = '', PlatId = '' } = member
    identify({ id: MemberId })
    $Sensors.update_profile({ MemberId, MemberName, EnterpriseId, CompanyName: EnterpriseName, Version, PlatId })
  },

  track,
  clickTrack: (event: string, name: string) => track(event, name),
  focusTrack: (event: string, name: string) => track(event, name),

  /** Starts the clock; the returned function, called once a reply has come, tells how long the request took. */
  requestTrackCurry() {
    const start = stamp()
    let isDone = false
    return (label: string, endpoint: Pick<Endpoint, 'module' | 'address'> | string) => {
      if (isDone) return
      isDone = true
      const request_url = typeof endpoint === 'string' ? endpoint : `${endpoint.module}/${endpoint.address}`
      track('request', label, { duration: stamp() - start, request_url })
    }
  },

  pageViewTrack() {
    if (currentPage()) track('pageview', '页面浏览')
  },
}
