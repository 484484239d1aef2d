import type { Page } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import type { $dataManager } from '../src/common/dataManager'
import { expect, test } from './app'

type Cache = typeof $dataManager

/** The cache by itself, as a script for a page; the app around it has the same database open. */
async function cacheScript() {
  const output = await build({
    configFile: false,
    logLevel: 'error',
    resolve: { alias: { '@': `${import.meta.dirname}/../src` } },
    build: { write: false, lib: { entry: 'src/common/dataManager.ts', formats: ['iife'], name: 'module' } },
  }) as Rolldown.RolldownOutput[]
  return `${output[0]!.output[0].code};globalThis.cache = module.$dataManager`
}

test('two tabs make stores at the same time, and what lies in the others stays', async ({ context, page }) => {
  const script = await cacheScript()
  const other = await context.newPage()
  for (const tab of [page, other]) {
    await tab.goto('/')
    await tab.evaluate(script)
  }
  const run = <Value>(tab: Page, act: (cache: Cache) => Promise<Value>) =>
    tab.evaluate(`(${act})(cache)`) as Promise<Value>

  await run(page, cache => cache.setDBData('globalData', 'mine', 1))
  await Promise.all([
    run(page, cache => Promise.all([cache.createObjectStore('a'), cache.createObjectStore('b')])),
    run(other, cache => Promise.all([cache.createObjectStore('c'), cache.getDBData('globalData', 'mine')])),
  ])
  await run(page, cache => Promise.all(['a', 'b', 'c'].map(store => cache.setDBData(store, store, store))))
  const counts = () => run(other, cache => Promise.all(['a', 'b', 'c'].map(store => cache.getDBDataInfo(store))))
  expect([await counts(), await run(other, cache => cache.getDBData('globalData', 'mine'))]).toEqual([[1, 1, 1], 1])

  await run(other, cache => Promise.all([cache.deleteObjectStore('a'), cache.clearDBData('b'), cache.removeDBData('c', 'c')]))
  expect(await counts()).toEqual([undefined, 0, 0])
  await run(page, cache => cache.clearDB())
  expect(await run(other, cache => cache.getDBData('globalData', 'mine'))).toBeUndefined()
})

test('a database that another tab holds back loses nothing, and is used again once it answers', async ({ context, page }) => {
  const holder = await context.newPage()
  for (const tab of [holder, page]) await tab.goto('/desk/members')
  await page.evaluate(await cacheScript())
  const run = <Value>(act: (cache: Cache) => Promise<Value>) => page.evaluate(`(${act})(cache)`) as Promise<Value>
  await run(cache => cache.setDBData('globalData', 'city', 'old'))
  // An older version of the app, which does not give way.
  await holder.evaluate(() => new Promise<void>((resolve) => {
    const request = indexedDB.open('zorvelDB')
    request.onsuccess = () => {
      Object.assign(globalThis, { held: request.result })
      resolve()
    }
  }))

  await run(cache => cache.createObjectStore('a'))
  await run(cache => cache.setDBData('globalData', 'city', 'new'))
  expect(await run(cache => cache.getDBData('globalData', 'city'))).toBe('new')
  await holder.evaluate('held.close()')
  await expect.poll(() => run(cache => cache.getDBDataInfo('a'))).toBe(0)
  expect(await run(cache => cache.getDBData('globalData', 'city'))).toBe('new')
})
