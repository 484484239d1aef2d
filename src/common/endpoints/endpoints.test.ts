import { expect, expectTypeOf, test } from 'vitest'
import '../../../service/app'
import { answeredPaths, withoutDoubleSlashes } from '../../../service/machinery/answer'
import { type Address, type Endpoint, type Envelope, type NoParams, query, type Reply } from '../endpoint'

const files = import.meta.glob<Record<string, unknown>>(['./**/*.ts', '!./**/*.test.ts'], { eager: true })
const exported = Object.values(files).flatMap(file => Object.entries(file))
const isEndpoint = (value: unknown): value is Address => typeof value === 'object' && value !== null && 'address' in value
const endpoints = exported.filter((entry): entry is [string, Address] => isEndpoint(entry[1]))

test('no address has two names, but for the known twins', () => {
  const names = new Map<string, string[]>()
  for (const [name, { module, address }] of endpoints) {
    const path = `${module}/${address}`.replaceAll('//', '/')
    names.set(path, [...names.get(path) ?? [], name].sort())
  }
  expect(Object.fromEntries([...names].filter(([, all]) => all.length > 1))).toEqual({
    'b2b/Customer/LoginV2': ['Login', 'LoginV2'],
    'b2b/Customer/GetRechargeTips': ['GetRechargeTips', 'rechargeTipsApi'],
    'common/api/travelBusinessOrder/GetExternalOrderInfos': ['GetExternalOrderInfos', 'externalOrderInfosApi'],
  })
})

test('the local service answers every endpoint that a page calls', () => {
  const sources = import.meta.glob<string>(['./**/*.ts', '!./**/*.test.ts'], { eager: true, query: '?raw', import: 'default' })
  const untold = [...Object.values(sources).join().matchAll(/<Untold, UntoldReply>\('(.+)', '(.+)'\)/g)]
    .map(([, module, address]) => `${module}/${address}`)
  const known = new Set([...answeredPaths(), ...untold])
  const unanswered = endpoints
    .map(([, { module, address }]) => withoutDoubleSlashes(`${module}/${address}`))
    .filter(address => !known.has(address))
  // A picture
  expect(unanswered).toEqual(['b2b/File/SecurityCode'])
})

test('every endpoint is an export of its own, not an entry of a table', () => {
  const tables = exported.filter(([, value]) => Object.values(value as object).some(isEndpoint))
  expect(tables.map(([name]) => name)).toEqual([])
})

// The assertions here are made by the type check.
test('an endpoint cannot be called without its types', () => {
  expectTypeOf(query<NoParams, Envelope>('b2b', 'Some/Call')).toExtend<Endpoint<never>>()
  // @ts-expect-error Both types are missing.
  query('b2b', 'Some/Call')
  // @ts-expect-error The answer's type is missing.
  query<NoParams>('b2b', 'Some/Call')
  // @ts-expect-error It promises a list, which the service leaves out when it is empty.
  query<NoParams, Reply<{ rows: number[] }>>('b2b', 'Some/Call')
  // @ts-expect-error So does an entry.
  query<NoParams, Reply<{ rows?: { cells: number[] }[] }>>('b2b', 'Some/Call')
  // @ts-expect-error Or a text stands in its place.
  query<NoParams, Reply<{ rows: number[] | string }>>('b2b', 'Some/Call')
})
