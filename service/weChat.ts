import { bindMemberApi, getMemberByCodeApi, unBindMemberApi, updateCustomerEnterpriseLoginApi } from '../src/common/endpoints/member'
import { answer, answerEverybody, ok, refuse } from './answer'

answerEverybody(getMemberByCodeApi, ({ code }, { world: { members, weChat } }) => {
  const openId = weChat.openIdOf(code)
  if (!openId) return refuse('code已失效')
  const bindMemberList = (weChat.bound.get(openId) ?? []).map((member) => {
    const { EnterpriseId, EnterpriseName, MemberId, MemberName, Token } = members.openSession(member)
    return { enterpriseId: EnterpriseId, enterpriseName: EnterpriseName, memberId: MemberId, memberName: MemberName, token: Token }
  })
  return ok({ openId, bindMemberList })
})

answerEverybody(bindMemberApi, ({ openId, thirdBindUsers }, { world: { members, weChat } }) => {
  const bound = thirdBindUsers.map(({ MemberId, Token }) => members.withToken(MemberId, Token))
  if (!openId || !bound.every(member => member !== undefined)) return refuse('绑定信息已失效，请重新登录')
  weChat.bound.set(openId, bound)
  return ok()
})

answerEverybody(unBindMemberApi, ({ openId = '' }, { world }) => world.weChat.bound.delete(openId) ? ok() : refuse('该微信号没有绑定账号'))

answer(updateCustomerEnterpriseLoginApi, () => ok())
