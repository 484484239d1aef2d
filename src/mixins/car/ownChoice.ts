import { showModal } from '@/kit/dialogs'
import type { CarOffer, CarTypeGroup } from '@/common/endpoints/car/prices'
import { chosenIn, offersOf } from './ride'

/** An offer that the member has chosen himself. */
export interface OwnOffer {
  code: string
  name: string
}

const serviceOf = ({ ShortName, Name }: CarOffer) => ShortName || Name
export const codeOf = (offer: CarOffer, group: CarTypeGroup) => `${serviceOf(offer)}_${group.CarTypeId}`

export const offersIn = (groups: CarTypeGroup[] = []): OwnOffer[] => groups.flatMap(group =>
  chosenIn(group).map(offer => ({ code: codeOf(offer, group), name: `${group.CarType}${serviceOf(offer)}` })))
export const chosenCodes = (groups: CarTypeGroup[]) => offersIn(groups).map(({ code }) => code)

/** Marks in a new price list what was chosen in the last one, and nothing else. */
export function layChoice(groups: CarTypeGroup[], own: OwnOffer[]) {
  for (const group of groups) {
    for (const offer of offersOf(group)) offer.IsSelected = offer.IsCanSelected && own.some(({ code }) => code === codeOf(offer, group))
  }
}

/** Tells what of his choice can't be had any more. */
export function tellMissing(groups: CarTypeGroup[], own: OwnOffer[], ...more: string[]) {
  const codes = chosenCodes(groups)
  const names = [...own.filter(({ code }) => !codes.includes(code)).map(({ name }) => name), ...more]
  if (names.length) void showModal({ title: '提示', content: `${names.join('、')}不适用于本次预订，请重新选择`, confirmText: '知道了' })
}
