import { computed, reactive, ref } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { HotelPicture, PictureType } from '@/common/endpoints/hotel/info'
import type { Room } from '@/common/hotel/rooms'

export interface HotelPictures {
  typeList?: PictureType[]
  imageList?: HotelPicture[]
}

export interface ViewerStart extends HotelPictures {
  /** The hotel's picture that was tapped. */
  currentHotelImgSrc?: string
  /** The room whose picture was; then the pictures of all rooms come first. */
  roomId?: number
}

const roomType = '房型图'
const mostDots = 5

/** Which dot stands for a picture; both count from 0. The middle one stands for all that are not near an end. */
export const dotOf = (place: number, count: number) => count < mostDots ? place : Math.min(place, 2) + Math.max(0, place - (count - 3))

/** The pictures of a hotel and its rooms in one row. */
export function roomViewer({ typeList = [], imageList = [], currentHotelImgSrc, roomId }: ViewerStart, roomList: Room[]) {
  const isOfRooms = roomId !== undefined
  const pictured = isOfRooms ? roomList.filter(({ RoomImageUrls }) => RoomImageUrls?.length) : []
  const pictures: (HotelPicture & { room?: Room })[] = [
    ...pictured.flatMap(room => room.RoomImageUrls!.map(Src => ({ Src, Type: roomType, room }))),
    ...imageList,
  ]
  const current = ref(0)

  /** Without such a picture the viewer stays where it is. */
  function showFirst(isWanted: (picture: typeof pictures[number]) => boolean) {
    const index = pictures.findIndex(isWanted)
    if (index >= 0) current.value = index
  }
  const showRoom = (Id: number) => showFirst(({ room }) => isSameId(room?.Id, Id))
  if (isOfRooms) showRoom(roomId)
  else showFirst(({ Src }) => Src === currentHotelImgSrc)

  const picture = computed(() => pictures[current.value])
  const ofType = computed(() => pictures.filter(({ Type }) => Type === picture.value?.Type))
  const place = computed(() => ofType.value.indexOf(picture.value!))
  const room = computed(() => picture.value?.room)

  return reactive({
    tabs: [...isOfRooms ? [{ Type: roomType, Name: roomType }] : [], ...typeList],
    sources: pictures.map(({ Src }) => Src),
    pictured,
    current,
    type: computed(() => picture.value?.Type),
    counter: computed(() => `${place.value + 1}/${ofType.value.length}`),
    dots: computed(() => ({ count: Math.min(ofType.value.length, mostDots), active: dotOf(place.value, ofType.value.length) })),
    room,
    rate: computed(() => room.value?.PolicyInfos.find(({ IsSelect }) => IsSelect) ?? room.value?.PolicyInfos[0]),
    showType: (wanted: string) => showFirst(({ Type }) => Type === wanted),
    showRoom,
  })
}
