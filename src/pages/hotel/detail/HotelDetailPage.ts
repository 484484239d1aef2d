import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { GetRoomList } from '@/common/endpoints/hotel/rooms'
import { GetFacility } from '@/common/hotel/facilities'
import { isPlatformDistribution } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { bindListPage, suppliers } from '@/common/members/supplierBind'
import { olderDetailMixin } from '@/mixins/hotel/detail/olderDetail'
import { isSoldOut, type OlderRate, type OlderRoom } from '@/mixins/hotel/detail/olderRooms'
import { toWriteOrderPage } from '@/mixins/orderForm/v1/routing'

const namesInOffer: Partial<Record<number, string>> = { [suppliers.ctrip]: '携程', [suppliers.meituan]: '美团会员' }

/** One hotel with its rooms, in the first generation. */
export function HotelDetailPage() {
  const detail = olderDetailMixin({
    isInternational: !!GetSettings().isInternationalHotel,
    unfoldsFirstRoom: true,
    askRooms: ({ params, isInternational, persons: { AuitCount: NumberOfAdults, ChildAges } }) =>
      ask(GetRoomList, { ...params, ...isInternational && { NumberOfAdults, ChildAges } }),
  })

  const refId = String(isPlatformDistribution())
  const unbound = computed(() => (inChannel('withoutBinding', refId) ? [] : shownSettings.value.binCompanyInfos ?? [])
    .flatMap(binding => binding?.CanSupplierMemberContrast && !binding.IsSupplierMemberContrast ? binding.SupplierType : []))

  function toCreateOrder(rate: OlderRate) {
    if (!isSoldOut(rate)) void toWriteOrderPage(productTypeConfig.hotel, 0, open => detail.book(rate, open))
  }

  return reactive({
    ...detail,
    facilities: computed(() => GetFacility(detail.detailData.value.FacilityList ?? [])),
    offersHuazhu: computed(() => unbound.value.includes(suppliers.huazhu)),
    showBindTitle: computed(() =>
      inChannel('namesUnboundSuppliers', refId) ? unbound.value.flatMap(type => namesInOffer[type] ?? []).join('、') : ''),
    toBindList: () => navigateTo(bindListPage, { hotelId: detail.HotelId }),
    /** One room is unfolded at a time. */
    unfold({ Id }: OlderRoom) {
      for (const room of detail.roomList.value) room.IsShowPolicy = isSameId(room.Id, Id)
    },
    toCreateOrder,
  })
}

export type HotelDetail1 = ReturnType<typeof HotelDetailPage>
