/*
 * Makes up the reviews of a hotel out of its own data and the place number of each review, and
 * answers the count endpoint and three paged lists from them. Nothing is stored: `reviewsOf`
 * builds the full list again at each request, so the counts and the pages agree as long as they go
 * through it. Only the dates of stay move, as they are taken back from the world's clock.
 */
import { allReviewsApi, badReviewsApi, picturedReviewsApi, type Review, reviewCountApi } from '../../../src/common/endpoints/hotel/reviews'
import { answer, ok, refuse } from '../../machinery/answer'
import { chance } from '../../machinery/chance'
import type { World } from '../../machinery/world'
import { type Hotel, hotelWithId, inMarket } from './hotels'

const praise = [
  '位置很好，步行五分钟就到地铁站。房间干净，床很舒服，出差首选。',
  '前台办理很快，发票开得也及时。早餐种类多，咖啡不错。',
  '这次来开三天的会，特意选了离会场近的这家。房间比图片上看着还大一些，书桌够宽，插座也多，晚上加班很方便；网络稳定，视频会议没有卡顿。'
  + '隔音做得不错，临街的房间也听不到车声。健身房二十四小时开放，洗衣房免费。早餐六点半就开始供应，赶早班飞机也来得及，'
  + '餐厅还可以帮忙打包。退房时把充电器落在了房间，酒店当天就寄了回来。下次出差还会住这里，也已经推荐给了同事。',
  '房间安静，窗外景色好，性价比高。',
]
const thanks = '尊敬的宾客，感谢您选择入住并留下宝贵的点评。您提到的每一点我们都已转达给相关部门，我们会继续用心做好每一个细节，期待您的再次光临，祝您工作顺利、旅途愉快！'

/** A new hotel has none. */
export const reviewCountOf = ({ id, score, specialRates }: Hotel) => !score ? 0 : specialRates ? 23 : 4 + Math.floor(chance(id, 60) * 4)

/**
 * Together with `hasMedia` this serves both the counts and the filtered lists below, so a number
 * shown on a tab matches the rows behind it.
 */
const isBad = ({ viewpointTypeIcon }: Review) => viewpointTypeIcon === 'bad'
const hasMedia = ({ picVideoDetails }: Review) => !!picVideoDetails?.length

/**
 * An unknown id gives a falsy result, which the callers must turn into a refusal before they build
 * reviews.
 */
const reviewedHotel = (world: World, id: string | number) => {
  const hotel = hotelWithId(id)
  return hotel && inMarket(world, hotel)
}

/** The newest first. Guests of plain hotels take no pictures. */
function reviewsOf({ clock }: World, hotel: Hotel): Review[] {
  return Array.from({ length: reviewCountOf(hotel) }, (_, place) => {
    const commentId = `${hotel.id}-${place}`
    // Every eighth review complains: of 23 reviews those at places 7 and 15, so such a hotel
    // counts 2 bad ones.
    const isComplaint = place % 8 === 7
    const room = place % hotel.rooms.length
    // The first six places read the table directly, so only place 0 has ten pictures. Later places
    // cycle through indexes 1 to 5: place 6 takes index 2 and has 2 pictures, place 10 takes index
    // 1 and has none.
    const pictures = hotel.stars < 4 ? 0 : [10, 0, 2, 3, 0, 1][place < 6 ? place : 1 + place % 5]!
    return {
      commentId,
      viewpointTypeIcon: isComplaint ? 'bad' : place % 3 === 2 ? 'neutral' : 'positive',
      consumerReviewScore: isComplaint ? '2.0' : place % 3 === 2 ? '4.0' : '5.0',
      userLiveDate: clock.now().subtract(3 + place * 6, 'day').format('YYYY年M月入住'),
      roomType: place % 5 === 4 ? '' : hotel.rooms[room]!.name,
      userReviewContent: isComplaint ? '空调声音有点大，早高峰电梯要等很久。' : praise[place % praise.length],
      picVideoDetails: Array.from({ length: pictures }, (_, view) =>
        ({ type: 'img', url: `/images/hotels/${hotel.id}/room${room + 1}-${view + 1}.svg`, identificationId: `${commentId}-${view}` })),
      hotelResponseContent: isComplaint || place % 4 === 0 ? thanks : '',
      userReviewChannel: place % 2 ? '来自合作平台' : '来自商旅用户',
    }
  })
}

answer(reviewCountApi, ({ hotelId }, { world }) => {
  const hotel = reviewedHotel(world, hotelId)
  if (!hotel) return refuse('酒店不存在')
  const reviews = reviewsOf(world, hotel)
  // A label needs more than twice its place in reviews to get a percentage. With 4 reviews the
  // first two labels have one and the last two say '暂无'; a new hotel has none at all.
  return ok({
    hotelReviewScore: hotel.score?.toFixed(1),
    hotelReviewCount: `${reviews.length}条点评`,
    hotelReviewLableList: ['位置', '卫生', '服务', '设施'].map((labelName, place) =>
      ({ labelName, labelGoodRate: reviews.length > place * 2 ? `${Math.round(82 + chance(hotel.id, 61, place) * 17)}%` : '暂无' })),
    consumerReviewCount: reviews.length,
    reviewCountWithImageVideo: reviews.filter(hasMedia).length,
    badReviewCount: reviews.filter(isBad).length,
  })
})

for (const [endpoint, belongs] of [[allReviewsApi, () => true], [picturedReviewsApi, hasMedia], [badReviewsApi, isBad]] as const) {
  answer(endpoint, ({ hotelId, pageNum, pageSize }, { world }) => {
    const hotel = reviewedHotel(world, hotelId)
    if (!hotel) return refuse('酒店不存在')
    // Filtering comes before slicing, so that pages are cut from the matching reviews only. Pages
    // count from 1: page 2 of size 10 takes the matches 10 to 19.
    return ok({ userReviewDetailList: reviewsOf(world, hotel).filter(belongs).slice((pageNum - 1) * pageSize, pageNum * pageSize) })
  })
}
