import { reactive } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { type Employee, GetPassengerList, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { changeSettings, GetSettings } from '@/common/settings'
import { chooseMixin } from '@/mixins/pickers/picker'
import { asRecord } from '@/mixins/travellers/records'
import { travellerListMixin } from '@/mixins/travellers/travellerList'

function asRow({ PassengerList: [record] = [], ...employee }: Employee): PassengerRecord {
  return { ...asRecord({ ...employee, ...record }), Name: record?.Name ?? employee.Name ?? employee.CustomerName }
}

/** An application needs nobody's certificates. */
const asCompanion = ({ Id, CustomerId, CustomerName, Name, DepartmentInfos }: PassengerRecord): PassengerRecord =>
  ({ Id, CustomerId, CustomerName, Name, DepartmentInfos })

/** Chooses the colleagues who go along on a trip. */
export function CompanionPickerPage() {
  const travellers = travellerListMixin({
    endpoint: GetPassengerList,
    params: () => ({ IsExternal: false, ProductType: 0, IsInternational: false }),
    readRows: (employees = []) => employees.map(asRow),
  })
  travellers.maxCount.value = 20
  const companions = () => travellers.selection.value.map(asCompanion)
  const kept = draft('ticks', companions)()
  travellers.selection.value = kept ?? (GetSettings().selTogetherPassengerList ?? [])
    // An older bill may only name him: he is to be chosen again.
    .filter(({ CustomerId }) => CustomerId)
    // His record may have been made anew since.
    .map(({ Name = '', ...chosen }) => ({ CustomerName: Name, Name, ...chosen, Id: 0 }))
  onLoad(travellers.reload)

  const { choose } = chooseMixin<void>(() => changeSettings({ selTogetherPassengerList: companions(), isTirpBack: false }))

  return reactive({ ...travellers, confirm: choose })
}
