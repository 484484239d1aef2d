import { addFrequentlyUsed } from '../frequentlyUsed'
import { globalData } from '../globalData'
import { productTypeConfig } from '../products'
import { getHotelSearch } from './search'

/** Makes a hotel of the searched city one that the member books often; lists mark it when they show again. */
export async function addOftenUsedHotel(HotelId: number, productName: string, logoUrl = '') {
  const { CityId = '', CityName } = getHotelSearch()
  await addFrequentlyUsed({
    productType: productTypeConfig.hotel,
    arrivalCity: CityId.split('_')[1] ?? '',
    arrivalCityName: CityName,
    mainKey: HotelId,
    productName,
    logoUrl,
  })
  globalData.hotelOftenUsedList = [HotelId, ...globalData.hotelOftenUsedList ?? []]
}
