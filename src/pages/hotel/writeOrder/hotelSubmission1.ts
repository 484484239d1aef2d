import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import { cardGuarantee, type HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { Confirm } from '@/common/feedback'
import { ask } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { passes } from '@/mixins/orderForm/passes'
import type { Rooms } from './rooms'
import type { Stay } from './stay'

/** `ResonId` of a reason in the user's own words. */
const ownWords = 99

/** The invoice, the checks before an order, its request, and where the reply leads. */
export function hotelSubmission1Mixin(kit: BookingValidation, stay: Stay, rooms: Rooms) {
  const state = reactive({ needApplyInvoice: false, OtherReson: '' })
  const offersInvoice = computed(() => !kit.isFinance && !!stay.submitInfoData?.IsSupportApplyInvoice)
  const applyInvoiceDetail = computed(() => shownSettings.value.invoiceTitle)
  const wantsInvoice = () => offersInvoice.value && state.needApplyInvoice
  onLoad(() => changeSettings({ invoiceTitle: null }))
  kit.keepFields(state, ['needApplyInvoice'])
  kit.keepFields(state, ['OtherReson'])
  kit.keep('invoiceTitle', () => applyInvoiceDetail.value, invoiceTitle => changeSettings({ invoiceTitle }))

  const roomsToExplain = () => stay.needsReason ? kit.ResidentOverList.filter(({ IsOver }) => IsOver) : []

  function checkBookable() {
    const barred = stay.guests.filter(({ IsCanBook }) => IsCanBook === false)
    if (barred.length) void Confirm('提示', barred.map(({ Name, BookMsg }) => `${Name}${BookMsg ?? ''}\n`).join(''), '知道了')
    return !barred.length
  }

  const checkTrip = () => !kit.isTravelBussiness || (
    (!kit.showApplyInfo || kit.checkApplyForm(stay.guests))
    && kit.checkChangeReason()
    && kit.checkDepartment()
    && kit.checkCertificates()
    && kit.validateSubject()
  )

  const check = () => kit.checkContactPhone(stay.submitInfoData?.LastBookContactPhone)
    && checkBookable()
    && passes(roomsToExplain().every(({ overReasonInfo }) => overReasonInfo), '请填写超标原因', '超标原因')
    && passes(stay.internationalRoomList.every(({ personList }) => personList.length), '请选择入住人信息', '入住人')
    && checkTrip()
    && passes(!wantsInvoice() || applyInvoiceDetail.value?.Title, '请设置开票信息', '开票信息')
    && kit.checkCostCenters()
    && kit.checkBeLongCanSubmit()
    && rooms.isArrivalAhead()
    && rooms.isPriceSettled()

  function invoiceFields() {
    const { Tid: InvoiceTitleId, Title: InvoiceTitle, No: InvoiceTaxNum } = applyInvoiceDetail.value!
    return { InvoiceTitleId, InvoiceTitle, InvoiceTaxNum, Mobile: GetSettings().invoiceTitlePhone ?? '' }
  }

  function request(): HotelOrderRequest {
    const { HotelId, SupplierType, PolicyPriceInfo, ArrivalDate, DepartureDate } = stay.record!
    const isLite = !kit.isFinance && inChannel('journeyAsApplication', kit.refId)
    return {
      HotelId,
      SupplierType,
      PolicyPriceInfo: { PolicyId: PolicyPriceInfo?.PolicyId, UnitPrice: stay.unitPrice },
      CheckInDate: ArrivalDate,
      CheckOutDate: DepartureDate,
      ContactsInfo: { Name: stay.submitInfoData?.LastBookContactName, PhoneNum: stay.submitInfoData?.LastBookContactPhone },
      RoomCount: stay.selectedNum,
      ResidentInfos: stay.residents.map(({ guest, ...resident }) => ({
        ...resident,
        OverReason: roomsToExplain().find(({ RoomId }) => RoomId === resident.RoomIndex)?.overReasonInfo ?? '',
        NeedTravelForm: guest.NeedTravelForm ?? 0,
      })),
      RoomResidentNames: [],
      SpecialOptions: rooms.bedLike ? [rooms.bedLike.Id] : [],
      LateArrivalTime: rooms.arrival?.Time ?? '',
      ...stay.party,
      IsTravelBussiness: kit.isTravelBussiness,
      ResonId: ownWords,
      Reson: stay.needsReason ? kit.overReasonInfo : '',
      IsSelfPaid: stay.isSelfPaid,
      ExcessAmount: stay.overAmount,
      Remark: '',
      OtherCostDepartments: '',
      BookingReason: '',
      OtherReson: state.OtherReson,
      DepartmentId: kit.bookDepartmentId,
      ExternalBusinessOrderIds: isLite ? [GetSettings().journeyBizNo].flatMap(id => id || []) : kit.applyNoList(),
      TravelChangeReason: kit.changeReason,
      TravelBusinessCertifyList: kit.certificates,
      ...kit.costCenterFields(),
      ...kit.isFinance ? kit.financeFields() : kit.subjectFields(),
      ApplyInvoiceInfo: wantsInvoice() ? invoiceFields() : undefined,
      HotelCouponId: kit.couponId,
      HotelGiftPackageId: stay.chosenGift?.ProductId,
    }
  }

  function leadOn(serialNo = '', CanPay = false) {
    const order = { serialNo, productType: kit.productType }
    if (!CanPay) return navigateTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: serialNo })
    if (stay.bookNumData?.PayNode !== cardGuarantee) return navigateTo('/pages/payment/pay/pay', order)
    changeSettings({ hotelCardInfo: order })
    navigateTo('/pages/hotel/creditCard/creditCard')
  }

  const submitHotelOrder = () => kit.submitOrder({
    check,
    send: () => ask(SubmitHotelOrder, request()),
    onCreated: ({ Data }) => leadOn(Data.OrderSerialNo, Data.CanPay),
    onRefused: ({ Code, Msg = '' }) => Code === couponRefused ? void Confirm('提示', Msg, '知道了') : kit.tell(Msg),
  })

  return {
    ...toRefs(state),
    offersInvoice,
    applyInvoiceDetail,
    toCheckInvoice: () => navigateTo('/pages/hotel/invoice/index', { source: 'writeOrder' }),
    submitHotelOrder,
  }
}
