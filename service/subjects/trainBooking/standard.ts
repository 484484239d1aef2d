import type { NamedTraveller } from '../../../src/common/endpoints/orderForm/types'
import type { CheckedTrain, GrabOrder } from '../../../src/common/endpoints/train/bookingTypes'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { verdictOf } from '../orderForm/verdict'
import { fareOf, findTrain } from '../trains/tickets'
import { seatCodes } from '../trains/trains'
import { excessBySeat, forbiddenSeat } from './cases'

export const seatNamesOf = (codes: string[] = []) => Object.keys(seatCodes).filter(name => codes.includes(seatCodes[name]!))

/** On a short way it is at most a third of the fare. */
function excessOf(world: World, { SeatName = '', TrainNo, DepartDate, ...stations }: CheckedTrain) {
  const train = findTrain(world, { ...stations, TrainId: TrainNo, DepDate: DepartDate })
  const seat = train?.trainSeatList.find(({ Name }) => Name === SeatName)
  return Math.min(excessBySeat[SeatName] ?? 0, seat ? Math.round(fareOf(seat) / 3) : Infinity)
}

/** A grab is judged by the best of the seats that it may get. */
export function judgeTrains(world: World, member: Member, legs: CheckedTrain[], travellers: NamedTraveller[], grab?: GrabOrder) {
  const otherSeats = seatNamesOf(grab?.SeatCodes)
  const choices = legs.map(leg => [leg, ...otherSeats.map(SeatName => ({ ...leg, SeatName }))])
  const each = choices.reduce((sum, seats) => sum + Math.max(...seats.map(seat => excessOf(world, seat))), 0)
  const verdict = verdictOf(world, member, { productType: 6, travellers, overPrice: each ? travellers : [] })
  const excess = verdict.BreakRuleList.length ? each * travellers.length : 0
  return { verdict, excess, maySelfPay: choices.flat().every(({ SeatName }) => SeatName !== forbiddenSeat) }
}
