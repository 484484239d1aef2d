import { computed } from 'vue'
import type { FlightSearch } from './flightSearch'

/** The two sort buttons at the foot of the older lists. */
export function sortEntriesOf({ requestParam, onSortClick }: FlightSearch) {
  /** `labels` by `Rank`; the order that is not in force shows only its name. */
  const entry = (type: 1 | 2, name: string, icon: string, labels: Record<number, string>) =>
    ({ label: labels[requestParam.Rank] ?? name, icon, isSelect: requestParam.Rank in labels, tap: () => onSortClick(type) })

  return computed(() => [
    entry(1, '时间', 'icon-[tabler--clock]', { 0: '时间 早 → 晚', 1: '时间 晚 → 早' }),
    entry(2, '价格', 'icon-[tabler--coin-yuan]', { 2: '价格 高 → 低', 3: '价格 低 → 高' }),
  ])
}
