import { getMemberTokenApi } from '../../../src/common/endpoints/signIn/officialAccount'
import { answerEverybody, ok, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { weChatOf } from '../signIn/officialAccount'

/** WeChat sends its user straight back, with a code that names him. */
route('GET', '/partners/wechat/authorize', (context, world) => {
  const { redirect_uri = '', state = '' } = context.req.query()
  const { origin, pathname, searchParams, hash } = new URL(redirect_uri, context.req.url)
  if (origin !== new URL(context.req.url).origin) return context.text('redirect_uri 参数错误', 400)
  searchParams.append('code', weChatOf(world).visit('payer').code)
  searchParams.append('state', state)
  return context.redirect(`${origin}${pathname}?${searchParams}${hash}`)
})

answerEverybody(getMemberTokenApi, ({ code }, { world }) => {
  const openId = weChatOf(world).openIdOf(code)
  return openId ? ok({ openId }) : refuse('code已失效')
})
