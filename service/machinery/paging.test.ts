/*
 * Checks what a reader of the order list meets when a row comes, goes or moves between two pages.
 * Pages 1 and 2 of an unchanged list give the rows a to f, and then pages 1, 2 and 1 are read
 * under each trait.
 */
import { expect, test } from 'vitest'
import { GetOrderList } from '../../src/common/endpoints/orders/list'
import { $request } from '../../src/common/request'
import { startService } from '../testing'

const pages = async (...indices: number[]) => {
  const Size = 3
  const replies = []
  // One request after the other, since asking for page 2 brings about the change.
  for (const Index of indices) {
    replies.push(await $request({ apiName: GetOrderList, params: { SearchOrderType: 4, ProductType: 0, Page: { Index, Size } } }))
  }
  return replies.map(({ Data: { OrderList, PageInfo } }) =>
    ({ rows: OrderList?.map(({ OrderSerialNo }) => OrderSerialNo) ?? [], count: PageInfo!.RowNums }))
}

test('a row comes, goes or moves down a list while it is read', async () => {
  const service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  const [whole, next] = await pages(1, 2)
  const [a, b, c] = whole!.rows
  const [d, e, f] = next!.rows
  const count = whole!.count
  for (const [change, first, second, again] of [
    ['comes', [b, c, d], [d, e, f], [a, b, c]],
    ['goes', [a, b, c], [e, f, expect.anything()], [a, c, d]],
    ['moves', [a, b, c], [e, c, f], [a, b, d]],
  ] as const) {
    // Each change needs a list in which nobody has read on yet. With "goes", b vanishes and d
    // slips up to page 1, so page 2 starts at e.
    const service = startService({ now: '2026-03-16 10:00' })
    service.signIn('traveller')
    service.withTraits(`list: a row ${change} while it is read`)
    const [before, after] = { comes: [-1, 0], goes: [0, -1], moves: [0, 0] }[change].map(more => count + more)
    expect(await pages(1, 2, 1)).toEqual([{ rows: first, count: before }, { rows: second, count: after }, { rows: again, count: after }])
  }
})
