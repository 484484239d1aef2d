import type { Train } from '@/common/endpoints/train/search'

const berths = ['硬卧', '软卧', '高级软卧', '一等卧', '二等卧']

interface PricedSeat {
  SeatName: string
  MaxPrice: number
  SeatCode: string
}

/** A class of seats as a grab offers it: at the price of its dearest place. */
export const grabSeatOf = ({ SeatName, MaxPrice, SeatCode }: PricedSeat) => ({
  SeatName,
  Price: MaxPrice,
  SeatCode,
  extra: berths.includes(SeatName) ? '下铺' : '',
  tips: SeatName === '无座' ? '成功率提高40%' : '',
})
export type GrabSeat = ReturnType<typeof grabSeatOf>

export interface SeatGroup {
  title: string
  seats: GrabSeat[]
}

const titles = ['请选择G/D/C/S车次的座席', '请选择K/T/Z车次的座席']
const isStanding = ({ SeatName }: GrabSeat) => SeatName === '无座'

/** The group of a train's seats; none for a kind of train that cannot be grabbed. */
export const getKTZOrGDCS = (trainNo: string) => /^[GDCS]/.test(trainNo) ? 0 : /^([KTZ]|\d+$)/.test(trainNo) ? 1 : undefined

export const offerOf = ({ TrainNo, trainSeatList = [] }: Pick<Train, 'TrainNo' | 'trainSeatList'>) =>
  ({ TrainNo, seats: trainSeatList.map(({ Name, MaxPrice, Code }) => grabSeatOf({ SeatName: Name, MaxPrice, SeatCode: Code })) })

/** Each name once, in the place where it came first, from the train on which it costs most. */
export function dearest(seats: GrabSeat[]) {
  const byName = new Map<string, GrabSeat>()
  for (const seat of seats) if (Number(seat.Price) > Number(byName.get(seat.SeatName)?.Price ?? -1)) byName.set(seat.SeatName, seat)
  return [...byName.values()]
}

/** The seats of these trains by their kind. A standing ticket that both kinds have is a group of its own. */
export function seatGroupsOf(offers: { TrainNo: string, seats: GrabSeat[] }[]): SeatGroup[] {
  const groups = titles.map((title, kind) =>
    ({ title, seats: dearest(offers.filter(({ TrainNo }) => getKTZOrGDCS(TrainNo) === kind).flatMap(({ seats }) => seats)) }))
  if (!groups.every(({ seats }) => seats.some(isStanding))) return groups

  const standing = dearest(groups.flatMap(({ seats }) => seats.filter(isStanding))).filter(({ Price }) => Price > 0)
  const seated = groups.map(({ title, seats }) => ({ title, seats: seats.filter(seat => !isStanding(seat)) }))
  return standing.length ? [...seated, { title: '', seats: standing }] : seated
}
