import { computed, reactive } from 'vue'
import { isSameId } from '@/common/endpoint'
import { type ChargedCenter, GetCostCenter } from '@/common/endpoints/bills/create'
import type { BillCostCenter } from '@/common/endpoints/bills/details'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { costCenterPicker, type PickedItem } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { costCenterKinds } from '../fields/costCenter'

export const nothingPicked = (): PickedItem => ({ selectName: '', selectId: 0, selectType: 0 })

const { department } = costCenterKinds

/** The one cost centre of an application; until there is another the member's own, which the enterprise may have fixed. */
export function costCenterMixin({ isAlwaysOpen = false, isNeeded = (): boolean => true } = {}) {
  const CustomerId = GetSettings().MemberInfo?.MemberId ?? ''
  const state = reactive({ chosenCenter: nothingPicked() })
  useEntries().keep(state, 'chosenCenter')
  const open = pickerPage(costCenterPicker, 'costCenter', item => (state.chosenCenter = item))

  const ownCenter = answerMixin(() => CustomerId, async () => {
    const reply = await $request({ apiName: GetCostCenter, params: { PassengerList: [{ CustomerId, Id: 0 }], ExternalIds: [] } })
    const [first] = reply.TravelerCostCenterList?.find(entry => isSameId(entry.CustomerId, CustomerId))?.CostCenterList ?? []
    const own = first?.CostCenterType === department ? first : undefined
    return { own, isFixed: !!own && !reply.IsCanChange && !isAlwaysOpen }
  }, { row: '成本中心', neededIf: () => isNeeded() && !state.chosenCenter.selectId })

  const costCenter = computed((): PickedItem => {
    const { own, isFixed } = ownCenter.value ?? {}
    if (!own || (!isFixed && state.chosenCenter.selectId)) return state.chosenCenter
    return { selectId: own.CostCenterId, selectName: own.CostCenterName, selectType: own.CostCenterType }
  })
  const moreCostCenter = computed(() => !!ownCenter.value && !ownCenter.value.isFixed)

  function prefillCostCenter({ CostCenter, CostCenterId, CostCenterType }: BillCostCenter) {
    state.chosenCenter = { selectName: CostCenter, selectId: CostCenterId, selectType: CostCenterType }
  }

  function checkCostCenter(query?: { type: number }) {
    if (moreCostCenter.value) open({ ...costCenter.value, CustomerId }, query)
  }

  function sentCostCenter(): ChargedCenter {
    const { selectId, selectType, selectName } = costCenter.value
    return { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName }
  }

  const hasCostCenter = async () =>
    await ownCenter.demand() && passes(!isNeeded() || costCenter.value.selectId, '请选择成本中心', '成本中心')
  /** His own may come only after the tap. */
  const promisedCenter = () => ({ 成本中心: isNeeded() ? costCenter.value.selectName ?? '' : undefined })

  return { ownCenter, hasCostCenter, promisedCenter, costCenter, moreCostCenter, prefillCostCenter, checkCostCenter, sentCostCenter }
}
