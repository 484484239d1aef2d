import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { ok, startService } from '../../../../service/testing'
import { HotelPhotoPage } from './HotelPhotoPage'

test('groups the pictures, and the viewer runs through those of the tab in their own order', async () => {
  const service = startService()
  service.signIn('traveller')
  service.answerNext('GetHotelImgList', ok({
    ImageList: ['A', 'B', 'A'].map(Type => ({ Src: 'same.svg', Type })),
    ImageTypeList: [{ Type: 'A', Amount: 2 }, { Type: 'B', Amount: 1 }],
  }))
  const page = openPage(HotelPhotoPage, { Hid: '321001' })
  await page.fire('load')
  expect(page.tabs.map(({ title }) => title)).toEqual(['全部 3', 'A 2', 'B 1'])
  page.showSwiper(page.typeImgList[0]!.pictures[1]!)
  expect(page.swiperTitle).toBe('3/3 A')
  page.currentIndex--
  expect(page.swiperTitle).toBe('2/3 B')
  page.currentKey = 'A'
  page.showSwiper(page.typeImgList[0]!.pictures[1]!)
  expect(page.swiperTitle).toBe('2/2 A')
})
