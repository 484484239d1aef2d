import { updateCustomerEnterpriseLoginApi } from '../../../src/common/endpoints/signIn/login'
import { bindMemberApi, getMemberByCodeApi, unBindMemberApi } from '../../../src/common/endpoints/signIn/officialAccount'
import { answer, answerEverybody, ok, refuse } from '../../machinery/answer'
import { membersOf } from '../members/members'
import { weChatOf } from './officialAccount'

answerEverybody(getMemberByCodeApi, ({ code }, { world }) => {
  const openId = weChatOf(world).openIdOf(code)
  if (!openId) return refuse('code已失效')
  const bindMemberList = (weChatOf(world).bound.get(openId) ?? []).map((member) => {
    const { EnterpriseId, EnterpriseName, MemberId, MemberName, Token } = membersOf(world).openSession(member)
    return { enterpriseId: EnterpriseId, enterpriseName: EnterpriseName, memberId: MemberId, memberName: MemberName, token: Token }
  })
  return ok({ bindMemberList })
})

answerEverybody(bindMemberApi, ({ openId, thirdBindUsers }, { world }) => {
  const bound = thirdBindUsers.map(({ MemberId, Token }) => membersOf(world).withToken(MemberId, Token))
  if (!openId || !bound.every(member => member !== undefined)) return refuse('绑定信息已失效，请重新登录')
  weChatOf(world).bound.set(openId, bound)
  return ok()
})

answerEverybody(unBindMemberApi, ({ openId = '' }, { world }) => weChatOf(world).bound.delete(openId) ? ok() : refuse('该微信号没有绑定账号'))

answer(updateCustomerEnterpriseLoginApi, () => ok())
