import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { refuse, startService } from '../../../../../service/testing'
import { HotelRemarkPage } from './HotelRemarkPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(Hid = '321001') {
  const page = openPage(HotelRemarkPage, { Hid })
  await page.fire('load')
  return page
}

test('opens with the reviews that have pictures, if there are any', async () => {
  const page = await open()
  page.viewImg(page.list.rows[1]!.picVideoDetails![1]!)
  expect([page.tabType, page.currentIndex]).toEqual(['imgVideo', 11])
  expect(page.allImgList[11]!.userReviewContent).toBe(page.list.rows[1]!.userReviewContent)
  expect((await open('321003')).tabType).toBe('all')
  expect((await open('321010')).list.isEmpty).toBe(true)
})

test('23 reviews come in three pages, and one that failed is not skipped', async () => {
  const page = await open()
  await page.handleTab('all')
  service.failNext('detail/all')
  for (let times = 0; times < 4; times++) await page.fire('reachBottom')
  expect([new Set(page.list.rows.map(({ commentId }) => commentId)).size, page.list.status]).toEqual([23, 'noMore'])
  expect(service.calls('detail/all')).toHaveLength(4)
})

test('a late reply of the tab before is dropped', async () => {
  const page = await open()
  const arrive = service.slow('detail/all')
  const earlier = page.handleTab('all')
  await page.handleTab('bad')
  arrive()
  await earlier
  expect(page.list.rows.map(({ viewpointTypeIcon }) => viewpointTypeIcon)).toEqual(['bad', 'bad'])
})

test('a failed count ends the placeholder and can be asked for again', async () => {
  service.answerNext('review/count', refuse('稍后再试'))
  const page = await open()
  expect(page).toMatchObject({ showSkeleton: false, gatherInfo: undefined, msg: '稍后再试' })
  await page.initPage()
  expect(page.list.rows).toHaveLength(10)
})
