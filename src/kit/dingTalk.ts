/** The part of DingTalk's client that our pages use when they run inside it. */
interface DingTalkClient {
  ready(run: () => void): void
  runtime: { permission: {
    requestAuthCode(options: { corpId: string, onSuccess(result: { code: string }): void, onFail(error: unknown): void }): void
  } }
  biz: { navigation: { close(options: object): void } }
}

/** DingTalk puts its client into the page. */
const client = () => (globalThis as { dd?: DingTalkClient }).dd

/** A code that signs the user in once; rejects outside DingTalk and when DingTalk refuses. */
export function dingTalkAuthCode(corpId: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const dd = client()
    if (!dd) return reject(new Error('not inside DingTalk'))
    dd.ready(() => dd.runtime.permission.requestAuthCode({ corpId, onSuccess: ({ code }) => resolve(code), onFail: reject }))
  })
}

export const closeDingTalkPage = () => client()?.biz.navigation.close({})
