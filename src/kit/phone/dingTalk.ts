/** The part of DingTalk's client that our pages use when they run inside it. */
interface DingTalkClient {
  ready(run: () => void): void
  runtime: { permission: {
    requestAuthCode(options: { corpId: string, onSuccess(result: { code: string }): void, onFail(error: unknown): void }): void
  } }
  biz: { navigation: { close(options: object): void } }
  version?: string
  openAuthMiniApp(options: { path: string, panelHeight?: string, extraData: object }): Promise<MiniAppAnswer>
}

interface MiniAppAnswer {
  status?: string
  result?: { authCode?: string }
}

/** DingTalk puts its client into the page. */
const client = () => (globalThis as { dd?: DingTalkClient }).dd

/** ms: where the page merely carries DingTalk's client, that never gets ready. */
const patience = 10_000

/** A code that signs the user in once; rejects outside DingTalk and when DingTalk refuses or is silent. */
export function dingTalkAuthCode(corpId: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const dd = client()
    if (!dd) return reject(new Error('not inside DingTalk'))
    setTimeout(reject, patience, new Error('no answer from DingTalk'))
    dd.ready(() => dd.runtime.permission.requestAuthCode({ corpId, onSuccess: ({ code }) => resolve(code), onFail: reject }))
  })
}

export const closeDingTalkPage = () => client()?.biz.navigation.close({})

export const isDingTalkAtLeast = (version: string) => (client()?.version ?? '').localeCompare(version, 'en', { numeric: true }) >= 0

/** Opens a page of DingTalk's authorisation mini app; answers nothing outside DingTalk. */
export const openDingTalkAuth = async (options: Parameters<DingTalkClient['openAuthMiniApp']>[0]) => client()?.openAuthMiniApp(options)
