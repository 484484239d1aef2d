import { computed, reactive, ref, type Ref, watch } from 'vue'
import { covering } from '@/kit/cover'
import { asLeft } from '@/kit/draft'
import { type OpenPage, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { tellRefusal } from '@/common/refusals'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { type ShownApplication, useHomeStore } from '@/common/store/home'
import { fillFromApplication } from '@/mixins/search/bookingSearch'
import { isSearchInUse, lateAnswers } from '@/mixins/search/lateAnswers'
import { getApplicationsFor } from '@/mixins/home/applications'

type Named = Pick<ShownApplication, 'ProcessInstanceId'> & Partial<Pick<ShownApplication, 'BusinessTripReason' | 'BusinessNo'>>
type Shown = Named & { TravelList?: ShownApplication['TravelList'] }
const chosenOn = new WeakMap<OpenPage, Record<string, Named>>()

/** By id, so that a row which is drawn anew or after a reload names its application at once, and also where the list doesn't come. */
function namesOf(page: OpenPage) {
  let names = chosenOn.get(page)
  if (!names) chosenOn.set(page, names = asLeft<Record<string, Named>>({}, 'chosenApplications'))
  return names
}

/** The travel application under which a search is made: a chosen one fills the search with its places and days. */
export function applyDetail(productType: number, processInstanceId: Ref<string | undefined>, searchFilled: (isAbroad: boolean) => void) {
  const common = useCommonStore()
  const form = usePage()
  const late = lateAnswers()

  const productExtendOrderList = ref<ShownApplication[]>([])
  const hasFailed = ref(false)
  const names = namesOf(form)
  const listed = computed(() =>
    productExtendOrderList.value.find(({ ProcessInstanceId }) => isSameId(ProcessInstanceId, processInstanceId.value)))
  const keepName = ({ ProcessInstanceId, BusinessTripReason, BusinessNo }: Named) =>
    void (names[ProcessInstanceId] = { ProcessInstanceId, BusinessTripReason, BusinessNo })
  watch(listed, application => application && keepName(application), { flush: 'sync' })
  const billDetail = computed((): Shown | undefined => listed.value ?? names[processInstanceId.value ?? ''])

  const opened = late.begin(productType)
  let loading: Promise<void> | undefined
  const isLoading = ref(false)
  function init() {
    isLoading.value = true
    return loading ??= load().finally(() => {
      loading = undefined
      isLoading.value = false
    })
  }

  async function load() {
    if (!GetSettings().isLogin) return
    const known = useHomeStore().extendOrderList?.some(({ ProductType }) => ProductType === productType)
    const applications = known ? useHomeStore().extendOrderList : await getApplicationsFor(productType)
    hasFailed.value = !applications
    productExtendOrderList.value = (applications ?? []).filter(({ ProductType }) => !ProductType || ProductType === productType)
    // Revoked since, or used up: what no row shows is not searched under.
    if (applications && processInstanceId.value && !listed.value) processInstanceId.value = ''
    const [only, second] = productExtendOrderList.value
    if (!only || second || processInstanceId.value !== undefined) return
    // He has picked for himself, which stands, also after a reload.
    if (!opened.isUntouched()) processInstanceId.value = ''
    else if (form.isShown) await selectApplyCallback(only, opened)
  }

  async function selectApplyCallback(application: Named, answer = late.begin(productType)) {
    const { ProcessInstanceId } = application
    // Blocks the page, because a city chosen during the request would be overwritten.
    const filling = await covering(() => fillFromApplication(answer, productType, ProcessInstanceId))
    if (!filling || isSearchInUse(form)) return
    // Without its places, the search would not be what its chip says.
    if (filling.refusal !== undefined) return tellRefusal(filling.refusal)
    // The form of the other side may take it over.
    keepName(application)
    processInstanceId.value = ProcessInstanceId
    if (filling.isAbroad !== undefined) searchFilled(filling.isAbroad)
  }

  return reactive({
    productExtendOrderList,
    hasFailed,
    isLoading,
    billDetail,
    canChange: computed(() => common.travelBillCanChange),
    init,
    selectApplyCallback,
    deleteApply: () => void (processInstanceId.value = ''),
  })
}
