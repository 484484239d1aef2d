import { computed, reactive, toRefs } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { openHome } from '@/common/app'
import { $dataManager } from '@/common/dataManager'
import { updateCustomerEnterpriseLoginApi } from '@/common/endpoints/signIn/login'
import { getMemberByCodeApi, type OfficialAccountVisitor, unBindMemberApi } from '@/common/endpoints/signIn/officialAccount'
import { noteMember } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { $request, ask } from '@/common/request'
import { type Account, SetSettings } from '@/common/settings'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { switchEnterprise } from '@/mixins/member/switchEnterprise'
import { knowVisitor } from '@/mixins/signIn/officialAccount'

const success = 'icon-[tabler--circle-check-filled] text-ok'
const information = 'icon-[tabler--info-circle-filled] text-brand'

/** The accounts bound to a visitor of the WeChat official account: he signs in with one, or unbinds them all. */
export function WechatBindPage() {
  /** 1 after a binding, 2 to unbind */
  const pageType = Number(usePage().query.pageType)
  const handedToken = $dataManager.getOnceMemoryData<string>('token') ?? ''
  const state = reactive({ isUnbound: false })
  let visitor: OfficialAccountVisitor = {}

  const { content, failure, load } = openingMixin(async (): Promise<Account[]> => {
    if (!await knowVisitor()) return new Promise<never>(() => {})
    visitor = await $dataManager.getCacheData('_wx_gzh_') ?? {}
    const { data } = await $request({ apiName: getMemberByCodeApi, params: { code: visitor.code ?? '' } })
      .catch(error => Promise.reject(error && { Msg: '当前会话已过期，请重新进入' }))
    const { bindMemberList = [], ...known } = data
    visitor = { ...visitor, ...Object.fromEntries(Object.entries(known).filter(([, value]) => value)) }
    await $dataManager.setCacheData('_wx_gzh_', visitor)
    return bindMemberList.map(({ enterpriseId, enterpriseName, memberId, memberName, token }) => ({
      EnterpriseId: enterpriseId,
      EnterpriseName: enterpriseName,
      MemberId: memberId,
      MemberName: memberName,
      Token: token || handedToken,
    }))
  })
  const bindList = computed(() => content.value ?? [])
  /** 1 bound, 2 not or no longer */
  const bindState = computed(() => bindList.value.length && !state.isUnbound ? 1 : 2)

  const message = computed((): { icon?: string, title?: string, subtitle?: string, heading?: string } | undefined => {
    if (pageType === 1) return { icon: success, title: '账号绑定成功', subtitle: '您现在可以到微信继续使用Norvant服务', heading: '当前微信号已绑定以下账号' }
    if (!content.value) return undefined
    if (!bindList.value.length) return { icon: information, title: '暂未绑定账号', subtitle: '您暂未绑定Norvant账号，无需解绑' }
    if (bindState.value === 1) return { heading: '当前绑定Norvant账号' }
    return { icon: success, title: '账号解绑成功', heading: '同时解绑以下所有Norvant账号' }
  })

  function handleLogin(account: Account) {
    switchEnterprise(account, bindList.value)
    void ask(updateCustomerEnterpriseLoginApi, {})
    openHome(navigateTo)
  }

  const { submit } = submitMixin()
  const handleUnbind = () => submit(async () => {
    const { appId, openId } = visitor
    const isSomebodyElse = noteMember()
    await $request({ apiName: unBindMemberApi, params: { appId, openId } })
    state.isUnbound = true
    if (isSomebodyElse()) return
    // No account is bound any more, so sign out.
    setCustomerNull()
    SetSettings({})
  }, '解绑中...')

  return reactive({ ...toRefs(state), pageType, bindList, bindState, message, failure, load, handleLogin, handleUnbind })
}
