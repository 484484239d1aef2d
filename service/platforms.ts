import { Hono } from 'hono'
import type { World } from './world'
import { people } from './world/members'
import { type Env, worldOf } from './worlds'

interface Opening {
  /** Behind the app's own. */
  address: string
  /** What the platform has put into the page before the app starts. */
  script?: string
}

const newCode = ({ signOnCodes }: World) => signOnCodes.issue(people.traveller.phone)

const officialAccount = (page: string) => ({ weChat }: World): Opening => ({
  address: `#/pages/loginAndRegister/${page}`,
  // The mark goes with the page: outside WeChat the same browser signs in as usual.
  script: `localStorage.setItem('environment', 'wechat_gzh')
    localStorage.setItem('_wx_gzh_', '${JSON.stringify(weChat.visit('desk'))}')
    addEventListener('pagehide', () => localStorage.removeItem('environment'))`,
})

/** How platforms open the app for their user. */
const platforms: Record<string, (world: World) => Opening> = {
  dingTalk: world => ({
    address: '?corpId=ding1001',
    script: `dd = {
      ready: run => run(),
      runtime: { permission: { requestAuthCode: ({ onSuccess }) => onSuccess({ code: '${newCode(world)}' }) } },
      biz: { navigation: { close: () => location.replace('/desk') } },
    }`,
  }),
  weChat: world => ({ address: `?code=${newCode(world)}` }),
  feishu: world => ({ address: `?code=${newCode(world)}&state=feishu` }),
  partner: world => ({ address: `?ticket=${newCode(world)}` }),
  quvex: () => ({ address: '?traceId=desk&RefId=219' }),
  officialAccount: officialAccount('login/login'),
  unbinding: officialAccount('wechatBind/index?pageType=2'),
}

/** The app's own page, as it stands within the platform. */
export const openAs = new Hono<Env>().get('/:platform', async (context) => {
  const opening = platforms[context.req.param('platform')]?.(worldOf(context))
  if (!opening) return context.notFound()
  const page = await (await fetch(new URL('/', context.req.url))).text()
  const { address, script = '' } = opening
  return context.html(page.replace('<head>', `<head><script>history.replaceState(null, '', '/${address}')\n${script}</script>`))
})
