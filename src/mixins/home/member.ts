import { computed, ref } from 'vue'
import { currentPage, onLoad, pages, reLaunch, usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { untilKnown } from '@/common/members/answers'
import { CheckCustomerPhone } from '@/common/endpoints/member/profile'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { enterprisesOf } from '@/common/members/login'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { askForMember, GetResultState } from '@/common/request'
import { type Account, changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { memberRole } from '@/common/store/home'
import { resetSettingData } from '@/mixins/member/switchEnterprise'
import { initTripay } from './tripay'
import { getDepartmentList, getEnterpriseConfigs } from './enterprise'
import { getPublicConfigSetting } from './switches'

/** What the mixin asks of the home that uses it. */
export interface HomePage {
  /** Loads this home's own extra data; runs with every load. */
  load?(): void
  /** Called after a change of enterprise, to clear the page's data about the old one. */
  reset?(): void
  /** The page's tab bar. */
  footer?(): { init(): void, getCount(): void } | null | undefined
  /** The service has no phone number of the member. */
  notHasPhone?(): void
}

/** The member and his enterprise, as every home shows them. The home loads as soon as the phone has a network. */
export function homeMixin(page: HomePage = {}) {
  const store = useCommonStore()
  const home = usePage()
  const isEnterpriseListShown = ref(false)
  const isHasPhone = ref(false)

  onLoad(async () => {
    if (await phone.networkType() === 'none') await phone.networkBack()
    if (pages.includes(home)) appLoad()
  })

  function appLoad() {
    if (!GetSettings().isLogin) return
    void loadMember()
    void initTripay()
    void getEnterpriseConfigs()
    void getDepartmentList()
    void getPublicConfigSetting()
    page.load?.()
  }

  async function loadMember() {
    if (!await getCustomerIndexInfo()) return
    isHasPhone.value = !!GetSettings().IsHasPhone
    const footer = page.footer?.()
    footer?.init()
    footer?.getCount()
    const { ToPage, SinglePointLoginProductType } = GetSettings()
    if (ToPage || SinglePointLoginProductType) (await import('./signOnTarget')).toAppointPage()
  }

  /** Whether the service has the member's phone number. A home asks whenever it shows, until it has. */
  async function checkHasPhone() {
    if (isHasPhone.value || !GetSettings().isLogin || await phone.networkType() === 'none') return
    const reply = await askForMember(CheckCustomerPhone, {})
    if (!GetResultState(reply)) return
    const { IsHasPhone } = reply!.Data
    isHasPhone.value = IsHasPhone
    changeSettings({ IsHasPhone })
    if (!IsHasPhone) page.notHasPhone?.()
  }

  /** The list opens for a member of several enterprises only. */
  function showCheckEnterprise(isShown: boolean) {
    isEnterpriseListShown.value = isShown && enterprisesOf(GetSettings()).length > 1
  }

  /** Switches to another enterprise. If it has a points programme its own home opens, unless `stay` is set. */
  async function checkEnterprise(account: Account, stay = false) {
    resetSettingData(account)
    await untilKnown([getPointOpenStatus])
    if (GetSettings().isOpenBonusPoints && !stay && currentPage() === home) reLaunch('/pages/index3.0/index')
    page.reset?.()
    appLoad()
    showCheckEnterprise(false)
  }

  return {
    isLogin: computed(() => !!shownSettings.value.isLogin),
    companyName: computed(() => shownSettings.value.CompanyName ?? ''),
    companys: computed(() => enterprisesOf(shownSettings.value)),
    customerName: computed(() => shownSettings.value.MemberInfo?.CustomerName || shownSettings.value.MemberName || '请登录'),
    departmentName: computed(() => shownSettings.value.departmentName ?? ''),
    isManage: computed(() => shownSettings.value.IsManage === 1),
    isVeldraSale: memberRole(() => store.isVeldraSale),
    isVeldraOnwer: memberRole(() => store.isVeldraOnwer),
    needTravelForm: computed(() => store.needTravelFormVuex),
    isUserNewExpense: computed(() => !!shownSettings.value.IsUserNewExpense),
    isOpenBonusPoints: computed(() => !!shownSettings.value.isOpenBonusPoints),
    /** The expense module is open, as far as the service has not said otherwise. */
    showCostBill: computed(() => shownSettings.value.needTravelBill ?? true),
    isHasPhone,
    checkHasPhone,
    isEnterpriseListShown,
    showCheckEnterprise,
    checkEnterprise,
    appLoad,
  }
}
