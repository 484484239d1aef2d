import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { startService } from '../../../service/testing'
import { pointList } from './pointList'

const address = 'bonuspoint/pageBonuspointsByProductLine'

function openList() {
  const service = startService()
  service.signIn('traveller')
  return { service, points: openPage(pointList) }
}

test('pages follow each other while the sheet is up, until the last one', async () => {
  const { service, points } = openList()
  await points.nextPage()
  expect(service.calls(address)).toHaveLength(0)

  await points.open()
  await points.nextPage()
  service.failNext(address)
  await points.nextPage()
  expect([points.list.rows.length, points.list.status]).toEqual([20, 'more'])
  await points.nextPage()
  await points.nextPage()
  expect(points.list.rows).toHaveLength(23)
  expect(service.calls(address).map(({ body }) => body.currentIndex)).toEqual([1, 2, 3, 3])
  await points.open()
  expect(service.calls(address)).toHaveLength(4)
})

test('a reply of the tab just left is dropped', async () => {
  const { service, points } = openList()
  const arrive = service.slow(address)
  const hotels = points.open()
  const mall = points.selectTab(5)
  await mall
  expect(service.calls(address)[1]!.body).toMatchObject({ currentIndex: 1, pageSize: 10, productLine: 20 })
  arrive()
  await hotels
  expect(points.list.isEmpty).toBe(true)
})
