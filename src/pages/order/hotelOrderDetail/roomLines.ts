import type { BookedRoom } from '@/common/endpoints/hotel/orderDetail'
import { removeFormatStr } from '@/common/utils/text'

/** A line for each room. */
export const guestLines = (rooms: BookedRoom[] = []) => rooms
  .map(({ RoomIndex, ResidentCount, ResidentName }) => [`房间${RoomIndex}`, ResidentCount && `${ResidentCount}人`, ResidentName])
  .map(words => words.filter(Boolean).join('  '))
  .join('\n')

/** A line for each room that has a reason to be over the standard. */
export const overReasonLines = (rooms: BookedRoom[] = []) =>
  rooms.flatMap(({ RoomIndex, OverReason }) => OverReason ? `房间${RoomIndex}  ${removeFormatStr(OverReason)}` : []).join('\n')
