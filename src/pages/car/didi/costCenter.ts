import { computed, ref, shallowRef } from 'vue'
import { navigateTo, onShow, pages, usePage } from '@/kit/page'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import { failureText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, takeSetting } from '@/common/settings'
import { lateDraft } from '@/mixins/car/lateDraft'
import { rider } from '@/mixins/car/rider'

export const noCostCenter = { CostCenterId: 0, CostCenterType: 1, CostCenterName: '请选择成本中心' }
/** The type of a cost centre that the enterprise has fixed. */
const fixed = 4

/** The rider's cost centre: the service's proposal for the chosen applications, until he picks another. */
export function carCostCenter(applyId: () => string[]) {
  const page = usePage()
  const { CustomerId } = rider()
  const costCenter = shallowRef(noCostCenter)
  const costFailure = ref<string>()
  const defaultCost = computed(() => costCenter.value.CostCenterType !== fixed)
  let loads = 0
  let isPicking = false
  const takeKept = lateDraft('costCenter', () => costCenter.value.CostCenterId ? costCenter.value : undefined)

  async function getCarCostCenter() {
    const run = ++loads
    const reply = await ask(GetCostCenter, { PassengerList: [{ CustomerId, PassengerId: 0 }], ExternalIds: applyId() })
    if (run !== loads || !pages.includes(page)) return
    costFailure.value = GetResultState(reply) ? undefined : failureText(reply ?? null)
    // The proposal for other applications does not count.
    if (costFailure.value) return void (costCenter.value = noCostCenter)
    const found = reply?.TravelerCostCenterList?.find(one => one.CustomerId === CustomerId)?.CostCenterList?.[0]
    const { CostCenterId, CostCenterType, CostCenterName } = { ...noCostCenter, ...found, ...takeKept() }
    costCenter.value = { CostCenterId, CostCenterType, CostCenterName }
  }

  function selectCostCenter() {
    if (!defaultCost.value) return
    const { CostCenterId: selectId, CostCenterName: selectName, CostCenterType: selectType } = costCenter.value
    const line = selectId ? { Id: `${selectId}`, selectId, selectName, selectType } : { Id: '', selectId: 0, selectName: '', selectType: 0 }
    isPicking = true
    changeSettings({ travelCost: { ...line, CustomerId } })
    navigateTo('/components/costCenterNew', { Id: selectId || CustomerId })
  }

  onShow(() => {
    if (!isPicking) return
    isPicking = false
    changeSettings({ isCostcenterBack: false })
    const { selectId = 0, selectName, selectType = 1 } = takeSetting('travelCost') ?? {}
    if (!selectName) return
    loads++
    costFailure.value = undefined
    costCenter.value = { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName }
  })

  return { costCenter, costFailure, defaultCost, getCarCostCenter, selectCostCenter }
}
