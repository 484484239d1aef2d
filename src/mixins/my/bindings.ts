import { computed, reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { type Banner, GetBannerList } from '@/common/endpoints/home/notices'
import { isPlatformDistribution } from '@/common/members/login'
import { askForMember, GetResultState } from '@/common/request'
import { getBindList, type SupplierEntry } from '@/common/members/supplierBind'
import { openDailog } from '@/mixins/home/dailog'

const cacheKey = 'MEMBERBINDINGLIST'
const channelWithoutBinding = 158

/** Fetches the memberships ahead, so that the My page shows them at once. */
export async function preloadBindings() {
  await $dataManager.setCacheData(cacheKey, await getBindList() ?? [])
}

/** The member's memberships at suppliers, and the invitation to his enterprise to sign with Huazhu. */
export function bindingsMixin({ isCached = false } = {}) {
  const state = reactive({ supplierBindList: [] as SupplierEntry[], supplierSign: undefined as Banner | undefined })
  let latest = 0

  async function load() {
    const run = ++latest
    if (isCached) state.supplierBindList = await $dataManager.getCacheData<SupplierEntry[]>(cacheKey) ?? []
    const list = await getBindList()
    if (!list || run !== latest) return
    state.supplierBindList = list
    if (isCached) await $dataManager.setCacheData(cacheKey, list)
    const reply = await askForMember(GetBannerList, {})
    if (GetResultState(reply)) state.supplierSign = reply!.Result?.find(({ Type, IsShow }) => Type === 'huazhubanner_company' && IsShow)
  }

  function sign() {
    if (state.supplierSign?.IsCanOperation) navigateTo('/pages/home/huazhu/enterpriseRegister')
    else openDailog(state.supplierSign?.BannerTip)
  }

  const isShown = computed(() =>
    (state.supplierBindList.length > 0 || !!state.supplierSign) && Number(isPlatformDistribution()) !== channelWithoutBinding)

  return reactive({ ...toRefs(state), isShown, load, sign })
}
export type Bindings = ReturnType<typeof bindingsMixin>
