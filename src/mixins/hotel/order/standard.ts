import { reactive, toRefs } from 'vue'
import { ValidateTravelStandard } from '@/common/endpoints/hotel/booking'
import type { CashBackInfo, Resident, StandardParams, StandardVerdict } from '@/common/endpoints/hotel/standardTypes'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Guests } from './guests'
import type { HotelOrder } from './hotelOrder'

/** Has the guests of a business trip judged by the travel standard. */
export function hotelStandardMixin(kit: OrderFormKit, order: HotelOrder, guests: Guests) {
  const state = reactive({
    cashBackInfo: {} as CashBackInfo,
    PayTypeOptionsForExcessAmount: null as StandardVerdict['PayTypeOptionsForExcessAmount'],
  })

  function validataStandard() {
    if (!kit.isTravelBussiness) return
    const residents = guests.orderPassengerList.map(({ Id, CustomerId, ResidentName, RoomIndex }): Resident => ({
      Id,
      ResidentId: Id,
      Name: ResidentName,
      ResidentName,
      CustomerId,
      RoomIndex,
      OverReason: '',
      ProcessInstanceId: order.applicationOf(CustomerId),
    }))
    kit.simplePassengerList = residents
    if (residents.length) return kit.checkStandard(ValidateTravelStandard, paramsFor(residents), ({ Data }) => takeVerdict(Data))
    kit.clearVerdict()
    takeRewards({})
  }

  function paramsFor(residents: Resident[]): StandardParams {
    const { HotelId, ArrivalDate, DepartureDate, days, Days = days } = order.hotelPolicyInfo
    const applications = kit.isLoadedExternalOrder ? residents.map(one => one.ProcessInstanceId ?? '') : [kit.processInstanceId]
    return {
      HotelId,
      SingalRoomPrice: order.unitPrice,
      CheckInDate: ArrivalDate,
      CheckOutDate: DepartureDate,
      Days,
      ExternalId: kit.processInstanceId,
      ExternalIdList: kit.generation.bindsApplications ? applications.filter(Boolean) : kit.applicationIds,
      HotelCouponId: kit.usedCoupons[0]?.CouponId ?? 0,
      UsedCoupons: kit.usedCoupons,
      HotelGiftPackageId: order.chosenGift?.ProductId ?? 0,
      StandardAmount: order.StandardAmount,
      IsPrivilegeStaffs: order.IsPrivilegeStaffs,
      RoomResidentList: [...new Set(residents.map(({ RoomIndex }) => RoomIndex))].map((RoomId) => {
        const ResidentInfos = residents.filter(({ RoomIndex }) => RoomIndex === RoomId)
        return { RoomId, CustomerIds: ResidentInfos.map(({ CustomerId }) => CustomerId || kit.generation.outsiderId), ResidentInfos }
      }),
    }
  }

  function takeVerdict(verdict: StandardVerdict) {
    const unnamed = kit.travellersOf().map(guest => ({ ...guest, IsCanBook: true, NeedTravelForm: 0 }))
    kit.takeVerdict({
      overAmount: verdict.ExcessAmount,
      rules: verdict.BreakRuleList,
      reasons: verdict.BreakRuleReasonInfos,
      passengers: verdict.RoomResidentOverList,
      bookable: [...unnamed, ...verdict.BookingConfigList ?? []],
      IsUseZorvelApproval: verdict.IsUseZorvelApproval,
    })
    takeRewards(verdict)
  }

  function takeRewards({ PayTypeOptionsForExcessAmount, CashBackInfo }: StandardVerdict) {
    state.PayTypeOptionsForExcessAmount = PayTypeOptionsForExcessAmount?.length ? PayTypeOptionsForExcessAmount : undefined
    state.cashBackInfo = CashBackInfo ?? {}
    kit.cashbackAmount = state.cashBackInfo.TotalCashBackPrice ?? 0
  }

  return reactive({ ...toRefs(state), validataStandard })
}
export type HotelStandard = ReturnType<typeof hotelStandardMixin>
