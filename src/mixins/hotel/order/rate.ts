import { settledStay } from '@/common/calendar/dateRange'
import { asDay, asTime, currentTime } from '@/common/calendar/date'
import type { ArrivalTime, Recommendation } from '@/common/endpoints/hotel/bookingTypes'
import { inform } from '@/common/feedback'
import type { BookedRoom } from '@/common/hotel/orderHandOver'

/** The rate that a form books, with its stay as the form shows it. */
export interface OrderRate extends Partial<BookedRoom> {
  RoomName?: string
  /** The supplier's own key of the rate. */
  roomMark?: string
  roomName?: string
  /** "MM月DD日" */
  arriveDate?: string
  departDate?: string
  arriveWeek?: string
  departWeek?: string
  /** Nights. */
  days?: number
}

/** What the second generation's form takes of a rate besides its stay and price. */
export const summaryFields = [
  'PolicyId', 'RoomName', 'Name', 'BreakTypeDesc', 'Person', 'WindowAndFloorPeoplesDesc', 'RuleInfos', 'IsInstantConfirmationDesc',
] as const

export function withShownStay(rate: OrderRate, isInternational: boolean): OrderRate {
  const stay = settledStay(asDay(rate.ArrivalDate), asDay(rate.DepartureDate), isInternational)
  const { simpleDate: [arriveDate, departDate], week: [arriveWeek, departWeek], dateCount: days } = stay
  return { ...rate, arriveDate, departDate, arriveWeek, departWeek, days, roomName: rate.RoomName || rate.Name }
}

/** 1 an agreement price, 2 the member price of the Huazhu group, else 0. */
export function memberOrPactTypeOf({ PriceTag }: OrderRate) {
  return PriceTag?.includes('协议') ? 1 : PriceTag?.includes('华住会员价') ? 2 : 0
}

export const recommendationOf = ({ RecommendRuleId, ScenarioValue }: OrderRate): Recommendation =>
  RecommendRuleId && ScenarioValue ? { RecommendRuleId, ScenarioValue } : {}

/** His own time as long as it is offered, or else the one that the service marks. */
export const arrivalIn = (times: ArrivalTime[] = [], own?: ArrivalTime) =>
  times.find(({ Time }) => Time === own?.Time) ?? times.findLast(({ IsSelect }) => IsSelect)

/** A form may have stood open until after the chosen time, when the hotel gives the room away. */
export const isArrivalOver = (offeredAt: ReturnType<typeof currentTime>, chosen?: ArrivalTime) =>
  !!chosen && asTime(chosen.Time).isAfter(offeredAt) && !asTime(chosen.Time).isAfter(currentTime())

// A toast would let the second half of a double tap through.
export const tellArrivalOver = () => void inform('预计到店时间已过，请重新确认')
