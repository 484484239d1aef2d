import { stationPicker } from '@/mixins/places/stationPicker'

export const TrainStationPicker3Page = () => stationPicker({
  titleKey: 'titleType',
  ids: { listed: 'CityId', foundCity: 'TransitionCityId', foundStation: 'TransitionCityId' },
  idField: 'CityId',
  bookType: 'station',
  keepsHistory: true,
})
