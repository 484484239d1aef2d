import { flightCityPicker } from '@/mixins/places/flightCityPicker'

export const FlightCityAirport3Page = () => flightCityPicker({ keepsHistory: true, hasFieldsAbroad: true })
