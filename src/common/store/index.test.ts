import { beforeEach, expect, test } from 'vitest'
import { createApp } from 'vue'
import { storage } from '@/kit/phone/storage'
import { createStore, readStores, writeStores } from '.'
import { useCommonStore } from './common'
import { useConfigStore } from './config'
import { useIndexCarStore } from './indexCar'
import { useIndexHotelStore } from './indexHotel'

/** A new run of the app. */
const start = () => createApp({}).use(createStore())

beforeEach(() => {
  storage.clear()
  start()
})

test('a new run goes on with what the last one kept', () => {
  useIndexCarStore().mapCenter = [120, 30]
  useCommonStore().addHistory({ type: 'hotel', data: { Name: '西湖' } })
  start()
  expect(useIndexCarStore().mapCenter).toEqual([120, 30])
  useIndexHotelStore().savingBonusCity = '5_321'
  start()
  expect(useCommonStore().history).toEqual({ hotel: [{ Name: '西湖' }], flight: [], train: [] })
  expect(useIndexHotelStore().savingBonusCity).toBe('5_321')
})

test('saved records are laid over the initial ones, lists are taken whole', () => {
  storage.set('vuex', JSON.stringify({
    config: { appConfig: { carServiceProvider: [3], openSavingBonus: true } },
    indexCar: { mapCenter: [1, 2], mapEnlarge: true },
    common: { NvPopupShowNum: 2 },
  }))
  start()
  expect(useConfigStore().appConfig).toMatchObject({ carServiceProvider: [3], openSavingBonus: true, isDidiEntrance: false })
  expect(useIndexCarStore()).toMatchObject({ mapCenter: [1, 2], placeType: 1 })
  // No popup is open in a new run.
  expect(useIndexCarStore().mapEnlarge).toBe(false)
  expect(useCommonStore().NvPopupShowNum).toBe(0)
})

test('what a page has left in a store is there though the store is first used later', () => {
  const fields = { indexCar: ['mapCenter'], indexHotel: ['savingBonusCity'] }
  useIndexCarStore().mapCenter = [120, 30]
  useIndexHotelStore().savingBonusCity = '5_321'
  const left = readStores(fields)
  storage.clear()
  start()
  writeStores(left)
  expect(readStores(fields)).toEqual(left)
  expect([useIndexCarStore().mapCenter, useIndexHotelStore().savingBonusCity]).toEqual([[120, 30], '5_321'])
})

test('an unreadable record is ignored', () => {
  storage.set('vuex', '{')
  start()
  expect(useIndexCarStore().placeType).toBe(1)
})

test('a history holds the twelve newest searches, none twice', () => {
  const store = useCommonStore()
  for (let Code = 1; Code <= 13; Code++) store.addHistory({ type: 'hotel', data: { Name: `酒店${Code}`, Code } })
  store.addHistory({ type: 'hotel', data: { Name: '酒店5', Code: 5 } })
  store.addHistory({ type: 'hotel', data: { Name: '改名', Code: 7 }, keyId: 'Code' })
  expect(store.history.hotel.map(entry => entry.Code)).toEqual([7, 5, 13, 12, 11, 10, 9, 8, 6, 4, 3, 2])
})
