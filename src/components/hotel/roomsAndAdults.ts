import { computed, reactive, ref } from 'vue'
import { Toast } from '@/common/feedback'
import { countPersons } from '@/common/hotel/search'

export interface HotelRoom {
  /** Adults. */
  personCount: number
}

const maxRooms = 8
const maxInRoom = 14
const maxPersons = 20

const tooManyRooms = `最多可订${maxRooms}个房间`

/** The search abroad stops at the last adult; a hotel's page lets rooms be added beyond, and objects at the end. */
const variants = {
  abroad: { stopsWhenFull: true, tooManyPersons: `最多可选择${maxPersons}名入住人` },
  hotel: { stopsWhenFull: false, tooManyPersons: `预订最多可选择${maxPersons}名入住人` },
}
export type ChooserVariant = keyof typeof variants

/** The rooms of a stay while they are being chosen. */
export function roomsAndAdults(variant: ChooserVariant) {
  const { stopsWhenFull, tooManyPersons } = variants[variant]
  const rooms = ref<HotelRoom[]>([])
  const isFull = computed(() => countPersons(rooms.value) >= maxPersons)
  const isStopped = () => stopsWhenFull && isFull.value

  return reactive({
    rooms,
    canAddRoom: computed(() => rooms.value.length < maxRooms && !isStopped()),
    canAddPerson: ({ personCount }: HotelRoom) => personCount < maxInRoom && !isStopped(),

    load(chosen: HotelRoom[] = []) {
      rooms.value = chosen.map(room => ({ ...room }))
    },
    addRoom() {
      if (rooms.value.length >= maxRooms) Toast(tooManyRooms)
      else if (isStopped()) Toast(`最多可选择${maxPersons}个入住人`)
      else rooms.value.push({ personCount: 1 })
    },
    removeRoom(index = rooms.value.length - 1) {
      if (rooms.value.length > 1) rooms.value.splice(index, 1)
    },
    addPerson(room: HotelRoom) {
      if (room.personCount === maxInRoom) Toast(`单个房间最多入住${maxInRoom}个人`)
      else if (isFull.value) Toast(tooManyPersons)
      else room.personCount++
    },
    removePerson(room: HotelRoom) {
      if (room.personCount > 1) room.personCount--
    },
    /** Whether the choice can be taken; if not, the user reads why. */
    check() {
      const objection = countPersons(rooms.value) > maxPersons ? tooManyPersons : rooms.value.length > maxRooms ? tooManyRooms : ''
      Toast(objection)
      return !objection
    },
  })
}
