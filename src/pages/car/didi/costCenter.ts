import { computed, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { isSameId } from '@/common/endpoint'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { $request } from '@/common/request'
import { rider } from '@/mixins/car/rider'
import { answerMixin } from '@/mixins/common/answer'
import { costCenterPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'

type CostCenter = NonNullable<DidiOrderParams['CostCenter']>
const noCostCenter: CostCenter = { CostCenterId: 0, CostCenterType: 1, CostCenterName: '' }
/** The type of a cost centre that the enterprise has fixed. */
const fixed = 4

/** The rider's cost centre: what the service proposes for the chosen applications, unless he has picked another under them. */
export function carCostCenter(host: { applyId(): string[], hasRow(): boolean, isAsked(): boolean }) {
  const { CustomerId } = rider()
  const proposal = answerMixin(
    () => host.isAsked() && host.hasRow() ? { PassengerList: [{ CustomerId, PassengerId: 0 }], ExternalIds: host.applyId() } : undefined,
    async (params) => {
      const { TravelerCostCenterList } = await $request({ apiName: GetCostCenter, params })
      const found = TravelerCostCenterList?.find(one => isSameId(one.CustomerId, CustomerId))?.CostCenterList?.[0]
      const { CostCenterId, CostCenterType, CostCenterName } = { ...noCostCenter, ...found }
      return { CostCenterId, CostCenterType, CostCenterName }
    },
  )
  const own = shallowRef<{ applyId: string, center: CostCenter }>()
  own.value = draft('costCenter', () => own.value)()
  const defaultCost = computed(() => proposal.value?.CostCenterType !== fixed)
  const held = () => defaultCost.value && own.value?.applyId === String(host.applyId()) ? own.value.center : proposal.value
  const costCenter = computed(() => (host.hasRow() && held()) || noCostCenter)

  function selectCostCenter() {
    if (!defaultCost.value) return
    const { CostCenterId: selectId, CostCenterName: selectName, CostCenterType: selectType } = costCenter.value
    open({ selectId, selectName, selectType, Id: String(host.applyId()), CustomerId })
  }

  const open = pickerPage(costCenterPicker, 'costCenter', ({ Id = '', selectId = 0, selectName = '', selectType = 1 }) =>
    (own.value = { applyId: Id, center: { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName } }))

  return { proposal, costCenter, defaultCost, selectCostCenter }
}
