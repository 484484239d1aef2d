import type { Cabin } from '@/common/endpoints/flight/cabins'

/** By `FlightProductTag`. */
const products: Record<number, { name: string, icon: string }> = {
  1: { name: '免费退改', icon: 'icon-[tabler--receipt-refund]' },
  2: { name: '超值礼包', icon: 'icon-[tabler--gift]' },
  90: { name: '出行保障', icon: 'icon-[tabler--shield-check]' },
}
const miles = { name: '里程加享', icon: 'icon-[tabler--plane-tilt]' }

export const productOf = ({ FlightProductTag = 0 }: Cabin) => products[FlightProductTag] ?? miles
