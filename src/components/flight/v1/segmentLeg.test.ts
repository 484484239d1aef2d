import { expect, test } from 'vitest'
import { managePlaneDate } from './segmentLeg'

test('a day is labelled where it changes: in the air, or while waiting for the next flight', () => {
  const flights = managePlaneDate([
    { FlightNo: 'A', DepartTime: '2026-03-14 23:30', ArriveTime: '2026-03-15 01:10' },
    { FlightNo: 'B', DepartTime: '2026-03-15 20:00', ArriveTime: '2026-03-15 23:00' },
    { FlightNo: 'C', DepartTime: '2026-03-16 07:00', ArriveTime: '2026-03-16 09:00' },
  ])
  expect(flights.map(flight => [flight.departCrossDays, flight.arriveCrossDays])).toEqual([['', '03-15 周日'], ['', ''], ['03-16 周一', '']])
})
