import { reactive, toRefs } from 'vue'
import { currentPage, navigateBack, onShow, usePage } from '@/kit/page'
import { type RuleGroup, SyncApprovalInfo } from '@/common/endpoints/car/didi'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { didiOrderMixin } from '@/mixins/car/order/didiOrder'
import { rideAtHand } from '@/mixins/car/rideRecord'
import { submitMixin } from '@/mixins/common/pageRequests'
import { underWayMixin } from '@/mixins/orderForm/submission'

/** The rules that DiDi makes of a travel application, city by city; the order goes out under one of them. */
export function CheckUseTypePage() {
  const page = usePage()
  const { submit } = submitMixin()
  const { createDidiOrder } = didiOrderMixin()
  underWayMixin(productTypeConfig.car)
  const state = reactive({ cityList: [] as RuleGroup[], approvalId: '', isLoaded: false })
  let submitParam = rideAtHand().tcCarParams

  async function getCityList() {
    const { RegulationId, ExternalBusinessOrderIds } = submitParam!
    const { Data } = await $request({ apiName: SyncApprovalInfo, params: { RegulationId, ExternalBusinessOrderIds } })
    Object.assign(state, { cityList: Data?.RuleGroups ?? [], approvalId: Data?.ApprovalId ?? '', isLoaded: true })
  }

  onShow(async () => {
    submitParam = rideAtHand().tcCarParams
    if (!submitParam) return void (state.isLoaded = true)
    await submit(getCityList).catch((error) => {
      if (currentPage() !== page) return
      navigateBack()
      tellRefusal(error)
    })
  })

  const submitOrder = (RuleId: string) => createDidiOrder({ ...submitParam!, DdApprovalInfo: { ApprovalId: state.approvalId, RuleId } })

  return reactive({ ...toRefs(state), submitOrder })
}
