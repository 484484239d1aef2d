import { expect, test } from 'vitest'
import type { RateInfo } from '@/common/endpoints/hotel/rooms'
import { discountDetail } from '@/common/hotel/prices'
import { arrangeRooms } from '@/common/hotel/rooms'
import { fillTemplate } from '@/common/utils/fillTemplate'
import { bookButtonOf, tagsOf } from './rateRow'
import { dotOf, roomViewer } from './roomViewer'

const rate = (own: Partial<RateInfo>): RateInfo => ({ PolicyId: 'p', SalesPrice: 400, ...own })

test.each([
  [{ RemainingRoomCount: 5, MaxAmount: 2 }, '订', '限订2间', false],
  [{ RemainingRoomCount: 5, MaxAmount: 8 }, '订', '剩5间', false],
  [{ RemainingRoomCount: 10, MaxAmount: 2 }, '订', '', false],
  [{}, '售罄', '', true],
  [{ RemainingRoomCount: 5, MaxAmount: 2, IsCanBookable: false, NoBookableText: '暂停' }, '订', '暂停', true],
  [{ RemainingRoomCount: 15, IsCanBookable: false }, '订', '', true],
])('the button of %o', (own, text, remainText, disabled) => {
  expect(bookButtonOf(rate(own))).toEqual({ text, remainText, disabled })
})

test('tags stand in their order, and points need their base', () => {
  const GiveCoupons = [{ CouponDesc: '用车券', Count: 2 }, { CouponDesc: '餐券', Count: 1 }]
  const own = { AdvanceTag: 'x', PriceTag: '协议价', IsInstantConfirmationDesc: '半小时', ExtraBonusPointsAmount: 20, GiveCoupons }
  const texts = (...asked: Parameters<typeof tagsOf>) => tagsOf(...asked).map(({ text }) => text)
  expect(texts(rate({ ...own, BonusPointsAmount: 50 }), false)).toEqual(['早鸟价', '奖励70分起', '赠用车券x2', '半小时', '协议价'])
  expect(texts(rate(own), true)).toEqual(['半小时'])
})

test('a rate\'s breakdown begins with the price before all discounts', () => {
  expect(discountDetail(rate({ MakeDiscountsPrice: 9.9, DiscountsPrice: 80, GroupCouponPrice: '60' }), ['2026-05-12', '2026-05-14']))
    .toMatchObject({ roomPrice: 409.9, discountTotal: 80, GroupCouponPrice: 60, night: 2 })
})

test('a template keeps its own markup, and its values are text', () => {
  const filled = fillTemplate({ Temp: '<b>${a}</b>${a}${zero}${missing}${constructor}', a: '<img>', zero: 0 })
  expect(filled.replace(/<\/?span[^>]*>/g, '')).toBe('<b>&#60;img&#62;</b>&#60;img&#62;')
})

test('the viewer opens at the tapped room and goes on into the hotel\'s pictures', () => {
  const room = (Id: number, ...RoomImageUrls: string[]) =>
    ({ Id, Name: '', SalesPrice: 1, RoomImageUrls, PolicyInfos: [rate({}), rate({ PolicyId: `best${Id}`, IsSelect: true })] })
  const { roomList } = arrangeRooms([room(1, 'a', 'b'), room(2), room(3, 'a')])
  const pictures = { typeList: [{ Type: '外观', Name: '外观' }], imageList: [{ Src: 'x', Type: '外观' }, { Src: 'y', Type: '外观' }] }
  const viewer = roomViewer({ ...pictures, roomId: 3 }, roomList)
  expect([viewer.counter, viewer.rate?.PolicyId, viewer.pictured.length]).toEqual(['3/3', 'best3', 2])
  viewer.current++
  viewer.showType('没有的')
  expect([viewer.counter, viewer.type, viewer.room]).toEqual(['1/2', '外观', undefined])
  expect(roomViewer({ ...pictures, currentHotelImgSrc: 'y' }, roomList)).toMatchObject({ counter: '2/2', tabs: pictures.typeList })
})

test('five dots stand for any number of pictures', () => {
  const dots = (count: number) => Array.from({ length: count }, (_, place) => dotOf(place, count)).join('')
  expect([4, 5, 7].map(dots)).toEqual(['0123', '01234', '0122234'])
})
