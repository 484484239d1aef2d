import { computed, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onShow } from '@/kit/page'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { $request } from '@/common/request'
import { changeSettings, takeSetting } from '@/common/settings'
import { rider } from '@/mixins/car/rider'
import { answerMixin } from '@/mixins/common/answer'

type CostCenter = NonNullable<DidiOrderParams['CostCenter']>
const noCostCenter: CostCenter = { CostCenterId: 0, CostCenterType: 1, CostCenterName: '' }
/** The type of a cost centre that the enterprise has fixed. */
const fixed = 4

/** The rider's cost centre: what the service proposes for the chosen applications, unless he has picked another under them. */
export function carCostCenter(host: { applyId(): string[], isAsked(): boolean }) {
  const { CustomerId } = rider()
  const proposal = answerMixin(
    () => host.isAsked() ? { PassengerList: [{ CustomerId, PassengerId: 0 }], ExternalIds: host.applyId() } : undefined,
    async (params) => {
      const { TravelerCostCenterList } = await $request({ apiName: GetCostCenter, params })
      const found = TravelerCostCenterList?.find(one => one.CustomerId === CustomerId)?.CostCenterList?.[0]
      const { CostCenterId, CostCenterType, CostCenterName } = { ...noCostCenter, ...found }
      return { CostCenterId, CostCenterType, CostCenterName }
    },
  )
  const own = shallowRef<{ applyId: string, center: CostCenter }>()
  own.value = draft('costCenter', () => own.value)()
  const defaultCost = computed(() => proposal.value?.CostCenterType !== fixed)
  const costCenter = computed(() =>
    (defaultCost.value && own.value?.applyId === String(host.applyId()) ? own.value.center : proposal.value) ?? noCostCenter)
  /** The applications under which he picks one. */
  let pickingFor: string | undefined
  pickingFor = draft('pickingFor', () => pickingFor)()

  function selectCostCenter() {
    if (!defaultCost.value) return
    const { CostCenterId: selectId, CostCenterName: selectName, CostCenterType: selectType } = costCenter.value
    const line = selectId ? { Id: `${selectId}`, selectId, selectName, selectType } : { Id: '', selectId: 0, selectName: '', selectType: 0 }
    pickingFor = String(host.applyId())
    changeSettings({ travelCost: { ...line, CustomerId } })
    navigateTo('/components/costCenterNew', { Id: selectId || CustomerId })
  }

  function takeCostCenter() {
    if (pickingFor === undefined) return
    const applyId = pickingFor
    pickingFor = undefined
    changeSettings({ isCostcenterBack: false })
    const { selectId = 0, selectName, selectType = 1 } = takeSetting('travelCost') ?? {}
    const center = { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName ?? '' }
    if (selectName) own.value = { applyId, center }
  }
  // After a reload under the picker at once: the form's load drops what lies there.
  takeCostCenter()
  onShow(takeCostCenter)

  return { proposal, costCenter, defaultCost, selectCostCenter }
}
