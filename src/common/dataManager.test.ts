import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/kit/phone/storage'
import { $dataManager } from './dataManager'
import { GetSettings, SetSettings } from './settings'

beforeEach(() => storage.clear())

test('a hand-over is taken once', () => {
  $dataManager.setMemoryData('updateFlightDetailPage', true)
  expect($dataManager.getOnceMemoryData('updateFlightDetailPage')).toBe(true)
  expect($dataManager.getOnceMemoryData('updateFlightDetailPage')).toBeUndefined()
})

test('without an indexed database its values live in the cache', async () => {
  await $dataManager.setDBData('globalData', 'HOLIDAYS', [1])
  await $dataManager.clearDBData('globalData')
  expect(await $dataManager.getCacheData('HOLIDAYS')).toEqual([1])
  await $dataManager.removeDBData('globalData', 'HOLIDAYS')
  expect(await $dataManager.getDBData('globalData', 'HOLIDAYS')).toBeUndefined()
})

test('nobody waits for a database that never answers', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('indexedDB', { open: () => ({}) })
  vi.resetModules()
  const { $dataManager } = await import('./dataManager')
  const kept = $dataManager.setDBData('globalData', 'HOLIDAYS', [1])
  await vi.runAllTimersAsync()
  await kept
  expect(await $dataManager.getDBData('globalData', 'HOLIDAYS')).toEqual([1])
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the settings record is a cache entry too', async () => {
  await $dataManager.setCacheData('settings', { phone: '1' })
  expect(GetSettings()).toEqual({ phone: '1' })
  await $dataManager.removeCacheData('settings')
  expect(GetSettings()).toEqual({})
})

test('a full cache drops its oldest entries, never the settings', async () => {
  const million = 'x'.repeat(1_000_000)
  SetSettings({ phone: '1' })
  for (const key of ['a', 'b']) await $dataManager.setCacheData(key, million)
  await $dataManager.setCacheData('a', million)
  await $dataManager.setCacheData('c', million)
  const isKept = async (key: string) => await $dataManager.getCacheData(key) !== undefined
  expect(await Promise.all(['a', 'b', 'c', 'settings'].map(isKept))).toEqual([true, false, true, true])

  await expect($dataManager.setCacheData('d', million.repeat(3))).rejects.toThrow('d')
  expect(await isKept('a')).toBe(true)
})
