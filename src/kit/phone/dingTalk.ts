/** The part of DingTalk's client that our pages use when they run inside it. */
export interface DingTalkClient {
  ready(run: () => void): void
  runtime: { permission: {
    requestAuthCode(options: { corpId: string, onSuccess(result: { code: string }): void, onFail(error: unknown): void }): void
  } }
  biz: { navigation: { close(options: object): void } }
  version?: string
  openAuthMiniApp?(options: { path: string, panelHeight?: string, extraData: object }): Promise<MiniAppAnswer>
}

interface MiniAppAnswer {
  status?: string
  result?: { authCode?: string }
}

/** What another script has put into the page. */
const found = () => (globalThis as { dd?: DingTalkClient }).dd

/** DingTalk itself puts none into a page, so we bring one along. */
const client = async () =>
  found() ?? (/DingTalk/i.test(globalThis.navigator?.userAgent) ? (await import('./dingTalkClient')).dingTalkClient : undefined)

/** ms: where the page merely carries DingTalk's client, that never gets ready. */
const patience = 10_000

/** A code that signs the user in once; rejects outside DingTalk and when DingTalk refuses or is silent. */
export async function dingTalkAuthCode(corpId: string): Promise<string> {
  const dd = await client()
  return new Promise((resolve, reject) => {
    if (!dd) return reject(new Error('not inside DingTalk'))
    setTimeout(reject, patience, new Error('no answer from DingTalk'))
    dd.ready(() => dd.runtime.permission.requestAuthCode({ corpId, onSuccess: ({ code }) => resolve(code), onFail: reject }))
  })
}

export const closeDingTalkPage = async () => (await client())?.biz.navigation.close({})

export const isDingTalkAtLeast = (version: string) => (found()?.version ?? '').localeCompare(version, 'en', { numeric: true }) >= 0

/** Opens a page of DingTalk's authorisation mini app; answers nothing outside DingTalk. */
export const openDingTalkAuth = async (options: Parameters<NonNullable<DingTalkClient['openAuthMiniApp']>>[0]) =>
  found()?.openAuthMiniApp?.(options)
