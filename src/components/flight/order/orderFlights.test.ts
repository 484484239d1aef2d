import { expect, test } from 'vitest'
import { GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { approvalBasisOf, flightOrderInfoOf } from '../../../../service/subjects/flightOrders/views'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { okFields, startService } from '../../../../service/testing'
import { formatInternationalTrip, formatTransfer, initSegmentsInfo } from '../segments/format'
import { basisMarkup, bookedFlights, recommendedFlights, ruleParamsOf } from './orderFlights'
import { ruleLookup } from './ruleLookup'

function orderOf(no: string) {
  const service = startService({ now: '2026-03-16 10:00' })
  const order = orderWithNo(service.world, no, 'flight')!
  return { service, info: flightOrderInfoOf(service.world, order, []), basis: approvalBasisOf(order) }
}

test('a flight over midnight arrives a calendar day later', () => {
  const flight = { FlightNo: 'MU1', DepartTime: '2026-05-01 23:30', ArriveTime: '2026-05-02 01:10', DepartCityName: '虹桥', OrgCity: '上海' }
  const shown = { DepartTimeMD: '05月01日', week: '明天', ArriveDateStr: '05-02', ArriveWeekStr: '后天', days: 1, DepartCityName: '上海' }
  expect(initSegmentsInfo(flight, '2026-04-30')).toMatchObject({ ...shown, FlightList: [shown] })
  expect(initSegmentsInfo({ FlightNo: 'MU1' })).toBeUndefined()
})

test('the legs of a connecting flight count their days from the start of the trip', () => {
  const { formatSegments } = formatTransfer(orderOf('F20260302').info.FlightInfoForTransfer!)
  expect(formatSegments.map(({ departDays, days }) => [departDays, days])).toEqual([[0, 1], [1, 1]])
})

test('a round trip shows both directions, and has the rules of the one that the order is for', () => {
  const { info, basis } = orderOf('F20260303')
  const cards = (flights: { lineType: number, travel?: { DepartCityName?: string } }[]) =>
    flights.map(({ lineType, travel }) => [lineType, travel?.DepartCityName])
  expect(cards(bookedFlights(info))).toEqual([[1, '上海'], [2, '深圳']])
  expect(cards(bookedFlights({ TravelInfo: { FlightSegments: info.FlightSegments } }))).toEqual([[0, '上海']])
  expect(cards(recommendedFlights(basis))).toEqual([[1, '上海'], [2, '深圳']])
  expect(recommendedFlights({ ...basis, MinAllFlightAndSeats: [] })).toEqual([])
  expect([1, 2, 4].map(FlightTravelType => ruleParamsOf({ ...info, FlightTravelType })?.DepartAirportCode))
    .toEqual(['SHA', 'SZX', undefined])
  const alone = { FlightSegments: info.BackFlightSegments, BackFlightSegments: {}, FlightTravelType: 2 }
  expect([ruleParamsOf(alone)?.DepartAirportCode, cards(bookedFlights(alone))]).toEqual(['SZX', [[2, '深圳']]])
})

test('a way that is not flown has no card, though its record comes', () => {
  expect(formatInternationalTrip({ DepartCityName: '', ArriveCityName: '', FlightList: [] })).toBeUndefined()
})

test('only the first placeholder of a tag is filled, and an absent value with nothing', () => {
  const red = (text: string) => `<span style="color:#FA2C2C">${text}</span>`
  expect(basisMarkup({ Desc: '$$Tag1$$/$$Tag1$$/$$Tag2$$', Tag1: '$&5' })).toBe(`${red('$&5')}/$$Tag1$$/${red('')}`)
})

test('rules that failed or say nothing are asked for at the next opening, and then kept', async () => {
  const { service } = orderOf('F20260302')
  const { address } = GetBaggageruleAndRefundModifyStipulate
  service.signIn('director')
  const lookup = ruleLookup(() => ({ MRQueryKey: 'F20260302' }))
  service.failNext(address)
  await expect(lookup.open()).rejects.toBeNull()
  service.answerNext(address, okFields({ RefundAndModifyStipulate: { RefundInfoList: [], Tips: '' } }))
  await lookup.open()
  expect([lookup.rules, lookup.failure?.message]).toEqual([undefined, ''])
  await lookup.open()
  await lookup.open()
  expect(lookup.rules?.RefundAndModifyStipulate?.ProducInformation?.FlightInformation?.FlightInformationSegments).toHaveLength(2)
  expect(service.calls(address)).toHaveLength(3)
})
