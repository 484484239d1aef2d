import { computed, reactive, ref, type Ref } from 'vue'
import { onHide } from '@/kit/page'
import { Loading } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { type ShownApplication, useHomeStore } from '@/common/store/home'
import { bookingSearchMixin } from '@/mixins/search/bookingSearch'
import { getApplicationsFor } from '@/mixins/home/applications'

/** The travel application under which a search is made: a chosen one fills the search with its places and days. */
export function applyDetail(productType: number, processInstanceId: Ref<string>, searchFilled: () => void) {
  const common = useCommonStore()
  const { getAreaByProcessInstanceCode } = bookingSearchMixin({ productType, setApplyShowData: searchFilled })

  const productExtendOrderList = ref<ShownApplication[]>([])
  const isKnown = ref(!GetSettings().isLogin)
  const hasFailed = ref(false)
  const billDetail = computed(() =>
    productExtendOrderList.value.find(({ ProcessInstanceId }) => ProcessInstanceId === processInstanceId.value))

  // False after a visit to another page, where the user may have chosen a destination.
  let isUntouched = true
  onHide(() => (isUntouched = false))

  async function init() {
    if (!GetSettings().isLogin) return
    const known = useHomeStore().extendOrderList?.some(({ ProductType }) => ProductType === productType)
    const applications = known ? useHomeStore().extendOrderList : await getApplicationsFor(productType)
    isKnown.value = true
    hasFailed.value = !applications
    productExtendOrderList.value = (applications ?? []).filter(({ ProductType }) => !ProductType || ProductType === productType)
    const [only, second] = productExtendOrderList.value
    if (only && !second && !billDetail.value && isUntouched) await selectApplyCallback(only)
  }

  async function selectApplyCallback({ ProcessInstanceId }: Pick<ShownApplication, 'ProcessInstanceId'>) {
    // Blocks the page, because a city chosen during the request would be overwritten.
    Loading()
    const isFilled = await getAreaByProcessInstanceCode(productType, false, ProcessInstanceId)
    // Else the search would not be what its chip says.
    if (isFilled) processInstanceId.value = ProcessInstanceId
  }

  return reactive({
    productExtendOrderList,
    isKnown,
    hasFailed,
    billDetail,
    canChange: computed(() => common.travelBillCanChange),
    init,
    selectApplyCallback,
    deleteApply: () => void (processInstanceId.value = ''),
  })
}
