import type { CarTypeGroup } from '@/common/endpoints/car/prices'
import { codeOf } from '@/mixins/car/ownChoice'
import { chosenIn, offersOf } from '@/mixins/car/ride'

const selectableIn = (group: CarTypeGroup) => offersOf(group).filter(offer => offer.IsCanSelected)

/** Marks the offers of an earlier choice. When none of them can be had, the service's own marks stay and the result is false. */
export function restoreChoice(groups: CarTypeGroup[], codes: string[]): boolean {
  if (!groups.some(group => selectableIn(group).some(offer => codes.includes(codeOf(offer, group))))) return false
  for (const group of groups) {
    for (const offer of offersOf(group)) offer.IsSelected = offer.IsCanSelected && codes.includes(codeOf(offer, group))
  }
  return true
}

export const isSelectAll = (group: CarTypeGroup) => chosenIn(group).length > 0 && chosenIn(group).length === selectableIn(group).length

/** Chooses all that can be chosen of a car type, or none if they are chosen already. */
export function toggleAll(group: CarTypeGroup) {
  const isSelected = !isSelectAll(group)
  for (const offer of selectableIn(group)) offer.IsSelected = isSelected
}

/** The group that a pane scrolled so far shows; near its end that is the last, however short. */
export function groupAt(heights: number[], scrollTop: number, paneHeight: number): number {
  const bottoms = heights.map((_, index) => heights.slice(0, index + 1).reduce((sum, height) => sum + height))
  const isAtEnd = (bottoms.at(-1) ?? 0) - scrollTop - paneHeight <= 30
  return isAtEnd ? heights.length - 1 : bottoms.findIndex(bottom => bottom >= scrollTop)
}
