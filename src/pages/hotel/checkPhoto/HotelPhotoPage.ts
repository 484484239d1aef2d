import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { GetHotelImgList, type HotelPicture } from '@/common/endpoints/hotel/info'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'

const allTypes = '_check_all'

/** All pictures of a hotel, by their kinds. */
export function HotelPhotoPage() {
  const { Hid: HotelId = '' } = usePage().query
  const { content, ...opening } = openingMixin(async () =>
    (await $request({ apiName: GetHotelImgList, params: { HotelId, Type: 3, IsGroup: 0 } })).Data ?? {})
  const state = reactive({ ...toRefs(asLeft({ currentKey: allTypes })), isShowSwiper: false, currentIndex: 0 })

  const isShowAll = computed(() => state.currentKey === allTypes)
  const imgList = computed(() => (content.value?.ImageList ?? []).filter(({ Type }) => isShowAll.value || Type === state.currentKey))

  const tabs = computed(() => {
    const types = content.value?.ImageTypeList ?? []
    return [
      { key: allTypes, title: `全部 ${types.reduce((sum, { Amount = 0 }) => sum + Amount, 0)}` },
      ...types.map(({ Type, Amount = 0 }) => ({ key: Type, title: `${Type} ${Amount}` })),
    ]
  })

  /** In the order in which their kinds first occur. */
  const typeImgList = computed(() => [...new Set(imgList.value.map(({ Type }) => Type))]
    .map(Type => ({ Type, pictures: imgList.value.filter(picture => picture.Type === Type) })))

  return reactive({
    ...toRefs(state),
    ...opening,
    content,
    tabs,
    isShowAll,
    imgList,
    typeImgList,
    swiperTitle: computed(() => `${state.currentIndex + 1}/${imgList.value.length} ${imgList.value[state.currentIndex]?.Type ?? ''}`),
    showSwiper(picture: HotelPicture) {
      state.currentIndex = imgList.value.indexOf(picture)
      state.isShowSwiper = true
    },
  })
}
