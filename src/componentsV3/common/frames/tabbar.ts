import { computed, ref, watch } from 'vue'
import { navigateTo, reLaunch } from '@/kit/page'
import { isEdition, isSpecialPlat } from '@/common/addresses'
import { openHome, whenHomeKnown } from '@/common/app'
import { openCustomerService } from '@/common/customerService'
import { inChannel } from '@/common/channels'
import { GetToDoApproveListSummary } from '@/common/endpoints/approval/lists'
import { getReadFlagApi } from '@/common/endpoints/orders/trips'
import { globalData } from '@/common/globalData'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { memberRole } from '@/common/store/home'

interface Tab {
  key: string
  text: string
  icon: string
  /** For the hotel group's sales staff only, or for everybody else. */
  isForSales?: boolean
  open?(): unknown
}

const allTabs: Tab[] = [
  { key: 'home', text: '首页', icon: 'icon-[tabler--home]', open: () => openHome() },
  {
    key: 'approval',
    text: '审批',
    icon: 'icon-[tabler--file-check]',
    isForSales: false,
    open: () => whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) =>
      reLaunch(IsUserNewExpense ? '/pages/expenseControl/approve/index/index' : '/pages/order3.0/approvalList')),
  },
  { key: 'onlineService', text: '出行管家', icon: 'icon-[tabler--headset]', isForSales: true, open: () => openCustomerService() },
  // Its button is the help button.
  { key: 'feedback', text: '出行管家', icon: 'icon-[tabler--headset]', isForSales: false },
  {
    key: 'changeEnterprise',
    text: '切换企业',
    icon: 'icon-[tabler--building]',
    isForSales: true,
    open: () => navigateTo('/pages/index3.0/veldra/changeEnterprise', { changeEnterprise: 1 }),
  },
  { key: 'order', text: '行程', icon: 'icon-[tabler--briefcase]', open: () => reLaunch('/pages/order3.0/triplist') },
  {
    key: 'my',
    text: '我的',
    icon: 'icon-[tabler--user]',
    open: () => whenHomeKnown(({ isOpenBonusPoints }) =>
      reLaunch(isEdition('veldra') || isOpenBonusPoints ? '/pages/my2.0/index/integral' : '/pages/my/index/index')),
  },
]

/** The tab bar's logic: switching between the main pages, and their red dots. */
export function tabbar() {
  const store = useCommonStore()
  const showFooter = !inChannel('withoutTabbar')
  const waitHandleCount = ref(globalData.waitHandleCount)

  const isVeldraSale = memberRole(() => store.isVeldraSale)
  const tabs = computed(() => allTabs.filter(({ isForSales }) => isForSales === undefined || isForSales === !!isVeldraSale.value))
  /** What a tab's red dot stands for. */
  const news = computed((): Partial<Record<string, string>> => ({
    ...(shownSettings.value.IsApprover && Number(waitHandleCount.value) > 0 && { approval: '有待审批' }),
    ...(store.hasErrorOrderCount > 0 && { order: '有异常订单' }),
  }))

  /** A user who is not signed in has to sign in first. */
  function init() {
    if (showFooter && !GetSettings().isLogin && !isSpecialPlat()) navigateTo('/pages/loginAndRegister/login/login', { isindex: 1 })
  }

  /** Approvals that wait for the member. */
  async function getCount() {
    const { isLogin, IsApprover } = GetSettings()
    if (!showFooter || !isLogin || !IsApprover) return
    const reply = await askForMember(GetToDoApproveListSummary, {})
    if (GetResultState(reply)) waitHandleCount.value = globalData.waitHandleCount = String(reply!.Data.DataCount)
  }

  async function getErrorOrderCount() {
    if (!showFooter || !GetSettings().isLogin) return
    const reply = await askForMember(getReadFlagApi, {})
    if (GetResultState(reply)) store.setHasErrorOrderCount(reply!.Data ?? 0)
  }

  // Another of his accounts, which may only now be known to approve, has its own.
  watch([() => shownSettings.value.MemberInfo?.MemberId, () => shownSettings.value.IsApprover], ([memberId], [before]) => {
    if (memberId !== before) waitHandleCount.value = globalData.waitHandleCount = ''
    void getCount()
    void getErrorOrderCount()
  })

  return { showFooter, tabs, news, init, getCount, getErrorOrderCount }
}
