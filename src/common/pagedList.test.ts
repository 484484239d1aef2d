import { expect, test } from 'vitest'
import { listedNow, pagedList } from './pagedList'

/** Lets a test decide in which order pages arrive and whether they fail. */
function slowPages() {
  const waiting: { index: number, answer(rows: string[], isLast?: boolean): void, fail(): void }[] = []
  const list = pagedList<string>(row => row, index => new Promise((resolve, reject) => {
    waiting.push({ index, answer: (rows, isLast = false) => resolve({ rows, isLast }), fail: () => reject(new Error('no reply')) })
  }))
  return { list, waiting }
}

test('a failed page is asked for again, and only one is asked for at a time', async () => {
  const { list, waiting } = slowPages()
  const first = list.reload()
  waiting[0]!.answer(['a'])
  await first
  const second = list.next()
  void list.next()
  waiting[1]!.fail()
  await expect(second).rejects.toThrow('no reply')
  expect([list.status, list.rows]).toEqual(['more', ['a']])
  const again = list.next()
  waiting[2]!.answer(['b'], true)
  await again
  expect([waiting.map(page => page.index), list.rows, list.status]).toEqual([[1, 2, 2], ['a', 'b'], 'noMore'])
  await list.next()
  expect(waiting).toHaveLength(3)
})

test('a deleted row goes before the new list has come', async () => {
  const { list, waiting } = slowPages()
  const first = list.reload()
  waiting[0]!.answer(['a', 'b'], true)
  await first
  const again = list.reloadWithout(row => row === 'a')
  expect(list.rows).toEqual(['b'])
  waiting[1]!.answer(['b', 'c'], true)
  await again
  expect(list.rows).toEqual(['b', 'c'])
})

test('rows that have moved on to the next page, since one is new or was changed, stand there once', async () => {
  const { list, waiting } = slowPages()
  const first = list.reload()
  waiting[0]!.answer(['a', 'b'])
  await first
  const second = list.next()
  waiting[1]!.answer(['b', 'c', 'a', 'd'], true)
  await second
  expect(list.rows).toEqual(['a', 'b', 'c', 'd'])
})

const changes = [['has gone', 'acde'], ['has moved down', 'acdeb']] as const
test.each(changes)('a row that moved up to a loaded page, since another one %s, is listed too', async (_, now) => {
  let rows = [...'abcde']
  const list = pagedList<string>(row => row, async (index) => {
    const page = rows.slice(index * 2 - 2, index * 2)
    return { rows: page, total: page.length ? rows.length : undefined, isLast: index * 2 >= rows.length }
  })
  await list.next()
  await list.next()
  rows = [...now]
  await list.next()
  expect([list.rows, list.status]).toEqual([rows, 'noMore'])
})

test('a moved row is known though this page writes its id as a text', async () => {
  const pages = [[{ id: 1 }, { id: 2 }], [{ id: '2' }, { id: '3' }]] as { id: number }[][]
  const list = pagedList('id', async index => ({ rows: pages[index - 1]!, isLast: index > 1 }))
  await list.next()
  await list.next()
  expect(list.rows.map(({ id }) => Number(id))).toEqual([1, 2, 3])
})

test.each([undefined, 0, '0'])('records without an id of their own (%s) all stand there, also while they are renewed', async (id) => {
  const shown: string[][] = []
  const list = pagedList<{ id?: number | string, name: string }>('id', async (index) => {
    shown.push(list.rows.map(({ name }) => name))
    return { rows: [{ id, name: `a${index}` }, { id, name: `b${index}` }], isLast: index > 1 }
  })
  await list.next()
  await list.next()
  await list.refresh()
  expect([...shown, list.rows.map(({ name }) => name)].map(names => names.join(' '))).toEqual(
    ['', 'a1 b1', 'a1 b1 a2 b2', 'a1 b1 a2 b2', 'a1 b1 a2 b2'])
})

test('a late reply or failure of an older search changes nothing', async () => {
  const { list, waiting } = slowPages()
  const old = [list.reload(), list.reload()]
  list.clear()
  const fresh = list.reload()
  waiting[2]!.answer([], true)
  waiting[0]!.answer(['old'])
  waiting[1]!.fail()
  await Promise.all([...old, fresh])
  expect([list.rows, list.isEmpty]).toEqual([[], true])
})

test('after a change the rows in view are renewed first, and what has come or gone with the last reply', async () => {
  const costs = Array.from({ length: 9 }, (_, place) => ({ type: 2, amount: 100 + place, id: `c${place}` }))
  const asked: number[] = []
  const shown: string[][] = []
  const list = pagedList('id', async (index) => {
    asked.push(index)
    shown.push(list.rows.map(({ id, amount }) => `${id} ${amount}`))
    return { rows: costs.slice(index * 3 - 3, index * 3).map(cost => ({ ...cost })), isLast: index === 3 }
  })
  for (let index = 1; index <= 3; index++) await list.next()
  const before = costs.map(({ id, amount }) => `${id} ${amount}`)
  costs[4]!.amount = 7
  costs.splice(0, 1)
  asked.length = shown.length = 0
  await list.refresh(0.5)
  expect(asked).toEqual([2, 1, 2, 3])
  expect(shown[1]).toEqual(before.with(4, 'c4 7'))
  expect(list.rows).toEqual(costs)
})

test('the list\'s own key tells which row has changed, though another field fits more of them', async () => {
  const orders = [{ id: 1, place: 'a' }, { id: 2, place: 'b' }, { id: 3, place: 'c' }]
  let shown: typeof orders = []
  const list = pagedList('id', async (index) => {
    if (index === 2) shown = [...list.rows]
    return { rows: index === 1 ? orders.slice(0, 2) : orders.slice(2), isLast: index === 2 }
  })
  await list.next()
  await list.next()
  // The second was cancelled, and a new one stands in its place.
  orders.splice(0, 2, { id: 4, place: 'a' }, { id: 1, place: 'b' })
  await list.refresh()
  expect(shown.map(({ id }) => id)).toEqual([1, 2, 3])
  expect(list.rows).toEqual(orders)
})

test('what was chosen is found again though the list writes its id as text', async () => {
  const rows: { Id: number | string }[] = [{ Id: '2' }, { Id: '3' }]
  expect(await listedNow(async () => ({ rows, isLast: true }), [{ Id: 3 }], 'Id')).toEqual([{ Id: '3' }])
})
