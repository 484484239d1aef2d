import { ref } from 'vue'
import { showModal } from '@/kit/dialogs'
import { callPhone } from '@/common/app'
import { inChannel } from '@/common/channels'
import { Reminder, type ReminderMessage } from '@/common/endpoints/hotel/orderDetail'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { agrees, inform } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, searchAnew } from '@/common/settings'
import { useTrip } from '@/common/trip'
import type { ButtonTable, orderPageMixin } from './orderPage'

type OrderPage = Pick<ReturnType<typeof orderPageMixin>, 'orderNo' | 'leaveFor' | 'pay' | 'revoke'>

/** What a hotel order's details of all generations share. */
export function hotelOrderMixin(page: OrderPage, own: { openHelp: () => unknown, bookAgain: () => unknown }) {
  /** The reminder's answer, while its dialog shows. */
  const confirmMsg = ref<ReminderMessage>()
  const trip = useTrip()
  let isReminding = false

  async function handleReminder() {
    if (isReminding) return
    isReminding = true
    try {
      const params = { OrderSerialNo: page.orderNo.value }
      confirmMsg.value = (await $request({ apiName: Reminder, params })).Data ?? {}
    }
    finally {
      isReminding = false
    }
  }

  /** Whether the hotel's page may open for a new booking of this kind; if so, everything is ready for it. */
  function prepareBooking(isBusiness: boolean, isInternational: boolean) {
    const { isLogin, IsPermittedBookHotel, IsPermittedBookInternationalHotel } = GetSettings()
    // Whoever looks at the order by a link signs in first.
    const isLimited = isBusiness && isLogin
    if (isLimited && isInternational && !IsPermittedBookInternationalHotel) {
      void showModal({ title: '', content: '根据贵司的差旅标准，您目前不能使用国际酒店功能。', showCancel: false })
      return false
    }
    if (isLimited && !isInternational && !IsPermittedBookHotel) {
      void inform('根据贵司的差旅标准，您目前不能使用国内酒店功能。', '确定')
      return false
    }
    trip.ProcessInstanceId = ''
    searchAnew()
    changeSettings({ isInternationalHotel: isInternational })
    return true
  }

  async function callPartner({ Link }: OrderButton) {
    const notice = '此订单享受携程会员同等权益，如出现【到店无房】请联系携程客服为您服务。'
    if (await agrees(notice, '联系携程')) await callPhone(Link)
  }

  const buttons: ButtonTable = {
    100: page.pay,
    303: own.openHelp,
    304: own.bookAgain,
    613: page.revoke,
    614: () => page.leaveFor('/pages/hotel/invoice/index', { source: 'orderDetail', serialNo: page.orderNo.value }),
    1000: () => inChannel('withoutHotelRebooking') || own.bookAgain(),
    3030: callPartner,
  }

  return { confirmMsg, buttons, handleReminder, prepareBooking }
}
