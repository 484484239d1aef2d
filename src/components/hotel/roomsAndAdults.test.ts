import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { startService } from '../../../service/testing'
import { type HotelRoom, roomsAndAdults } from './roomsAndAdults'

beforeEach(() => void startService())

let stored: HotelRoom[]
function choose(...adults: number[]) {
  stored = adults.map(personCount => ({ personCount }))
  const chooser = roomsAndAdults('abroad')
  chooser.load(stored)
  return chooser
}
const adultsOf = ({ rooms }: ReturnType<typeof roomsAndAdults>) => rooms.map(({ personCount }) => personCount)

test.each([
  ['最多可订8个房间', [1, 1, 1, 1, 1, 1, 1, 1], 'addRoom'],
  ['最多可选择20个入住人', [10, 10], 'addRoom'],
  ['最多可选择20名入住人', [10, 10], 'addPerson'],
  ['单个房间最多入住14个人', [14, 6], 'addPerson'],
] as const)('%s', (message, adults, step) => {
  const chooser = choose(...adults)
  chooser[step](chooser.rooms[0]!)
  expect([dialogs.toast?.title, adultsOf(chooser)]).toEqual([message, adults])
  expect(step === 'addRoom' ? chooser.canAddRoom : chooser.canAddPerson(chooser.rooms[0]!)).toBe(false)
})

test('one room with one adult remains, and nothing counts before it is confirmed', () => {
  const chooser = choose(2, 1, 3)
  chooser.removeRoom(0)
  chooser.removeRoom()
  chooser.removeRoom()
  chooser.removePerson(chooser.rooms[0]!)
  expect(adultsOf(chooser)).toEqual([1])
  chooser.addRoom()
  chooser.addPerson(chooser.rooms[1]!)
  expect(adultsOf(chooser)).toEqual([1, 2])
  expect(stored.map(({ personCount }) => personCount)).toEqual([2, 1, 3])
})

test('a hotel\'s page adds a room to twenty adults, and objects when that is confirmed', () => {
  const chooser = roomsAndAdults('hotel')
  chooser.load([{ personCount: 14 }, { personCount: 6 }])
  expect(chooser.check()).toBe(true)
  chooser.addRoom()
  expect([adultsOf(chooser), chooser.check(), dialogs.toast?.title]).toEqual([[14, 6, 1], false, '预订最多可选择20名入住人'])
})
