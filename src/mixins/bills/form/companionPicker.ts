import { reactive } from 'vue'
import { choice, draft, gift } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { type Employee, GetPassengerList, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { chooseMixin } from '@/mixins/pickers/picker'
import { asRecord } from '@/mixins/travellers/records'
import { travellerListMixin } from '@/mixins/travellers/travellerList'

function asRow({ PassengerList: [record] = [], ...employee }: Employee): PassengerRecord {
  return { ...asRecord({ ...employee, ...record }), Name: record?.Name || employee.Name || employee.CustomerName }
}

/** An application needs nobody's certificates. */
const asCompanion = ({ Id, CustomerId, CustomerName, Name, DepartmentInfos }: PassengerRecord): PassengerRecord =>
  ({ Id, CustomerId, CustomerName, Name, DepartmentInfos })

/** Who goes along already. */
export const companions = gift<Partial<PassengerRecord>[]>('companions')
export const chosenCompanions = choice<PassengerRecord[]>('companions')

/** Chooses the colleagues who go along on a trip. */
export function CompanionPickerPage() {
  const travellers = travellerListMixin({
    endpoint: GetPassengerList,
    params: () => ({ IsExternal: false, ProductType: 0, IsInternational: false }),
    readRows: (employees = []) => employees.map(asRow),
  })
  travellers.maxCount.value = 20
  const ticked = () => travellers.selection.value.map(asCompanion)
  const given = companions.take() ?? []
  travellers.selection.value = (draft('ticks', ticked)() ?? given)
    // An older bill may only name him: he is to be chosen again.
    .filter(({ CustomerId }) => CustomerId)
    // His record may have been made anew since.
    .map(({ Name = '', CustomerName = Name, ...chosen }) => ({ ...chosen, CustomerName, Name, Id: 0 }))
  onLoad(travellers.reload)

  const { choose } = chooseMixin<void>(() => chosenCompanions.give(ticked()))

  return reactive({ ...travellers, confirm: choose })
}
