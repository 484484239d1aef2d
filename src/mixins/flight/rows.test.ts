import { expect, test } from 'vitest'
import type { AddOn, Cabin } from '@/common/endpoints/flight/cabins'
import { afterAddOnTap, rowsOf } from './cabinRows'
import { afterTap, type Condition, paramsOf } from './conditions'
import { foldShareFlightList, setFlightItemData } from './rows'

test('a shared flight folds under the one of its number and time, or stands alone; a repeated one replaces in place', () => {
  const row = (FlightNo: string, time: string, Price: number, ShareFlightNo?: string) => setFlightItemData(
    { FlightNo, DepartTime: `2026-05-12 ${time}`, ArriveTime: '', AirlineAbbreviation: '', Price, ShareFlightNo, IsShare: !!ShareFlightNo },
    '2026-05-11',
  )
  const rows = [row('B7', '08:00', 1, 'A1'), row('A1', '08:00', 2), row('A2', '09:00', 3), row('B8', '08:05', 4, 'A1')]
  expect(foldShareFlightList([...rows, row('B9', '10:00', 6, 'A9'), row('A1', '08:00', 5)]))
    .toMatchObject([{ Price: 5, shareFlights: [{ Price: 1 }] }, { Price: 3, shareFlights: [] }, { Price: 6, shareFlights: [] }])
})

test.each<[[Condition['Type'], Condition['Id']][], object]>([
  [[[1, 'MU'], [1, 'CA'], [1, 'CZ'], [1, 'MU']], { AirlineCodeList: ['CA', 'CZ'] }],
  [[[1, 'MU'], [4, 2], [1, 0]], { AirlineCodeList: [], FlightDepartTimeList: [2] }],
  [[[2, 10], [3, 20], [2, 11], [2, 11]], { FilterDepartAirportId: 11, FilterArriveAirportId: 20 }],
])('taps %j in the filter', (taps, params) => {
  expect(paramsOf(taps.reduce<Condition[]>((chosen, [Type, Id]) => afterTap(chosen, { Type, Id, Name: '' }), []))).toMatchObject(params)
})

test('a recommendation wins over a cabin\'s form', () => {
  const cabins = [{ IsRecommend: true, ShowFormOfDisplay: 2 }, { FlightProductTag: 90, ShowFormOfDisplay: 6 }, { ShowFormOfDisplay: 4 }]
  expect(rowsOf(cabins as Cabin[]).map(({ kind }) => kind)).toEqual(['recommend', 'recommend', 'tab'])
})

test('only the tapped add-on excludes others', () => {
  const [one, other] = [{ ProductType: 1, SelectRelations: { MutualExclusion: [2] } }, { ProductType: 2 }] as [AddOn, AddOn]
  expect([[one, other], [other, one], [one, one]].map(taps => taps.reduce(afterAddOnTap, []))).toEqual([[1, 2], [1], []])
})
