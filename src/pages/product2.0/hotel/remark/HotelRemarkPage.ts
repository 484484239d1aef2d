import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateBack, onLoad, onPageScroll, onReachBottom, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import {
  allReviewsApi,
  badReviewsApi,
  picturedReviewsApi,
  type Review,
  reviewCountApi,
  type ReviewCounts,
  type ReviewMedia,
} from '@/common/endpoints/hotel/reviews'
import { pagedList } from '@/common/pagedList'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { useIndexHotelStore } from '@/common/store/indexHotel'

const tabs = [
  { type: 'all', name: '全部', counted: 'consumerReviewCount' },
  { type: 'imgVideo', name: '有图/视频', counted: 'reviewCountWithImageVideo' },
  { type: 'bad', name: '差评', counted: 'badReviewCount' },
] as const
type TabType = typeof tabs[number]['type']

const hotelReviewApis = { all: allReviewsApi, imgVideo: picturedReviewsApi, bad: badReviewsApi }
const pageSize = 10

/** What guests say of a hotel. */
export function HotelRemarkPage() {
  const { Hid: hotelId = '', lowestPrice = '', ReviewScoreDesc = '' } = usePage().query
  const state = reactive({
    gatherInfo: undefined as ReviewCounts | undefined,
    tabType: 'imgVideo' as TabType,
    showSkeleton: true,
    /** Why there is nothing to show. */
    msg: '',
    showBottomRoom: false,
    /** Of the picture that the viewer opens with, while it is open. */
    currentIndex: undefined as number | undefined,
  })

  const choice = asLeft({ tab: undefined as TabType | undefined })
  const tabList = computed(() => tabs.map(({ type, name, counted }) => ({ type, name, count: state.gatherInfo?.[counted] ?? 0 })))

  const list = pagedList<Review>('commentId', async (pageNum) => {
    const { type, count } = tabList.value.find(({ type }) => type === state.tabType)!
    const { data } = await $request({ apiName: hotelReviewApis[type], params: { hotelId, pageSize, pageNum } })
    const rows = data?.userReviewDetailList ?? []
    return { rows, isLast: !rows.length || (pageNum - 1) * pageSize + rows.length >= count }
  })

  async function getAllData() {
    if (!state.gatherInfo) return
    try {
      await list.next()
    }
    catch (error) {
      if (list.rows.length) throw error
      state.msg = failureText(error)
    }
  }

  async function initPage() {
    state.showSkeleton = true
    try {
      const { data } = await $request({ apiName: reviewCountApi, params: { hotelId } })
      state.gatherInfo = data ?? {}
      state.tabType = choice.tab ?? (data?.reviewCountWithImageVideo ? 'imgVideo' : 'all')
      await getAllData()
    }
    catch (error) {
      state.msg = failureText(error)
    }
    state.showSkeleton = false
  }

  onLoad(initPage)
  onReachBottom(getAllData)
  onPageScroll(top => (state.showBottomRoom ||= top > 100))

  const allImgList = computed(() => list.rows.flatMap(({ picVideoDetails, userReviewContent = '' }) =>
    (picVideoDetails ?? []).filter(({ type }) => type === 'img').map(picture => ({ ...picture, userReviewContent }))))

  return reactive({
    ...toRefs(state),
    lowestPrice,
    ReviewScoreDesc,
    tabList,
    list,
    allImgList,
    initPage,
    getAllData,
    handleTab(type: TabType) {
      state.tabType = choice.tab = type
      list.clear()
      return getAllData()
    },
    viewImg({ identificationId }: ReviewMedia) {
      $Sensors.clickTrack('hotel_detail_review_pic_click', '酒店_详情页_点评图片页')
      const index = allImgList.value.findIndex(picture => isSameId(picture.identificationId, identificationId))
      if (index >= 0) state.currentIndex = index
    },
    lookRoom() {
      useIndexHotelStore().setBackFromRemarkPage(true)
      navigateBack()
    },
  })
}
