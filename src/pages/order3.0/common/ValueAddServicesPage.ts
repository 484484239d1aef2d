import { computed, reactive } from 'vue'
import { navigateTo, onShow, usePage } from '@/kit/page'
import type { GiftItem } from '@/common/endpoints/orderForm/types'
import type { ValueService } from '@/common/endpoints/orders/services'
import { productTypeConfig } from '@/common/products'
import { $Sensors } from '@/common/analytics/sensors'
import { timesYuan } from '@/common/utils/money'
import { flightGiftItems } from '@/components/orderForm/extras/offers'
import { getValueAddServices, valueAddServices } from '@/components/orders/v3/orderCards'
import { currentInsurance, openClaimPage } from '@/mixins/hotelAfterSales/insurance'
import { handedOverMixin } from './handedOver'

const giftPackType = 2
const notYetClaimable = 20

/** "共￥58(￥29/份×2份)" */
export const costText = (price: number, count: number) => `共￥${timesYuan(price, count)}(￥${price}/份×${count}份)`

/** What an order carries beside the booking itself. */
export function ValueAddServicesPage(openRichPopup: () => unknown = () => {}) {
  const productType = Number(usePage().query.productType)
  const source = (['hotel', 'flight', 'train'] as const).find(name => productTypeConfig[name] === productType)
  const handed = handedOverMixin(valueAddServices.take(), serialNo => source && getValueAddServices(source, serialNo))
  const { detail, serialNo } = handed
  const isHotel = source === 'hotel'

  const giftPackPopup = reactive({ open: false, title: undefined as string | undefined, data: [] as GiftItem[] })
  const richPopup = reactive({ title: '', data: '' })

  const setPointText = (amount: number) => `${isHotel ? '离店' : '到达'}后得${amount}积分`
  const setCashbackText = (amount: number) => `${isHotel ? '离店' : '到达'}得${amount}元`

  const cashBacks = computed(() => (detail.value.OrderReturnCashInfo?.PassengerReturnCashDetailList ?? [])
    .map(({ CustomerName, ReturnCashAmt }) => ({ name: CustomerName, text: setCashbackText(ReturnCashAmt) })))

  const points = computed(() => {
    const { PassengerBonusPointsDetailList: each, TotalBonusPointsAmount: total = 0 } = detail.value.OrderBonusPointsInfo ?? {}
    if (each?.length) return each.map(one => ({ name: one.PassengerName, text: setPointText(one.BonusPointsAmount) }))
    return total > 0 ? [{ name: '', text: setPointText(total) }] : []
  })

  const hotelInsurance = currentInsurance(serialNo, () => isHotel ? detail.value.InsuranceList?.[0] : undefined)

  // Else a claim that has just been made would still be offered.
  let isClaiming = false
  onShow(async () => {
    if (!isClaiming) return
    isClaiming = false
    await handed.load()
  })

  function toInsuranceDetail(url?: string) {
    if (!isHotel) return navigateTo('/pages/index/iframeWeb', { url })
    const Status = hotelInsurance.value?.Status ?? 0
    if (Status !== notYetClaimable) $Sensors.clickTrack('hotel_order_service_insurance_click', '酒店_本单服务页_酒店取消险理赔')
    isClaiming = openClaimPage(serialNo, { Status, Reply: detail.value.Reply })
  }

  function onServiceTipsClick({ YouxiangProduct }: ValueService) {
    const { Title = '', FlightProductType, Description = '' } = YouxiangProduct?.YouXiangServiceInfo ?? {}
    if (FlightProductType === giftPackType) {
      Object.assign(giftPackPopup, { open: true, title: Title, data: flightGiftItems(YouxiangProduct?.Gifts) })
      return
    }
    Object.assign(richPopup, { title: `${Title || '富文本'}详情`, data: Description })
    openRichPopup()
  }

  return reactive({ ...handed, source, cashBacks, points, hotelInsurance, giftPackPopup, richPopup, toInsuranceDetail, onServiceTipsClick })
}
