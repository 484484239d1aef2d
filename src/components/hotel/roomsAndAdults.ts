import { computed, reactive, ref } from 'vue'
import { Toast } from '@/common/feedback'
import { getHotelSearch } from '@/common/hotel/search'

export interface HotelRoom {
  /** Adults. */
  personCount: number
}

const maxRooms = 8
const maxInRoom = 14
const maxPersons = 20

export const countPersons = (rooms: HotelRoom[]) => rooms.reduce((total, { personCount }) => total + personCount, 0)

/** The rooms of a stay abroad while they are being chosen. */
export function roomsAndAdults() {
  const rooms = ref<HotelRoom[]>([])
  const isFull = computed(() => countPersons(rooms.value) >= maxPersons)

  return reactive({
    rooms,
    canAddRoom: computed(() => rooms.value.length < maxRooms && !isFull.value),
    canAddPerson: ({ personCount }: HotelRoom) => personCount < maxInRoom && !isFull.value,

    load() {
      rooms.value = getHotelSearch(true).rooms ?? []
    },
    addRoom() {
      if (rooms.value.length === maxRooms) Toast(`最多可订${maxRooms}个房间`)
      else if (isFull.value) Toast(`最多可选择${maxPersons}个入住人`)
      else rooms.value.push({ personCount: 1 })
    },
    removeRoom(index = rooms.value.length - 1) {
      if (rooms.value.length > 1) rooms.value.splice(index, 1)
    },
    addPerson(room: HotelRoom) {
      if (room.personCount === maxInRoom) Toast(`单个房间最多入住${maxInRoom}个人`)
      else if (isFull.value) Toast(`最多可选择${maxPersons}名入住人`)
      else room.personCount++
    },
    removePerson(room: HotelRoom) {
      if (room.personCount > 1) room.personCount--
    },
  })
}
