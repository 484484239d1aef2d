import { isSameId } from '@/common/endpoint'
import { ValidateTravelStandard } from '@/common/endpoints/hotel/booking'
import type { LastGuest } from '@/common/endpoints/hotel/bookingTypes'
import type { StandardParams, StandardVerdict } from '@/common/endpoints/hotel/standardTypes'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { Toast } from '@/common/feedback'
import { forPicker, nameOf } from '@/mixins/hotel/order/guestRules'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { inChannel } from '@/common/channels'
import { type OverRecord, taken } from '@/mixins/orderForm/v1/rules'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, chosenTravellers } from '@/mixins/travellers/handOver'
import { personKey } from '@/mixins/travellers/person'
import type { Occupant, Stay } from './stay'

function asOccupant({ Id, CustomerId, Name, EFirstName, ElastName, IdentityInfos, _asOf }: LastGuest & Partial<PassengerRecord>): Occupant {
  return { Id: Id || 0, CustomerId: CustomerId ?? '', Name, CustomerName: Name, EFirstName, ElastName, IdentityInfos, _asOf }
}

/** Who stays in which room, and what the travel standard says of them. */
export function guestsMixin(kit: BookingValidation, stay: Stay) {
  const roomWith = (id?: number) => stay.internationalRoomList.find(({ roomId }) => isSameId(roomId, id))
  const areCorrected = followEditor(() => stay.internationalRoomList.flatMap(({ personList }) => personList), kit)

  function params(): StandardParams {
    const RoomResidentList = stay.internationalRoomList.filter(({ personList }) => personList.length).map(({ roomId, personList }) => ({
      RoomId: roomId,
      CustomerIds: personList.map(({ CustomerId }) => CustomerId ?? ''),
      ResidentInfos: stay.residents
        .filter(({ RoomIndex }) => RoomIndex === roomId)
        .map(({ guest, ...resident }) => ({ ...resident, OverReason: '' })),
    }))
    return {
      HotelId: stay.record?.HotelId,
      Days: stay.record?.Days,
      CheckInDate: stay.record?.ArrivalDate,
      SingalRoomPrice: stay.unitPrice,
      ExternalId: kit.ProcessInstanceId,
      ArrivalDate: kit.DepartDate,
      HotelCouponId: kit.couponId,
      HotelGiftPackageId: stay.chosenGift?.ProductId,
      RoomResidentList,
    }
  }

  const roomRecords = ({ RoomResidentOverList }: StandardVerdict, { RoomResidentList }: StandardParams) => (RoomResidentOverList ?? [])
    .map((record): OverRecord => ({
      ...record,
      CustomerIds: RoomResidentList.find(({ RoomId }) => isSameId(RoomId, record.RoomId))?.CustomerIds.map(id => id ?? '') ?? [],
      CustomerNames: roomWith(record.RoomId)?.personList.map(nameOf).join('、') ?? '',
      people: roomWith(record.RoomId)?.personList.map(personKey) ?? [],
    }))
    .sort((one, other) => Number(one.RoomId) - Number(other.RoomId))

  function takeExcess({ ExcessAmount, IsOver, IsSupportPayForExcessAmount }: StandardVerdict) {
    stay.overAmount = ExcessAmount ?? 0
    if (stay.overAmount > 0 && inChannel('excessByReply', kit.isPlatformDistribution)) {
      kit.isOver = !!IsOver
      stay.isCanSelfPaid = !!IsSupportPayForExcessAmount
      if (kit.isChannelStandard) stay.overPayType = 1
    }
    if (!stay.canChoosePayer) stay.overPayType = 0
  }

  function checkHotelCanSetOrder() {
    if (!stay.guests.length) takeExcess({})
    return kit.checkStandard({
      endpoint: ValidateTravelStandard,
      params,
      recordsOf: ({ Data }, asked) => roomRecords(Data, asked),
      flagsOf: (guest, { Data }) =>
        Data.BookingConfigList?.find(({ CustomerId }) => CustomerId && isSameId(CustomerId, guest.CustomerId))
        ?? { IsCanBook: true, BookMsg: '' },
      onChecked: ({ Data }) => takeExcess(Data),
    })
  }

  /** The first guest of the member's last stay. */
  function takeLastGuest(guest?: LastGuest) {
    if (!guest?.Name) return
    const [EFirstName, ElastName] = guest.Name.includes('/') ? guest.Name.split('/') : []
    stay.internationalRoomList[0]!.personList = [asOccupant({ ...guest, EFirstName, ElastName })]
    void checkHotelCanSetOrder()
  }

  function addPerson(roomId: number) {
    chooseTravellers({
      roomId,
      maxCount: stay.roomItem?.Person ?? 1,
      chosen: roomWith(roomId)?.personList.map(forPicker) ?? [],
      inOtherRooms: stay.internationalRoomList.flatMap(room => isSameId(room.roomId, roomId) ? [] : room.personList),
      ...kit.coverage(),
    }, { productType: kit.productType, isInternational: 0 })
  }

  chosenTravellers.onGiven((choice) => {
    const room = roomWith(choice.roomId)
    if (!room) return
    const chosen = choice.people.slice(0, stay.roomItem?.Person).map(asOccupant).filter(nameOf)
    const { people, areOthers } = taken<Occupant>(chosen, room.personList)
    room.personList = people
    if (areCorrected() || areOthers) return checkHotelCanSetOrder()
  })

  function selectBusinessTrip() {
    if (!stay.guests.length) return Toast('请添加入住人')
    kit.openApplications(stay.guests.map(guest =>
      ({ ...guest, Name: (stay.IsInternational && nameOf({ ...guest, Name: '' })) || nameOf(guest) })))
  }

  return { checkHotelCanSetOrder, takeLastGuest, addPerson, areCorrected, selectBusinessTrip }
}
