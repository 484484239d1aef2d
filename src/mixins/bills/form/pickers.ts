import { reactive, toRefs } from 'vue'
import { navigateTo, type PageAddress } from '@/kit/page'
import { type ChargedCenter, GetCostCenter } from '@/common/endpoints/bills/create'
import type { BillCostCenter } from '@/common/endpoints/bills/details'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, takeSetting } from '@/common/settings'
import { useEntries } from '@/mixins/common/entries'
import type { PickedItem } from '@/mixins/pickers/department'
import { costCenterKinds } from '../fields/costCenter'

/** A page that leaves its choice in a field of the settings record. Gives the function that opens it, with the current choice ticked. */
export function pickerPage(
  address: PageAddress,
  field: 'travelTepItem' | 'travelCost' | 'costTepItem' | 'projectCenter',
  take: (item: PickedItem) => void,
) {
  useEntries().onChoice(() => takeSetting(field), item => item.selectId && take(item))
  return (current: PickedItem, query?: { type: number }) => {
    changeSettings({ [field]: current })
    navigateTo(address, query)
  }
}

export const costCenterPicker = '/components/costCenterNew'
export const nothingPicked = (): PickedItem => ({ selectName: '', selectId: 0, selectType: 0 })

/** The one cost centre of an application; at first the member's own, which the enterprise may have fixed. */
export function costCenterMixin({ isAlwaysOpen = false, chosen }: { isAlwaysOpen?: boolean, chosen?: (item: PickedItem) => void } = {}) {
  const CustomerId = GetSettings().MemberInfo?.MemberId ?? ''
  const state = reactive({ costCenter: nothingPicked(), moreCostCenter: false })
  useEntries().keep(state, 'costCenter')
  const open = pickerPage(costCenterPicker, 'travelCost', (item) => {
    state.costCenter = item
    chosen?.(item)
  })

  async function getCostCenter() {
    const reply = await $request({ apiName: GetCostCenter, params: { PassengerList: [{ CustomerId, Id: 0 }], ExternalIds: [] } })
    const own = reply.TravelerCostCenterList?.find(entry => entry.CustomerId === CustomerId)?.CostCenterList?.[0]
    const isDefault = own?.CostCenterType === costCenterKinds.department
    state.moreCostCenter = !isDefault || !!reply.IsCanChange || isAlwaysOpen
    // That of a resubmitted bill may be there already.
    if (isDefault && !state.costCenter.selectId) {
      state.costCenter = { selectId: own.CostCenterId, selectName: own.CostCenterName, selectType: own.CostCenterType }
    }
  }

  function prefillCostCenter({ CostCenter, CostCenterId, CostCenterType }: BillCostCenter) {
    if (CostCenterId) state.costCenter = { selectName: CostCenter, selectId: CostCenterId, selectType: CostCenterType }
  }

  function checkCostCenter(query?: { type: number }) {
    if (state.moreCostCenter) open({ ...state.costCenter, CustomerId }, query)
  }

  function sentCostCenter(): ChargedCenter {
    const { selectId, selectType, selectName } = state.costCenter
    return { CostCenterId: selectId, CostCenterType: selectType, CostCenterName: selectName }
  }

  return { ...toRefs(state), getCostCenter, prefillCostCenter, checkCostCenter, sentCostCenter }
}
