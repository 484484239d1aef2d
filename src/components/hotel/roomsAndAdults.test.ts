import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { startService } from '../../../service/testing'
import { roomsAndAdults } from './roomsAndAdults'

beforeEach(() => void startService())

function choose(...adults: number[]) {
  changeHotelSearch({ rooms: adults.map(personCount => ({ personCount })) }, true)
  const chooser = roomsAndAdults()
  chooser.load()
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
  expect(getHotelSearch(true).rooms).toHaveLength(3)
})
