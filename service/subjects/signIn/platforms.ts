import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { people } from '../members/people'
import { signOnCodesOf } from './signOnCodes'

interface Opening {
  /** The query or hash added to the app's address. */
  address: string
  /** What the platform has put into the page before the app starts. */
  script?: string
}

const newCode = (world: World, type?: number) => signOnCodesOf(world).issue(people.traveller.phone, type)

/** Its menu names only itself; WeChat tells the app who comes by it. */
const officialAccount = (page: string) => (): Opening => ({ address: `?environment=wechat_gzh#/pages/loginAndRegister/${page}` })

/** How platforms open the app for their user. */
const platforms: Record<string, (world: World) => Opening> = {
  // DingTalk has no client in its pages, only the ground for the one that they bring along.
  dingTalk: world => ({
    address: '?corpId=ding1001',
    script: `Object.defineProperty(navigator, 'userAgent', { value: 'Android AliApp(DingTalk/7.6.0)' })
      nuva = { isReady: true, require: () => (answer, refuse, group, call) => {
        if (call === 'requestAuthCode') answer({ code: '${newCode(world, 5)}' })
        else if (call === 'close') location.replace('/desk')
        else refuse({ errorCode: '1' })
      } }`,
  }),
  // A build for WeChat signs in by 5, this one by 0 or 4.
  weChat: world => ({ address: `?code=${newCode(world)}` }),
  feishu: world => ({ address: `?code=${newCode(world, 5)}&state=feishu` }),
  partner: world => ({ address: `?ticket=${newCode(world, 8)}` }),
  quvex: () => ({ address: '?traceId=desk&RefId=219' }),
  officialAccount: officialAccount('login/login'),
  unbinding: officialAccount('wechatBind/index?pageType=2'),
}

/** Serves the app's page as the platform would open it. */
route('GET', '/desk/open/:platform', async (context, world) => {
  const opening = platforms[context.req.param('platform')]?.(world)
  if (!opening) return context.notFound()
  // The browser looks ahead for scripts, from the address that it asked for.
  const page = (await (await fetch(new URL('/', context.req.url))).text()).replaceAll('="./', '="/')
  const { address, script = '' } = opening
  return context.html(page.replace('<head>', `<head><script>history.replaceState(null, '', '/${address}')\n${script}</script>`))
})
