import type { FrequentlyUsedLists } from '@/common/endpoints/member/frequentlyUsed'

/** What the views of often used entries take, one for each product. */
export interface FrequentlyUsedViewProps {
  list?: FrequentlyUsedLists
  /** Entries can be removed instead of booked. */
  isEdit?: boolean
  /** Which lists are shown whole: the often used entries, those lately booked, those lately seen. */
  showMoreControl?: { offen?: boolean, book?: boolean, see?: boolean }
}

const placeIcons: Record<string, string> = {
  1: 'icon-[tabler--home] text-warm',
  2: 'icon-[tabler--building] text-brand',
  3: 'icon-[tabler--train] text-ok',
  4: 'icon-[tabler--plane] text-brand',
}
/** By the kind of a car's destination. */
export const placeIcon = (productCode: string | number = '') => placeIcons[productCode] ?? 'icon-[tabler--map-pin] text-brand'
