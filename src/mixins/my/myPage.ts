import { computed, reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { onLoad, onShow } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { type CustomerData, GetCustomerIndexInfo } from '@/common/endpoints/member/profile'
import { Loading } from '@/common/feedback'
import { isPlatformDistribution } from '@/common/members/login'
import { tellFailure } from '@/common/refusals'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { loadingMixin } from '@/mixins/common/pageRequests'
import { bindingsMixin } from './bindings'
import { budgetMixin } from './budget'
import { type EntryKey, openEntry } from './entries'

interface Generation {
  /** It follows a switch of the enterprise, shows the cached bindings first, and leads to the newer pages. */
  isNewest?: boolean
  /** Asks for the page's own figures, and forgets them when another account has taken over. */
  loadFigures?(): Promise<unknown>
  resetFigures?(): void
}

/** What the three My pages have in common. */
export function myPageMixin({ isNewest = false, loadFigures, resetFigures }: Generation = {}) {
  const { hideLoading } = loadingMixin()
  const bindings = bindingsMixin({ isCached: isNewest })
  const budget = budgetMixin()
  const state = reactive({ CustomerData: {} as CustomerData })
  const popups = reactive({ zhye: false, ysed: false, monthlyCost: false })

  const signedIn = () => GetSettings().MemberInfo?.MemberId
  let shownMember = signedIn()

  function init() {
    if (shownMember !== signedIn()) {
      state.CustomerData = {}
      resetFigures?.()
    }
    shownMember = signedIn()
    return Promise.all([getMyData(), bindings.load(), loadFigures?.()])
  }
  onLoad(init)
  // A switch whose news has not come, or a sign-out, must not leave the other account's figures standing.
  onShow(() => shownMember !== signedIn() && init())
  if (isNewest) onEvent('refershData', init)

  async function getMyData() {
    const member = shownMember
    Loading()
    const reply = await askForMember(GetCustomerIndexInfo, { IsMyPage: true })
    if (member !== signedIn()) return
    hideLoading()
    if (GetResultState(reply)) state.CustomerData = reply!
    else tellFailure(reply)
  }

  async function checkItem(key: EntryKey) {
    if (key === 'ysed') await budget.getBudgetData()
    if (key === 'ysed' || key === 'zhye') popups[key] = true
    else await openEntry(key, isNewest)
  }

  return {
    ...toRefs(state),
    bindings,
    budget,
    popups,
    /** The service's word, until then the stored one. */
    isManage: computed(() => !!(state.CustomerData.CustomerInfo?.IsManager ?? shownSettings.value.IsManage)),
    balance: computed(() => state.CustomerData.CustomerInfo?.AccountBalance ?? 0),
    needFooter: isPlatformDistribution() !== deployment.noFooterRefId,
    checkItem,
  }
}
