import { phone, type Position } from '@/kit/phone'
import { getSettings, isApp } from '../app'
import { askHost, isFramed } from '../bridge'
import { getQueryString } from '../query'

type Coordinates = Pick<Position, 'longitude' | 'latitude'>

/** What the chat apps put into their pages. */
const clients = globalThis as {
  wx?: { getLocation(options: { type: string, success(fix: Coordinates): void, fail(): void, cancel(): void }): void }
  dd?: { env?: { platform?: string } }
  ww?: { env?: { isWeCom?: boolean } }
}

export function loadWeChat() {
  if (!/micromessenger/i.test(navigator.userAgent)) return
  document.head.append(Object.assign(document.createElement('script'), { src: 'https://res.wx.qq.com/open/js/jweixin-1.6.0.js' }))
}

const within = <Value>(ms: number, answer: Promise<Value>) => new Promise<Value>((resolve, reject) => {
  const timer = setTimeout(reject, ms)
  answer.then(resolve, reject).finally(() => clearTimeout(timer))
})

/** ms; the user may still be asked whether he allows it. */
const longestAnswer = 30_000
let callbacks = 0

/** A message cannot carry a function, so a number pairs the answer with its question. */
function askParent(type: number) {
  const callback = ++callbacks
  const listening = new AbortController()
  return within(5000, new Promise<Position>((resolve) => {
    addEventListener('message', ({ source, origin, data }) => {
      if (source !== parent || origin !== location.origin || data?.type !== 'getLocation') return
      if (data.data?.result && data.data.callback === callback) resolve({ ...data.data.result, type: 'gcj02' })
    }, { signal: listening.signal })
    parent.postMessage({ type: 'getLocation', data: { type, callback } }, location.origin)
  })).finally(() => listening.abort())
}

function isInChatFrame() {
  const { isLogin, platId } = getSettings()
  const { dd, ww } = clients
  const hasClient = { 1028: dd && dd.env?.platform !== 'notInDingTalk', 1033: ww?.env?.isWeCom }[Number(platId)]
  return isFramed() && isLogin && hasClient
}

/** The phone's position, from whichever source this edition has. `kind` is 0 for the start, 1 for a caller, 2 for the marker. */
export function getPosition(kind: number): Promise<Position> {
  const { wx } = clients
  const own = () => within(longestAnswer, phone.position({ isHighAccuracy: false, maximumAge: 0, timeout: 5000 }))
  if (isApp() && isFramed()) return within(longestAnswer, askHost('position'))
  if (wx && getQueryString('plantId') === '1033') {
    return within(longestAnswer, new Promise<Position>((resolve, fail) =>
      wx.getLocation({ type: 'gcj02', success: fix => resolve({ ...fix, type: 'gcj02' }), fail, cancel: fail })))
  }
  return isInChatFrame() ? askParent(kind).catch(own) : own()
}

export function call(number?: string) {
  if (!number) return
  if (getQueryString('isApp') === '2') parent.postMessage({ action: '_call', phone: number }, location.origin)
  else void (isApp() && isFramed() ? askHost('makeCall', number) : phone.makeCall(number)).catch(() => {})
}
