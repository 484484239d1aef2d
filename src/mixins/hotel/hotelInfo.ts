import { computed, reactive, toRefs } from 'vue'
import { currentPage, navigateBack, navigateTo, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { filled } from '@/common/endpoint'
import { GetHotelDetail, GetHotelImgList, type HotelInfo, type HotelPicture, type PictureType } from '@/common/endpoints/hotel/info'
import { inform } from '@/common/feedback'
import { addOftenUsedHotel } from '@/common/hotel/oftenUsed'
import { type OpenedHotel, openedHotel } from '@/common/hotel/openHotel'
import { publicConfigKey } from '@/common/products'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { bindListPage, getUnboundSuppliers, lastUnboundSuppliers, suppliers } from '@/common/members/supplierBind'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'

/** The hotel that the page's address names, with its pictures. Until the service has told, it is what the list knew. */
export function hotelInfoMixin() {
  const page = usePage()
  const { Hid: HotelId = '', isInternational } = page.query
  const opened = openedHotel.take()
  const row = opened?.row

  const state = reactive({
    detailData: { ...row, StarRating: row?.StarRate, IsInternational: isInternational === '1' } as Partial<HotelInfo>,
    /** No reply has come, or a refusal while another page lay above. */
    hasFailed: false,
    pictures: [] as HotelPicture[],
    ImageTypeList: [] as PictureType[],
  })

  async function leaveWith(message: string, button: string) {
    if (currentPage() !== page) return void (state.hasFailed = true)
    await inform(message, button)
    if (currentPage() === page) navigateBack()
  }

  async function getHotelDetail() {
    state.hasFailed = false
    const reply = await ask(GetHotelDetail, { HotelId })
    if (!reply) return void (state.hasFailed = true)
    if (!GetResultState(reply) || !reply.Data) return leaveWith(reply.Msg ?? '', '返回列表')
    const { IsInternational = false } = state.detailData = reply.Data
    // Whoever has gone back may be searching another city by now.
    if (!pages.includes(page)) return
    changeSettings({ isInternationalHotel: IsInternational })
  }

  async function getHotelImgList() {
    const reply = await ask(GetHotelImgList, { HotelId, Type: 3, IsGroup: 0 })
    if (!GetResultState(reply)) return
    state.pictures = reply!.Data?.ImageList ?? []
    state.ImageTypeList = reply!.Data?.ImageTypeList ?? []
  }

  async function handelAddOften() {
    const { HotelName = '', LogUrl = row?.ImageSrc, City } = state.detailData
    await addOftenUsedHotel(Number(HotelId), HotelName, LogUrl, City)
    state.detailData.IsUsuallyUsed = true
  }

  return {
    ...toRefs(state),
    HotelId,
    isValid: Number(HotelId) > 0,
    /** What only the list knows of it. */
    listed: row ?? {},
    opened,
    imageList: computed((): HotelPicture[] => {
      const Src = row?.ImageSrc || state.detailData.LogUrl
      return state.pictures.length || !Src ? state.pictures : [{ Src }]
    }),
    ShowMap: computed(() => {
      const { Geo, IsInternational } = state.detailData
      return !!filled(Geo) && ![0, -1].includes(Number(Geo?.Lat)) && !IsInternational
    }),
    getHotelDetail,
    getHotelImgList,
    loadHotel: () => Promise.all([getHotelDetail(), getHotelImgList()]),
    refuseId: () => leaveWith('酒店ID无效，请重新选择', '知道了'),
    handelAddOften,
  }
}

/** The offer to bind the member's own memberships at the suppliers of rooms. Afterwards `fromPage` decides how he finds the hotel again. */
export function supplierOfferMixin(HotelId: string, fromPage?: 'hotelInfo', opened?: OpenedHotel) {
  const store = useCommonStore()
  const state = reactive({ bindCtripCoupon: false })
  const unbound = computed(lastUnboundSuppliers)
  /** Undefined while nobody has told. */
  const offersBinding = computed(() => !inChannel('withoutBinding') && !store.QuvexTraceId && unbound.value && unbound.value.length > 0)

  return {
    bindCtripCoupon: computed(() => state.bindCtripCoupon),
    /** The suppliers whose marks show; nothing while there is no offer. */
    suppliersToBind: computed(() => offersBinding.value
      ? unbound.value!.filter(type => !state.bindCtripCoupon || type === suppliers.ctrip)
      : undefined),
    offersBinding,
    initBindInfo: getUnboundSuppliers,
    async getBindCtripCouponConfig() {
      state.bindCtripCoupon = await GetEnterpriseConfig(publicConfigKey.bindCtripCoupon)
    },
    toBind: () => openedHotel.give(opened, () => navigateTo(bindListPage, { fromPage, hotelId: HotelId })),
  }
}
