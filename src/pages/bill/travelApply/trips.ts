import { asDay, dateHelper } from '@/common/calendar/date'
import type { EstimatedTrip, NewTrip } from '@/common/endpoints/bills/create'
import type { TravelDetail } from '@/common/endpoints/bills/details'
import { isChosenDate, noDate } from '@/mixins/bills/form/noDate'
import { vehicles } from '@/mixins/bills/page/travel'

const allVehicles = [
  { value: vehicles.plane, text: '飞机' },
  { value: vehicles.train, text: '火车' },
  { value: vehicles.ownCar, text: '自驾' },
  { value: vehicles.other, text: '其它' },
]
export const tripRoundList = [{ value: 1, text: '单程' }, { value: 2, text: '往返' }]

/** Where a trip begins or ends; in one's own car that is a place in the city. */
export interface TripEnd {
  city: string
  /** None for a city that was typed. */
  cityCode?: number | string
  isInternational?: number
  name?: string
  location?: string
}

export interface Trip {
  id: number
  vehicleType: number
  vehicleOther: string
  tripRoundType: number
  /** What this trip offers, where the enterprise lets its members drive. */
  vehicleList: typeof allVehicles
  depart: TripEnd
  arrive: TripEnd
  startDate: string
  endDate: string
}

export type TripContent = Omit<Trip, 'id' | 'vehicleList'>

const goesBy = (trips: Trip[], ...types: number[]) => trips.some(({ vehicleType }) => types.includes(vehicleType))

/** One's own car does not mix with planes and trains. */
export function vehiclesAfter(trips: Trip[]) {
  if (goesBy(trips, vehicles.ownCar)) return allVehicles.slice(2)
  return goesBy(trips, vehicles.plane, vehicles.train) ? allVehicles.filter(({ value }) => value !== vehicles.ownCar) : allVehicles
}

export const freshTrip = (trips: Trip[]): TripContent => ({
  vehicleType: goesBy(trips, vehicles.ownCar) ? vehicles.ownCar : vehicles.plane,
  vehicleOther: '',
  tripRoundType: 1,
  depart: { city: '' },
  arrive: { city: '' },
  startDate: noDate,
  endDate: noDate,
})

export const storedTrips = ({ Travels }: TravelDetail) => (Travels ?? []).map((trip): TripContent => ({
  vehicleType: trip.VehicleType || vehicles.plane,
  vehicleOther: trip.VehicleOther ?? '',
  tripRoundType: trip.TripRoundType || 1,
  depart: { city: trip.DepartCity ?? '', cityCode: trip.DepartCityCode, name: trip.Depart, location: trip.DepartPoint },
  arrive: { city: trip.ArriveCity ?? '', cityCode: trip.ArriveCityCode, name: trip.Destination, location: trip.DestinationPoint },
  startDate: trip.StartDate,
  endDate: trip.EndDate,
}))

/** The label of the first line that is still empty. */
export function gapIn({ vehicleType, depart, arrive, startDate, endDate }: Trip) {
  const isDrive = vehicleType === vehicles.ownCar
  // The cities may have been chosen for another vehicle.
  const isGiven = ({ city, name }: TripEnd) => !!(isDrive ? city && name : city)
  if (!isGiven(depart)) return isDrive ? '出发地' : '出发城市'
  if (!isGiven(arrive)) return isDrive ? '目的地' : '到达城市'
  if (!isChosenDate(startDate)) return '开始时间'
  if (!isChosenDate(endDate)) return '结束时间'
}

/** Cities, and for one's own car the places in them. */
function endsOf({ vehicleType, depart, arrive }: Trip) {
  const place = vehicleType === vehicles.ownCar ? {} : { name: undefined, location: undefined }
  return { depart: { ...depart, ...place }, arrive: { ...arrive, ...place } }
}

const vehicleName = ({ vehicleType, vehicleOther }: Trip) => vehicleType === vehicles.other ? vehicleOther : ''

export function asSent(trip: Trip): NewTrip {
  const { depart, arrive } = endsOf(trip)
  return {
    LeaveCity: depart.city,
    ArriveCity: arrive.city,
    LeaveDate: asDay(trip.startDate),
    ArriveDate: asDay(trip.endDate),
    VehicleType: trip.vehicleType,
    VehicleOther: vehicleName(trip),
    TripRoundType: trip.tripRoundType,
    Depart: depart.name ?? '',
    Destination: arrive.name ?? '',
    DepartPoint: depart.location ?? '',
    DestinationPoint: arrive.location ?? '',
    DepartCityCode: depart.cityCode,
    ArriveCityCode: arrive.cityCode,
    DepIsInternational: depart.isInternational,
    ArriveIsInternational: arrive.isInternational,
  }
}

export function asEstimated(trip: Trip, index: number): EstimatedTrip {
  const { depart, arrive } = endsOf(trip)
  const withTime = (date: string) => dateHelper.formatDateTime(date, 'YYYY-MM-DD HH:mm:ss')
  return {
    travelInfoIndex: index + 1,
    vehicleType: trip.vehicleType,
    travelToolValue: vehicleName(trip),
    isSupportBack: trip.tripRoundType,
    depCityName: depart.city,
    depCityCode: depart.cityCode,
    depAddress: depart.name,
    depGeoPoint: depart.location,
    depDateTime: withTime(trip.startDate),
    depIsInternational: depart.isInternational,
    arrCityName: arrive.city,
    arrCityCode: arrive.cityCode,
    arrAddress: arrive.name,
    arrGeoPoint: arrive.location,
    arrDateTime: withTime(trip.endDate),
    arrIsInternational: arrive.isInternational,
  }
}
