import { reactive, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'
import { cityLists } from '@/common/travel/cityLists'
import { agrees } from '@/common/feedback'
import { vehicles } from '@/mixins/bills/page/travel'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import type { BillCity } from '@/mixins/bills/fields/areas'
import { pickerPage } from '@/mixins/pickers/picker'
import { freshTrip, gapIn, type Trip, type TripContent, vehiclesAfter } from './trips'

export type Side = 'depart' | 'arrive'

/** The trips of a travel application. */
export function tripListMixin(mayDrive: () => boolean) {
  const state = reactive({ travelList: [] as Trip[] })
  let ids = 0

  function addTravel(trip: TripContent = freshTrip(state.travelList)) {
    state.travelList.push({ ...trip, id: ++ids, vehicleList: vehiclesAfter(state.travelList) })
  }

  function setTrips(trips: TripContent[]) {
    state.travelList = []
    for (const trip of trips) addTravel(trip)
    if (!trips.length) addTravel()
  }
  addTravel()
  const vehiclesOf = ({ vehicleList }: Trip) => vehicleList.filter(({ value }) => mayDrive() || value !== vehicles.ownCar)

  const { keepAs } = useEntries()
  keepAs<TripContent[]>('trips', () => state.travelList, setTrips)

  function selectVehicle(trip: Trip, type: number) {
    if ((type === vehicles.ownCar) !== (trip.vehicleType === vehicles.ownCar)) state.travelList.splice(state.travelList.indexOf(trip) + 1)
    trip.vehicleType = type
  }

  async function deleteTravel(trip: Trip) {
    if (!await agrees('确定要删除该行程吗?')) return
    state.travelList = state.travelList.filter(({ id }) => !isSameId(id, trip.id))
  }

  /** Where a chosen place belongs. */
  let choosing = { trip: -1, side: 'depart' as Side }
  keepAs('choosing', () => choosing, kept => (choosing = kept))
  function setPlace({ cityName, cityCode, isInternational, locationName = '', location = '' }: BillCity) {
    const trip = state.travelList[choosing.trip]
    if (!cityName || !trip) return
    trip[choosing.side] = { city: cityName, cityCode, isInternational: isInternational ? 1 : 0, name: locationName, location }
  }
  const openCities = pickerPage('/pages/bill/travelCity', 'city', setPlace)
  const openPlaces = pickerPage('/pages/index2.0/carIndex/selectPlace', 'place', setPlace)

  function checkCity(trip: Trip, side: Side) {
    choosing = { trip: state.travelList.indexOf(trip), side }
    if (trip.vehicleType === vehicles.ownCar) openPlaces(undefined, { placeType: side === 'depart' ? 1 : 2, source: 'bill' })
    else openCities()
  }

  const chosenHere = () => state.travelList.flatMap(({ depart, arrive }) => [depart, arrive]).filter(end => end.isInternational === 0)
  const cities = answerMixin(() => chosenHere().length ? 0 : undefined, async () =>
    (await cityLists.car.get()).allCityList.flatMap(({ CityList = [] }) => CityList))

  /** The service wants the codes of cities in China, which only their list tells. */
  async function knowsCities() {
    if (!await cities.demand()) return false
    for (const end of chosenHere()) end.cityCode = cities.value?.find(({ CityName }) => CityName === end.city)?.Id ?? 0
    return true
  }

  const checkTrips = () => state.travelList.every((trip, index) =>
    passes(trip.vehicleType !== vehicles.other || trip.vehicleOther, `请填写行程(${index + 1})交通工具`, `行程(${index + 1})`, '交通工具')
    && passes(!gapIn(trip), `行程(${index + 1})信息填写不完整`, `行程(${index + 1})`, gapIn(trip)!))

  return { ...toRefs(state), vehiclesOf, knowsCities, addTravel, setTrips, selectVehicle, deleteTravel, checkCity, checkTrips }
}
