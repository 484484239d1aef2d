import { computed, reactive, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { LastGuest } from '@/common/endpoints/hotel/bookingTypes'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { followEditor } from '@/mixins/travellers/corrections'
import { chooseTravellers, type ChosenTravellers } from '@/mixins/travellers/handOver'
import { forPicker, type Guest, type GuestRoom, isSameParty, isSamePerson, nameOf } from './guestRules'
import type { HotelOrder } from './hotelOrder'

/** The rooms of an order, and who stays in each. */
export function guestsMixin(kit: OrderFormKit, order: HotelOrder) {
  const state = reactive({
    checkRoomList: [] as GuestRoom[],
    /** He is at the list of travellers. */
    isChoosing: false,
  })
  /** Guests of the last order who wait for an empty first room. */
  let lastBookPersons: Guest[] = []

  const everybody = () => state.checkRoomList.flatMap(({ personList }) => personList)
  const areCorrected = followEditor(everybody, kit)
  const adultsAbroad = (roomId: number) => kit.isInternational ? order.adultsIn(roomId) : undefined

  /** How many guests a room takes, where that is known. */
  const capacityOf = (roomId: number) => adultsAbroad(roomId) || order.hotelPolicyInfo.Person || undefined

  const orderPassengerList = computed(() => state.checkRoomList.flatMap(({ roomId, personList }) =>
    personList.filter(nameOf).map((guest, place) => ({
      ...guest,
      RoomIndex: roomId,
      ResidentId: guest.Id,
      ResidentName: nameOf(guest),
      IsCheckInCustomer: place === 0,
      NumberOfAdults: adultsAbroad(roomId),
    }))))
  kit.travellersOf = () => orderPassengerList.value
  const insidersPersonCount = computed(() => everybody().filter(({ CustomerId }) => CustomerId).length)
  const outsidersPersonCount = computed(() => everybody().length - insidersPersonCount.value)
  const isTaken = ({ personList }: GuestRoom) => personList.some(nameOf)
  const isEveryRoomTaken = computed(() => state.checkRoomList.length > 0 && state.checkRoomList.every(isTaken))

  // ---- rooms

  /** Adds empty rooms up to this count; the guests of the last order move into an empty first room. */
  function setRoomPerson(count = 0) {
    const rooms = state.checkRoomList
    while (rooms.length < count) rooms.push({ roomId: rooms.length + 1, personList: [] })

    const [first] = rooms
    if (kit.isOwn('guests')) lastBookPersons = []
    if (!first || first.personList.length || !lastBookPersons.length) return
    const capacity = capacityOf(first.roomId)
    first.personList = lastBookPersons.filter(guest => !everybody().some(isSamePerson(guest))).slice(0, capacity)
    passes(lastBookPersons.length <= (capacity ?? Infinity), `每间房最多入住${capacity}人，请确认入住人`)
    lastBookPersons = []
    if (kit.isTravelBussiness) kit.passengerChangeValidate(false)
  }

  function deleteRoomPerson(count: number) {
    state.checkRoomList.splice(count)
    kit.passengerChangeValidate()
  }

  /** Never fewer than the rate is sold from. */
  function setRoomCount(wanted: number) {
    const count = order.selectedNum = Math.max(wanted, order.canBookMinCount)
    if (count < state.checkRoomList.length) deleteRoomPerson(count)
    else setRoomPerson(count)
  }

  function takeLastGuests(guests: LastGuest[] = []) {
    if (!guests.length || kit.isOwn('guests')) return
    lastBookPersons = guests.map(guest => ({ ...guest, CustomerName: guest.Name }))
    setRoomPerson()
  }

  /** He leaves the room in which a late reply has put him. */
  function moveIn(room: GuestRoom, guests: Guest[]) {
    for (const other of state.checkRoomList) other.personList = other.personList.filter(guest => !guests.some(isSamePerson(guest)))
    room.personList = guests
  }

  // ---- choosing

  function addPerson(room: GuestRoom) {
    state.isChoosing = true
    chooseTravellers({
      roomId: room.roomId,
      maxCount: adultsAbroad(room.roomId) || order.hotelPolicyInfo.Person,
      chosen: room.personList.filter(nameOf).map(forPicker),
      inOtherRooms: state.checkRoomList.flatMap(({ roomId, personList }) => isSameId(roomId, room.roomId) ? [] : personList),
      condition: order.bookNumData?.VerificationCondition,
      ...kit.coverage(),
    }, { productType: kit.productType, isInternational: Number(kit.isInternational) })
  }

  /** Whether other people are in the room now. The same people may bring other certificates. */
  function takeChosenGuests({ roomId, people }: ChosenTravellers) {
    const room = state.checkRoomList.find(room => isSameId(room.roomId, roomId))
    if (!room) return false
    const isSame = isSameParty(room.personList, people)
    moveIn(room, people)
    return !isSame
  }

  function delPassenger(room: GuestRoom, guest: Guest) {
    room.personList = room.personList.filter(other => !isSamePerson(guest)(other))
    kit.passengerChangeValidate()
  }

  function checkApplyBill() {
    if (order.NoRoomTypeTips() && passes(orderPassengerList.value.length, '请添加入住人')) kit.openApplications()
  }

  const hasGuests = () =>
    passes(isEveryRoomTaken.value, '请选择入住人信息', `房间${state.checkRoomList.find(room => !isTaken(room))?.roomId}`)

  return reactive({
    ...toRefs(state),
    orderPassengerList,
    insidersPersonCount,
    outsidersPersonCount,
    isEveryRoomTaken,
    hasGuests,
    setRoomCount,
    capacityOf,
    takeLastGuests,
    moveIn,
    addPerson,
    takeChosenGuests,
    areCorrected,
    delPassenger,
    checkApplyBill,
  })
}
export type Guests = ReturnType<typeof guestsMixin>
