import type { TrainNoInfo } from '@/common/endpoints/train/tickets'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'

export const addOftenUsedTrain = (train: Partial<TrainNoInfo>) => addFrequentlyUsed({
  productType: productTypeConfig.train,
  departureCity: train.DepCityId?.toString(),
  departureCityName: train.DepCityName,
  arrivalCity: train.ArrCityId?.toString(),
  arrivalCityName: train.ArrCityName,
  mainKey: train.TrainNo,
  departureDate: train.DepartTime,
  arrivalDate: train.ArriveTime,
  departureInfo: train.DepartStationName,
  arrivalInfo: train.ArriveStationName,
  requiredTime: train.LastTime,
  departureCode: train.DepartStationSZM,
  arrivalCode: train.ArriveStationSZM,
})
