import { showToast } from '../dialogs'
import { phone } from '../phone'
import { atTap } from './atTap'

/** Offers a link to a chat through the system's share sheet; where there is none, the link is copied. A refusal says nothing. */
export async function shareLink(title: string, url: string) {
  try {
    if (typeof globalThis.navigator?.share === 'function') return await atTap('链接', '分享', () => navigator.share({ title, url }))
    await phone.copy(`${title} ${url}`)
    showToast({ title: '链接已复制，请粘贴到聊天中发送' })
  }
  catch {
    console.warn('没有分享')
  }
}
