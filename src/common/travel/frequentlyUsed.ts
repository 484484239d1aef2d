import { emitEvent } from '@/kit/events'
import { dateHelper } from '../calendar/date'
import {
  frequentlyUsedBusinessAddApi,
  frequentlyUsedBusinessIndexApi,
  type FrequentlyUsedItem,
  type FrequentlyUsedParams,
} from '../endpoints/member/frequentlyUsed'
import { Toast } from '../feedback'
import { $request } from '../request'
import type { CarPlace } from '../store/positionDetail'

declare module '@/kit/events' {
  interface PageEvents {
    /** A page on which that may have changed shows again. */
    refreshCommonlyUsedList: void
    /** The lists that show it mark it. */
    oftenUsedAdded: FrequentlyUsedItem
  }
}

/** Of an entry's times: it holds for every day, but may have been filed with one. */
export const timeOfDay = (time = '') => dateHelper.formatDateTime(time, 'HH:mm') || time

/** Makes an entry one of those that the member books often. */
export async function addFrequentlyUsed(item: FrequentlyUsedItem, text = '已设为常用') {
  await $request({ apiName: frequentlyUsedBusinessAddApi, params: item, config: { notNeedAbort: true } })
  emitEvent('oftenUsedAdded', item)
  Toast(text)
}

/** What the member books often and has lately seen, of one product in one city. */
export const getFrequentlyUsedIndex = (params: FrequentlyUsedParams) => $request({ apiName: frequentlyUsedBusinessIndexApi, params })

/** An often used destination, as the car pages know places. */
export const toCommonCarPlace = (item: FrequentlyUsedItem): CarPlace => ({
  Type: 2,
  Name: item.productName ?? '',
  Address: item.arrivalInfo,
  IsAdsorb: 0,
  CityName: item.arrivalCityName,
  CityCode: item.arrivalCity,
  Longitude: Number(item.lng),
  Latitude: Number(item.lat),
})
