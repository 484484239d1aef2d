import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { carrier } from '@/kit/http'
import { createStore } from '.'
import { useSearchStore } from './search'

/** Answers to the searches so far, the oldest first. */
let answers: ((reply: object) => void)[]

beforeEach(() => {
  vi.useFakeTimers()
  createApp({}).use(createStore())
  answers = []
  carrier.fetch = () => new Promise((resolve) => {
    answers.push(reply => resolve(Response.json(reply)))
  })
})
afterEach(() => void vi.useRealTimers())

async function search(reply: object, list: 'flightList' | 'hotelList' = 'flightList') {
  const fetched = useSearchStore().fetchData(list)
  await vi.advanceTimersByTimeAsync(0)
  answers.at(-1)!(reply)
  await fetched
}

test('a prefetched list expires 15 seconds after it came; hotels stay', async () => {
  const { modules } = useSearchStore()
  await search({ Code: '0000', Data: 1 })
  await search({ Code: '0000', Data: 'hotels' }, 'hotelList')
  await vi.advanceTimersByTimeAsync(10_000)
  await search({ Code: '0000', Data: 2 })
  await vi.advanceTimersByTimeAsync(14_999)
  expect(modules.flightList).toMatchObject({ searchResult: { Data: 2 }, loading: false })
  await vi.advanceTimersByTimeAsync(1)
  expect(modules.flightList).toMatchObject({ searchResult: [], timestamp: 0 })
  expect(modules.hotelList.searchResult).toMatchObject({ Data: 'hotels' })
})

test('only the latest search of a list leaves a result', async () => {
  const store = useSearchStore()
  const { flightList } = store.modules
  await search({ Code: '0000', Data: 'an old one' })
  const first = store.fetchData('flightList')
  const second = store.fetchData('flightList')
  expect(flightList).toMatchObject({ searchResult: [], loading: true })
  await vi.advanceTimersByTimeAsync(0)
  answers[1]!({ Code: '0000', Data: 'first' })
  await first
  expect(flightList).toMatchObject({ searchResult: [], loading: true })
  answers[2]!({ Code: '0000', Data: 'second' })
  await second
  expect(flightList).toMatchObject({ searchResult: { Data: 'second' }, loading: false })
})

test('the list page tells a refusal with code 2000; after any other failure it searches itself', async () => {
  const { flightList } = useSearchStore().modules
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  await search({ Code: '2000', Msg: '没有航班' })
  expect(flightList.searchResult).toMatchObject({ Msg: '没有航班' })
  await search({ Code: '9999', Msg: '系统繁忙' })
  expect(flightList).toMatchObject({ searchResult: [], loading: false })
})

test('search fields add up', () => {
  const store = useSearchStore()
  store.SET_SEARCH_PARAMS({ module: 'trainList', params: { From: 'A', To: 'B' } })
  store.SET_SEARCH_PARAMS({ module: 'trainList', params: { To: 'C' } })
  expect(store.modules.trainList.searchParams).toEqual({ From: 'A', To: 'C' })
})
