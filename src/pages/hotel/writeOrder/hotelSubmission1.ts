import { computed, reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { inChannel } from '@/common/channels'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import { cardGuarantee, type HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { inform } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { type ChosenTitle, titleNow } from '@/mixins/invoices/handOver'
import { passes } from '@/mixins/orderForm/passes'
import { pickerPage } from '@/mixins/pickers/picker'
import type { Rooms } from './rooms'
import type { Stay } from './stay'

/** `ResonId` of a reason in the user's own words. */
const ownWords = 99

/** The invoice, the checks before an order, its request, and where the reply leads. */
export function hotelSubmission1Mixin(kit: BookingValidation, stay: Stay, rooms: Rooms) {
  const state = reactive({
    needApplyInvoice: false,
    /** The title with its phone, as they were saved. */
    applyInvoiceDetail: undefined as ChosenTitle | undefined,
    OtherReson: '',
  })
  const offersInvoice = computed(() => !kit.isFinance && !!stay.submitInfoData?.IsSupportApplyInvoice)
  const wantsInvoice = () => offersInvoice.value && state.needApplyInvoice
  const openInvoice = pickerPage<ChosenTitle>('/pages/hotel/invoice/index', 'invoice', title => (state.applyInvoiceDetail = title))
  kit.keepFields(state, ['needApplyInvoice'])
  kit.keepFields(state, ['applyInvoiceDetail'])
  kit.keepFields(state, ['OtherReson'])

  const roomsToExplain = () => stay.needsReason ? kit.ResidentOverList.filter(({ IsOver }) => IsOver) : []

  function checkBookable() {
    const barred = stay.guests.filter(({ IsCanBook }) => !(IsCanBook ?? true))
    if (barred.length) void inform(barred.map(({ Name, BookMsg }) => `${Name}${BookMsg ?? ''}\n`).join(''))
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
    && passes(!wantsInvoice() || state.applyInvoiceDetail?.Title, '请设置开票信息', '开票信息')
    && kit.checkCostCenters()
    && kit.checkBeLongCanSubmit()
    && rooms.isArrivalAhead()
    && rooms.isPriceSettled()

  async function invoiceFields() {
    const { Tid: InvoiceTitleId, Title: InvoiceTitle, No: InvoiceTaxNum, Mobile = '' } = state.applyInvoiceDetail!
    return { ...await titleNow(InvoiceTitleId).catch(() => ({ InvoiceTitleId, InvoiceTitle, InvoiceTaxNum })), Mobile }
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
        OverReason: roomsToExplain().find(({ RoomId }) => isSameId(RoomId, resident.RoomIndex))?.overReasonInfo ?? '',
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
      HotelCouponId: kit.couponId,
      HotelGiftPackageId: stay.chosenGift?.ProductId,
    }
  }

  function leadOn(serialNo = '', CanPay = false) {
    if (!CanPay || stay.bookNumData?.PayNode !== cardGuarantee) return kit.openOrder(serialNo, CanPay)
    guaranteedOrder.give({ serialNo, productType: kit.productType }, () => navigateTo('/pages/hotel/creditCard/creditCard'))
    return serialNo
  }

  const submitHotelOrder = () => kit.submitOrder({
    commitment: () => ({
      总价: stay.TotalPrice,
      个人支付: stay.isSelfPaid ? stay.overAmount : 0,
      房间数: `${stay.selectedNum}间`,
      手机号: stay.submitInfoData?.LastBookContactPhone,
    }),
    check,
    async send() {
      const order = request()
      return ask(SubmitHotelOrder, wantsInvoice() ? { ...order, ApplyInvoiceInfo: await invoiceFields() } : order)
    },
    onCreated: ({ Data }) => leadOn(Data.OrderSerialNo, Data.CanPay),
    onRefused: reply => reply.Code === couponRefused ? void inform(reply.Msg ?? '') : tellRefusal(reply),
  })

  return {
    ...toRefs(state),
    offersInvoice,
    toCheckInvoice: () => openInvoice(state.applyInvoiceDetail, { source: 'writeOrder' }),
    submitHotelOrder,
  }
}
