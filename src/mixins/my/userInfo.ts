import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateTo, onLoad, reLaunch } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { CancelAccount, GetCustomerInfo, type Profile } from '@/common/endpoints/member/profile'
import { getLoginUserInfosApi, LoginOut, updateCustomerEnterpriseLoginApi } from '@/common/endpoints/signIn/login'
import { agrees, inform } from '@/common/feedback'
import { enterprisesOf } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { $request, ask, askForMember, GetResultState } from '@/common/request'
import { type Account, shownSettings, version } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { knownMixin } from '@/mixins/common/known'
import { submitMixin } from '@/mixins/common/pageRequests'

/** The member's profile, and what he can do with his account. Only the newer page switches between accounts. */
export function UserInfoPage({ isNewer }: { isNewer: boolean }) {
  const store = useCommonStore()
  const { submit } = submitMixin()
  const state = reactive({ WorkCodeList: [] as (Account & { WorkCode: string })[] })
  const profile = knownMixin(() => covering(() => $request({ apiName: GetCustomerInfo })))
  /** Until the service has told, the newer page shows what the app knows. */
  const Info = computed((): Profile => {
    const { MemberName, departmentName, CompanyName, phone } = shownSettings.value
    return profile.value ?? (isNewer ? { Name: MemberName, DepartmentName: departmentName, CompanyName, Phone: phone } : {})
  })

  async function getWorkCodes() {
    const reply = await askForMember(getLoginUserInfosApi, {})
    if (GetResultState(reply)) state.WorkCodeList = reply!.Data?.Customers ?? []
  }

  const load = () => Promise.all([profile.load(), isNewer && getWorkCodes()])
  onLoad(load)

  /** The switch has begun: requests carry the new account already. */
  function afterSwitch() {
    void ask(updateCustomerEnterpriseLoginApi, {})
    profile.forget()
    return load()
  }

  async function cancelAccount() {
    if (!await submit(() => $request({ apiName: CancelAccount }))) return
    await inform('您的账号已经提交注销，后续会有客服人员联系您，为您处理注销账号后续工作，请您耐心等待。')
  }

  async function logOut() {
    const confirm = await agrees('是否确认退出登录？', '确认')
    if (!confirm) return
    await submit(async () => {
      await $request({ apiName: LoginOut })
      // First, since no page waits for who leaves by himself.
      reLaunch('/pages/loginAndRegister/login/login')
      setCustomerNull()
    })
  }

  const showWebPage = (url: string) => navigateTo('/pages/index/iframeWeb', { url })

  return reactive({
    ...toRefs(state),
    Info,
    profile,
    isNewer,
    Version: version,
    filingInfo: computed(() => isNewer ? store.enterpriseInfo.filingInfo : deployment.filingNumber),
    companys: computed(() => isNewer ? enterprisesOf(shownSettings.value) : []),
    hasWorkCodes: computed(() => state.WorkCodeList.length > 1 && !!Info.value.WorkCode),
    afterSwitch,
    cancelAccount,
    logOut,
    changePassword: () => navigateTo('/pages/my/modifyPsd/modifyPsd'),
    showPrivacyPolicy: () => showWebPage(`${deployment.agreementUrl}#/pages/zorvel/privacyPolicy`),
    showFilingRegister: () => showWebPage(deployment.filingRegisterUrl),
  })
}
