import { computed, reactive, ref } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import type { CostCenterFields } from '@/common/endpoints/orderForm/types'
import { productTypeConfig } from '@/common/products'
import { changeSettings, takeSetting } from '@/common/settings'
import { turn } from '../entries'
import { passes } from '../passes'
import type { Applications } from './applications'
import type { Attribution } from './attribution'
import type { FormBase } from './formBase'
import { type CostBearer, isSameTraveller, noCostCenter, type TravelCostCenter, validateCost } from './rules'

/** The cost centre of each passenger. A finance form has none: its `travelCost` is the project centre. */
export function costCentersMixin(form: FormBase, applications: Applications, attribution: Attribution) {
  const travelCostCenters = ref<TravelCostCenter[]>([])
  const isCharged = () => !!form.isTravelBussiness && !form.isFinance && !inChannel('withoutCostCenters', form.isPlatformDistribution)
  const hasCostCenters = computed(() => isCharged() && !attribution.IsDiyProject)

  function clearCostCenters() {
    form.dropCheck('costCenters')
    travelCostCenters.value = []
  }

  /** Without passengers, for those who have an entry. */
  async function getCostCenter(passengers: CostBearer[] = travelCostCenters.value): Promise<void> {
    if (!isCharged() || !passengers.length || (attribution.IsDiyProject && form.productType !== productTypeConfig.hotel)) return
    const PassengerList = passengers.map(({ CustomerId, Id }) => ({ CustomerId: CustomerId ?? '', PassengerId: Id }))
    const params = { PassengerList, ExternalIds: applications.applicationIds }
    const reply = await form.verify('costCenters', GetCostCenter, params, { retry: () => getCostCenter(passengers) })
    if (reply) travelCostCenters.value = validateCost(passengers, reply.TravelerCostCenterList ?? [], travelCostCenters.value)
  }

  function selectTravelCostCenter({ isCanSelect, isSelect, Id, CustomerId, ...center }: TravelCostCenter) {
    if (!isCanSelect) return
    const held = { Id: String(Id), selectId: center.CostCenterId, selectName: center.CostCenterName, selectType: center.CostCenterType }
    changeSettings({ travelCost: { ...isSelect ? held : { Id: '', selectId: 0, selectName: '', selectType: 0 }, CustomerId } })
    navigateTo('/components/costCenterNew', { Id })
  }

  function initCostFromCache() {
    if (!isCharged()) return
    const { Id, CustomerId, selectId = 0, selectName, selectType = 0 } = takeSetting('travelCost') ?? {}
    const entry = Id && selectName && travelCostCenters.value.find(isSameTraveller({ Id: Number(Id), CustomerId }))
    if (entry) Object.assign(entry, { CostCenterId: selectId, CostCenterName: selectName, CostCenterType: selectType, isSelect: true })
  }
  onShow(initCostFromCache)

  form.keep('costCenters', () => travelCostCenters.value.filter(({ isSelect, isCanSelect }) => isSelect && isCanSelect), (chosen) => {
    travelCostCenters.value = travelCostCenters.value.map(entry => (entry.isCanSelect && chosen.find(isSameTraveller(entry))) || entry)
  }, turn.checked)

  function checkCostCenters() {
    const entries = travelCostCenters.value
    const isComplete = entries.length && entries.every(({ isSelect, CostCenterName }) => isSelect && CostCenterName)
    return passes(!hasCostCenters.value || isComplete, noCostCenter, '成本中心')
  }

  /** The passengers' list stands in the place of the order's one cost centre. */
  function costCenterFields(): CostCenterFields {
    if (!isCharged()) return form.isFinance ? { CostCenter: null } : {}
    if (hasCostCenters.value && travelCostCenters.value.length) {
      const CostCenterList = travelCostCenters.value.map(({ CostCenterId, CostCenterType, CostCenterName, CustomerId, Id, CustomerName }) =>
        ({ CostCenterId, CostCenterType, CostCenterName, CustomerId, PassengerId: Id, PassengerName: CustomerName }))
      return { CostCenter: null, CostCenterList }
    }
    const { selectId, selectType, selectName } = attribution.costCenter
    return { CostCenter: { CostCenterId: selectId ?? 0, CostCenterType: selectType ?? 0, CostCenterName: selectName ?? '' } }
  }

  return reactive({
    travelCostCenters,
    hasCostCenters,
    getCostCenter,
    clearCostCenters,
    selectTravelCostCenter,
    checkCostCenters,
    costCenterFields,
  })
}
export type CostCenters = ReturnType<typeof costCentersMixin>
