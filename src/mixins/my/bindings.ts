import { computed, reactive, shallowRef } from 'vue'
import { currentPage, navigateTo, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { $dataManager } from '@/common/dataManager'
import { type Banner, GetBannerList } from '@/common/endpoints/home/notices'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { getBindList, type SupplierEntry } from '@/common/members/supplierBind'
import { knownMixin } from '@/mixins/common/known'
import { openDailog } from '@/mixins/home/dailog'

/** Each of his accounts has its own. */
const cacheKey = () => `MEMBERBINDINGLIST${GetSettings().MemberInfo?.MemberId}`

async function askSuppliers() {
  const key = cacheKey()
  const suppliers = await getBindList()
  await $dataManager.setCacheData(key, suppliers)
  return suppliers
}

/** Fetches the memberships ahead, so that the My page shows them at once. */
export const preloadBindings = () => askSuppliers().catch(() => {})

/** The member's memberships at suppliers, and the invitation to his enterprise to sign with Huazhu. */
export function bindingsMixin() {
  /** Of the last visit; they stand for those that have not come. */
  const lastSeen = shallowRef<SupplierEntry[]>()
  const page = usePage()
  const bindings = knownMixin(async () => {
    const [suppliers, notices] = await Promise.all([askSuppliers(), askForMember(GetBannerList, {})]).catch((refusal) => {
      if (lastSeen.value && currentPage() === page) Toast(refusalText(refusal, ''))
      throw refusal
    })
    const banners: Banner[] = (GetResultState(notices) && notices?.Result) || []
    return { suppliers, sign: banners.find(({ Type, IsShow }) => Type === 'huazhubanner_company' && IsShow) }
  })

  async function load() {
    lastSeen.value = await $dataManager.getCacheData(cacheKey())
    return bindings.load()
  }

  const supplierBindList = computed(() => bindings.value?.suppliers ?? lastSeen.value ?? [])
  const supplierSign = computed(() => bindings.value?.sign)
  const isKnown = computed(() => !!bindings.value || !!lastSeen.value)

  function sign() {
    if (supplierSign.value?.IsCanOperation) navigateTo('/pages/home/huazhu/enterpriseRegister')
    else openDailog(supplierSign.value?.BannerTip)
  }

  return reactive({
    supplierBindList,
    supplierSign,
    isKnown,
    failure: computed(() => isKnown.value ? undefined : bindings.failure),
    /** Who had none at the last visit finds no section, and none that goes away under his finger. */
    isShown: computed(() => !inChannel('withoutBinding')
      && (!lastSeen.value || supplierBindList.value.length > 0 || !!supplierSign.value)),
    load,
    sign,
  })
}
export type Bindings = ReturnType<typeof bindingsMixin>
