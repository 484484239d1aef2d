import { computed, reactive, ref } from 'vue'
import { inChannel } from '@/common/channels'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import type { CostCenterFields } from '@/common/endpoints/orderForm/types'
import { $request } from '@/common/request'
import { answerMixin } from '@/mixins/common/answer'
import { costCenterPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { personKey } from '@/mixins/travellers/person'
import { turn } from '../entries'
import { passes } from '../passes'
import type { Applications } from './applications'
import type { Attribution } from './attribution'
import type { FormBase } from './formBase'
import { chargedCenters, isSameTraveller, noCostCenter, type OwnCenters, type TravelCostCenter } from './rules'

/** The cost centre of each traveller. A finance form has none. */
export function costCentersMixin(form: FormBase, applications: Applications, attribution: Attribution) {
  const own = ref<OwnCenters>({})
  const isCharged = () => !!form.isTravelBussiness && !form.isFinance && !inChannel('withoutCostCenters', form.isPlatformDistribution)
  const hasCostCenters = computed(() => form.isLoaded && !form.isChargedAsOne && isCharged() && !attribution.IsDiyProject)

  const costProposal = answerMixin(
    () => hasCostCenters.value && form.travellersOf().length
      ? {
          IsTravelBussiness: form.isTravelBussiness,
          PassengerList: form.travellersOf().map(({ CustomerId, Id }) => ({ CustomerId: CustomerId ?? '', PassengerId: Id })),
          ExternalIds: applications.applicationIds,
        }
      : undefined,
    params => $request({ apiName: GetCostCenter, params, config: { notNeedAbort: true } })
      .then(({ TravelerCostCenterList }) => TravelerCostCenterList ?? []),
    { row: '成本中心' },
  )
  const travelCostCenters = computed(() => hasCostCenters.value
    ? chargedCenters(form.travellersOf(), costProposal.value ?? [], own.value, costProposal.isUnderWay ? '' : undefined)
    : [])

  function selectTravelCostCenter({ isCanSelect, isSelect, Id, CustomerId, ...center }: TravelCostCenter) {
    if (!isCanSelect) return
    const held = { selectId: center.CostCenterId, selectName: center.CostCenterName, selectType: center.CostCenterType }
    open({ ...isSelect && held, Id: String(Id), CustomerId })
  }

  const open = pickerPage(costCenterPicker, 'travellerCenter', ({ Id, CustomerId, selectId = 0, selectName = '', selectType = 0 }) => {
    const traveller = form.travellersOf().find(isSameTraveller({ Id: Number(Id), CustomerId }))
    if (traveller) own.value[personKey(traveller)] = { CostCenterId: selectId, CostCenterName: selectName, CostCenterType: selectType }
  })

  form.keep('costCenters', () => own.value, chosen => void (own.value = chosen), turn.loaded, true)

  function checkCostCenters() {
    const entries = travelCostCenters.value
    return passes(!hasCostCenters.value || (entries.length && entries.every(({ isSelect }) => isSelect)), noCostCenter, '成本中心')
  }

  /** The travellers' list stands in the place of the order's one cost centre. */
  function costCenterFields(): CostCenterFields {
    if (!isCharged()) return form.isFinance ? { CostCenter: null } : {}
    if (hasCostCenters.value) {
      const CostCenterList = travelCostCenters.value.map(({ CostCenterId, CostCenterType, CostCenterName, CustomerId, Id, CustomerName }) =>
        ({ CostCenterId, CostCenterType, CostCenterName, CustomerId, PassengerId: Id, PassengerName: CustomerName }))
      return { CostCenter: null, CostCenterList }
    }
    const { selectId, selectType, selectName } = attribution.costCenter
    return { CostCenter: { CostCenterId: selectId ?? 0, CostCenterType: selectType ?? 0, CostCenterName: selectName ?? '' } }
  }

  return reactive({ costProposal, travelCostCenters, hasCostCenters, selectTravelCostCenter, checkCostCenters, costCenterFields })
}
export type CostCenters = ReturnType<typeof costCentersMixin>
