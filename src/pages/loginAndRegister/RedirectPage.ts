import { reactive, toRefs } from 'vue'
import { asAddress, currentPage, onLoad, redirectTo, usePage } from '@/kit/page'
import { parseQuery } from '@/kit/query'
import { isSameId } from '@/common/endpoint'
import { getBelongEnterprisesApi } from '@/common/endpoints/enterprise/employees'
import { getWechatMpTokenApi } from '@/common/endpoints/signIn/officialAccount'
import { Toast } from '@/common/feedback'
import { learnAccounts, takeOverAccounts } from '@/common/members/login'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { failureText } from '@/common/refusals'
import { ask, askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { leaveChannel, loadEdition } from '@/mixins/signIn/start'
import { routes } from '@/routes'

const badLink = '链接参数有误'

function signIn(MemberId: string, Token: string) {
  const { MemberInfo: stored, Customers: accounts = [] } = GetSettings()
  const known = accounts.find(account => isSameId(account.MemberId, MemberId))
  const others = known ? accounts.filter(account => account !== known) : []
  const Customers = [{ EnterpriseId: 0, EnterpriseName: '', MemberName: '', ...known, MemberId, Token }, ...others]
  if (isSameId(stored?.MemberId, MemberId)) changeSettings({ MemberInfo: { ...stored, Token }, Customers, isLogin: true })
  // Somebody else's accounts must not stay: an approval page would decide with them.
  else takeOverAccounts(Customers)
}

/** The link brings one account. With his others, whose sessions may be over, he changes to their enterprises and decides on their bills. */
const learnOthers = async () => learnAccounts((await askForMember(getBelongEnterprisesApi, {}))?.Data?.Customers)

/** Trades the token of a link for a fresh one, signs its member in and goes on to the link's page. */
export function RedirectPage() {
  const page = usePage()
  const state = reactive({ failure: '', canRetry: false })

  function fail(failure: string, canRetry = false) {
    Object.assign(state, { failure, canRetry })
    Toast(failure)
  }

  async function exchange() {
    const { redirectPage } = page.query
    state.failure = redirectPage ? '' : badLink
    if (!redirectPage) return
    const [path = '', search = ''] = redirectPage.split(/\?(.*)/s)
    const query = parseQuery(search)
    const MemberId = query.approveMemberId || query.memberId || query.MemberId
    if (!MemberId || !Object.hasOwn(routes, path.replace(/^\//, ''))) return fail(badLink)

    const reply = await ask(getWechatMpTokenApi, { MemberId, Token: query.approveToken || query.token })
    if (currentPage() !== page) return
    if (!reply?.data || !GetResultState(reply)) return fail(failureText(reply ?? null, badLink), !reply)

    leaveChannel()
    signIn(MemberId, reply.data)
    void learnOthers()
    // His home hangs on both.
    void loadEdition()
    void getPointOpenStatus()
    const kept = Object.entries(query).filter(([key]) => key.toLowerCase() !== 'token' && key !== 'approveToken')
    redirectTo(asAddress(path), { ...Object.fromEntries(kept), [query.approveToken ? 'approveToken' : 'token']: reply.data })
  }
  onLoad(exchange)

  return reactive({ ...toRefs(state), exchange })
}
