import { computed, reactive } from 'vue'
import { onEvent } from '@/kit/events'
import { onLoad, onShow } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import { inChannel } from '@/common/channels'
import { type CustomerData, GetCustomerIndexInfo } from '@/common/endpoints/member/profile'
import { succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'
import { bindingsMixin } from './bindings'
import { budgetMixin } from './budget'
import { type EntryKey, openEntry } from './entries'

interface Generation {
  /** It follows a switch of the enterprise, and leads to the newer pages. */
  isNewest?: boolean
  /** Asks for the page's own figures, and forgets them when another account has taken over. */
  loadFigures?(): Promise<unknown>
  resetFigures?(): void
}

/** What the three My pages have in common. */
export function myPageMixin({ isNewest = false, loadFigures, resetFigures }: Generation = {}) {
  const bindings = bindingsMixin()
  const budget = budgetMixin()
  const customer = knownMixin<CustomerData>(async () => succeeded(await askForMember(GetCustomerIndexInfo, { IsMyPage: true })))
  const popups = reactive({ zhye: false, ysed: false, monthlyCost: false })

  const signedIn = () => GetSettings().MemberInfo?.MemberId
  const thisMonth = () => dateHelper.getCurrentTime('YYYY-MM')
  let shownMember = signedIn()
  let shownMonth = thisMonth()

  function init() {
    if (shownMember !== signedIn()) {
      customer.forget()
      resetFigures?.()
    }
    shownMember = signedIn()
    shownMonth = thisMonth()
    return Promise.all([customer.load(), bindings.load(), loadFigures?.()])
  }
  onLoad(init)
  // A switch whose news has not come, or a sign-out, must not leave the other account's figures standing, nor a new month the last one's.
  onShow(() => (shownMember !== signedIn() || shownMonth !== thisMonth()) && init())
  if (isNewest) onEvent('refershData', init)

  async function checkItem(key: EntryKey) {
    if (key !== 'ysed' && key !== 'zhye') return openEntry(key, isNewest)
    popups[key] = true
    if (key === 'ysed') await budget.getBudgetData()
  }

  return {
    customer,
    bindings,
    budget,
    popups,
    /** The service's word, until then the stored one. */
    isManage: computed(() => !!(customer.value?.CustomerInfo?.IsManager ?? shownSettings.value.IsManage)),
    balance: computed(() => customer.value?.CustomerInfo?.AccountBalance ?? 0),
    needFooter: !inChannel('ownPageWithoutTabbar'),
    checkItem,
  }
}
