import { computed, reactive } from 'vue'
import { currentPage, navigateTo, onHide, usePage } from '@/kit/page'
import { callPhone } from '@/common/app'
import { deployment } from '@/common/deployment'
import { cardGuarantee } from '@/common/endpoints/hotel/bookingTypes'
import type { HotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { isPlatformDistribution } from '@/common/login'
import { changeSettings, GetSettings } from '@/common/settings'
import { hotelOrderMixin } from '@/mixins/orders/hotelOrder'
import { hotelPriceMixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { statusOfFields } from '@/mixins/orders/status'
import { hotelOrderLoading } from '@/mixins/orders/v1/hotelOrder1'
import { orderDetail1Mixin } from '@/mixins/orders/v1/orderDetail1'

const channelWithoutRebooking = 151
const bookAgainButton = 304
const cancelPage = '/pages/hotel/orderCancel/orderCancel'

const ring = (phoneNumber: string) => callPhone(phoneNumber.replaceAll('\r\n', ''))

/** A hotel order in the first generation. */
export function HotelOrderDetailPageV1() {
  const frame = usePage()
  const mayBookAgain = Number(isPlatformDistribution()) !== channelWithoutRebooking
  /** Until the user has gone on from here, the way back leads to his trips. */
  let isBack = true
  onHide(() => void (isBack &&= currentPage() === frame))

  const base = orderDetail1Mixin<HotelOrderInfo>({
    ...hotelOrderLoading(),
    statusOf: order =>
      statusOfFields({ ...order, ButtonList: order.ButtonList?.filter(({ Type }) => mayBookAgain || Number(Type) !== bookAgainButton) }),
    onRefresh: (): unknown => getHotelOrderPrice({ SerialNo: orderNo.value }),
    goesPlainlyBack: () => !isBack,
    buttons,
  })
  const { productType, orderNo, resData, leaveFor } = base
  const { priceDetailData, getHotelOrderPrice } = hotelPriceMixin()
  const hotel = hotelOrderMixin(base, { openHelp: () => {}, bookAgain })
  changeSettings({ orderProductType: productType })

  function buttons(): ButtonTable {
    return {
      ...hotel.buttons,
      100: pay,
      6: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, PayNode: resData.value?.PayNode ?? 0 }),
      303: ({ Link }) => ring(Link),
      611: ({ Link }) => leaveFor('/pages/hotel/rebate/rebate', { OrderSerialNo: Link }),
      616: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, isapply: 1 }),
      1000: bookAgain,
    }
  }

  function pay(button: OrderButton): void {
    if (resData.value?.PayNode !== cardGuarantee) return base.pay(button)
    changeSettings({ hotelCardInfo: { serialNo: button.Link, productType } })
    leaveFor('/pages/hotel/creditCard/creditCard')
  }

  function bookAgain(): void {
    if (!mayBookAgain || !resData.value?.HotelId) return
    const { HotelId, IsTravelBussiness, BasicInfo: { IsInternational = false } } = resData.value
    if (!hotel.prepareBooking(!!IsTravelBussiness, IsInternational)) return
    changeSettings({ isInternationalHotel: IsInternational })
    navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: HotelId })
  }

  function toCostDetail() {
    changeSettings({ hotelCostDetail: priceDetailData.value ?? {} })
    navigateTo('/components/hotel/costDetail')
  }

  return reactive({
    ...base,
    isddIndex: String(GetSettings().RefId) !== deployment.dingTalkLiteRefId,
    isShared: computed(() => !!priceDetailData.value?.SharePaymentInfos?.length),
    mayBookAgain,
    bookAgain,
    toCostDetail,
    ring,
  })
}
