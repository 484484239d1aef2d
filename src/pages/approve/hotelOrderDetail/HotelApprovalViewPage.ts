import { computed, reactive } from 'vue'
import { inform } from '@/common/feedback'
import { removeFormatStr } from '@/common/utils/text'
import { statusCountdown } from '@/components/orders/statusHeader'
import { showOrderApplications } from '@/mixins/applications/handOver'
import { viewerMixin } from '@/mixins/common/viewer'
import { hotelApprovalMixin } from '@/mixins/approval/hotelApproval'

/** The page that a message to the approver opens. */
export function HotelApprovalViewPage() {
  const base = hotelApprovalMixin()
  const { resData: order, orderNo, productType, statusEntity } = base
  const { openPage } = viewerMixin()

  const stay = computed(() => {
    const { Check = '', PriceList = [] } = order.value?.BasicInfo ?? {}
    const [room] = PriceList
    const [checkIn = '', checkOut = '', nights = ''] = Check.split(' ')
    const [breakfast = '', cancelRule = ''] = room?.Desc?.split(' ') ?? []
    return { dates: `${checkIn} ${checkOut}`, nights, room, breakfast, cancelRule }
  })

  const overReasons = computed(() => (order.value?.hotelOrderRooms ?? [])
    .flatMap(({ RoomIndex, OverReason }) => OverReason ? [[`房间${RoomIndex}`, removeFormatStr(OverReason)] as const] : []))

  function explainMixedPayment() {
    const [first = '', ...others] = (order.value?.SharePaymentInfos ?? []).map(text => text.replace('&yen;', '￥'))
    return inform(`${first}\n${others.join('')}`)
  }

  return reactive({
    ...base,
    ...statusCountdown(() => statusEntity.value, base.getOrderDetail, ' '),
    stay,
    overReasons,
    explainMixedPayment,
    showApplications: () => showOrderApplications(productType, orderNo.value, openPage),
  })
}
