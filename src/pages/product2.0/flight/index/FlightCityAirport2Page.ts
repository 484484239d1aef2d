import { reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { airportPositionMixin } from '@/mixins/places/airportPosition'
import { flightCityPicker } from '@/mixins/places/flightCityPicker'

export function FlightCityAirport2Page() {
  const picker = flightCityPicker({ keepsHistory: false, hasFieldsAbroad: true, marksAirports: false })
  const located = airportPositionMixin()

  onLoad(() => picker.isInternational || located.position())

  return reactive({ ...toRefs(picker), ...located })
}
