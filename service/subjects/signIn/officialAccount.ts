import { randomUUID } from 'node:crypto'
import { worldPart } from '../../machinery/world'
import type { Member } from '../members/members'

/** The WeChat official account: its visitors, and the members whom they have bound. */
export const weChatOf = worldPart(() => {
  const openIds = new Map<string, string>()
  return {
    /** By `openId`. */
    bound: new Map<string, Member[]>(),
    /** What WeChat tells the app of a visitor. */
    visit(openId: string) {
      const code = randomUUID()
      openIds.set(code, openId)
      return { appId: 'norvant', openId, code }
    },
    openIdOf: (code: string) => openIds.get(code),
  }
})
