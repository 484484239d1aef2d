import { reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { cityLists } from '@/common/travel/cityLists'
import { Confirm } from '@/common/feedback'
import { vehicles } from '@/mixins/bills/page/travel'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { freshTrip, gapIn, type Trip, type TripContent, vehiclesAfter } from './trips'

export const sides = { depart: 1, arrive: 2 }
export type Side = keyof typeof sides

async function carCityId(name: string) {
  const groups = (await cityLists.car.get().catch(() => undefined))?.allCityList ?? []
  return groups.flatMap(({ CityList }) => CityList).find(({ CityName }) => CityName === name)?.Id ?? 0
}

/** The trips of a travel application. */
export function tripListMixin(mayDrive: () => boolean) {
  const state = reactive({ travelList: [] as Trip[] })
  let ids = 0

  function addTravel(trip: TripContent = freshTrip(state.travelList)) {
    state.travelList.push({ ...trip, id: ++ids, vehicleList: vehiclesAfter(state.travelList, mayDrive()) })
  }

  function setTrips(trips: TripContent[]) {
    state.travelList = []
    for (const trip of trips) addTravel(trip)
    if (!trips.length) addTravel()
  }
  const { keepAs, onChoiceEvent } = useEntries()
  keepAs<TripContent[]>('trips', () => state.travelList, setTrips)

  function selectVehicle(trip: Trip, type: number) {
    if ((type === vehicles.ownCar) !== (trip.vehicleType === vehicles.ownCar)) state.travelList.splice(state.travelList.indexOf(trip) + 1)
    trip.vehicleType = type
  }

  async function deleteTravel(trip: Trip) {
    if (!(await Confirm('提示', '确定要删除该行程吗?', '确定', '取消', true)).confirm) return
    state.travelList = state.travelList.filter(({ id }) => id !== trip.id)
  }

  let choosingFor: Trip | undefined
  keepAs('choosingFor', () => state.travelList.indexOf(choosingFor!), index => (choosingFor = state.travelList[index]))

  function checkCity(trip: Trip, side: Side) {
    choosingFor = trip
    if (trip.vehicleType === vehicles.ownCar) navigateTo('/pages/index2.0/carIndex/selectPlace', { placeType: sides[side], source: 'bill' })
    else navigateTo('/pages/bill/travelCity', { type: sides[side] })
  }

  onChoiceEvent('checkBillCity', async ({ type, cityName, cityCode, isInternational, locationName = '', location = '' }) => {
    if (!cityName || !choosingFor) return
    const side = Number(type) === sides.depart ? 'depart' : 'arrive'
    choosingFor[side] = { city: cityName, cityCode: cityCode ?? 0, isInternational: isInternational ? 1 : 0, name: locationName, location }
    // Held before the lookup, during which the user may go on to another trip.
    const end = choosingFor[side]
    if (!isInternational) end.cityCode = await carCityId(cityName)
  })

  const checkTrips = () => state.travelList.every((trip, index) =>
    passes(trip.vehicleType !== vehicles.other || trip.vehicleOther, `请填写行程(${index + 1})交通工具`, `行程(${index + 1})`, '交通工具')
    && passes(!gapIn(trip), `行程(${index + 1})信息填写不完整`, `行程(${index + 1})`, gapIn(trip)!))

  return { ...toRefs(state), addTravel, setTrips, selectVehicle, deleteTravel, checkCity, checkTrips }
}
