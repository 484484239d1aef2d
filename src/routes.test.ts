import { expect, test } from 'vitest'
import { routes } from './routes'

test('a page has all its settings', () => {
  expect(routes['pages/product3.0/hotel/list/list']).toEqual({ title: '酒店列表', ownBar: true, reachBottomDistance: 600, isOfTrip: true })
  expect(routes['pages/order3.0/triplist']).toEqual({ title: '我的行程', ownBar: true, pullDownRefresh: true })
  expect(routes['pages/flight/list/list']).toEqual({ title: '机票列表', noBounce: true, isOfTrip: true })
})

test('every page address in the code leads to a page', () => {
  const files = import.meta.glob<string>(['./**/*.{ts,vue}', '!./**/*.test.ts'], { query: '?raw', import: 'default', eager: true })
  const astray = Object.entries(files).flatMap(([file, text]) =>
    [...text.matchAll(/['"`]\/((?:pages|components)\/[\w./-]+)(\$?)/g)]
      .filter(([, path, isOpenEnded]) => isOpenEnded ? !Object.keys(routes).some(route => route.startsWith(path!)) : !routes[path!])
      .map(([, path]) => `${file}: ${path}`))
  expect(astray).toEqual([])
})
