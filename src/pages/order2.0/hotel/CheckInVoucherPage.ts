import { computed, reactive, toRefs } from 'vue'
import { navigateBack, onLoad, usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { pageTimers } from '@/kit/timers'
import { isSpecialPlat } from '@/common/addresses'
import { stamp } from '@/common/clock'
import { GetHotelOrderInfo, type HotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { isPersonalWechat } from '@/common/utils/StaticUtil'
import { voucherTexts } from './voucherTexts'

/** What the guest shows at the front desk. `draw` gives the voucher as a PNG data address. */
export function CheckInVoucherPage(draw: () => Promise<string>) {
  const { orderNo } = usePage().query
  const state = reactive({
    order: undefined as HotelOrderInfo | undefined,
    loaded: false,
    failure: undefined as string | undefined,
    languageIndex: 1,
    imgSrc: '',
    show: false,
  })
  const timers = pageTimers()

  async function getOrderDetail() {
    if (!orderNo) {
      state.failure = '请提供订单号'
      Toast(state.failure)
      return void timers.after(1000, navigateBack)
    }
    state.failure = undefined
    try {
      state.order = await $request({ apiName: GetHotelOrderInfo, params: { SerialNo: orderNo } })
    }
    catch (refusal) {
      state.failure = failureText(refusal)
      throw refusal
    }
    finally {
      state.loaded = !state.failure
    }
  }
  onLoad(getOrderDetail)

  const texts = computed(() => voucherTexts[state.languageIndex]!)

  const boxes = computed(() => {
    const words = texts.value
    const { BasicInfo: stay, ResidentList, FlightInfo: ticket } = state.order ?? {}
    const room = stay?.PriceList?.[0]
    const trip = [
      [words.hotel, stay?.HotelName],
      [words.guest, ResidentList?.join(';') || '-'],
      [words.checkIn, stay?.CheckInDate],
      [words.checkOut, stay?.CheckOutDate],
      ...room ? [[words.roomType, room.Name], [words.rooms, `${room.Amount}间`]] : [],
    ]
    if (!ticket?.TicketNo) return [{ title: words.trip, rows: trip }]
    const { TicketNo, DepCity, ArrCity, DepDate, FlightNo } = ticket
    const flight = [[words.ticketNo, TicketNo], [words.from, DepCity], [words.to, ArrCity], [words.date, DepDate], [words.flight, FlightNo]]
    return [{ title: words.trip, rows: trip }, { title: words.flightInfo, rows: flight }]
  })

  let isDrawing = false
  async function generateImage() {
    if (isDrawing) return
    isDrawing = true
    try {
      // Another app's browser downloads nothing, but keeps a picture that is pressed long.
      if (!phone.system && (isSpecialPlat() || isPersonalWechat())) await H5SaveImage()
      else await saveBase64ImgFile({ base64data: await draw() })
    }
    catch {
      state.show = false
      Toast('图片保存失败')
    }
    isDrawing = false
  }

  async function saveBase64ImgFile({ base64data }: { base64data: string }) {
    await phone.savePicture(base64data, `${stamp()}.png`)
    Toast(phone.system ? '图片保存成功，请到手机相册查看' : '图片已下载')
  }

  async function H5SaveImage() {
    Object.assign(state, { imgSrc: '', show: true })
    state.imgSrc = await draw()
  }

  const switchLanage = (index: number) => void (state.languageIndex = index)

  return reactive({ ...toRefs(state), texts, boxes, getOrderDetail, switchLanage, generateImage })
}
