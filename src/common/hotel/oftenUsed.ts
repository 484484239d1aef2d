import { frequentlyUsedCityListApi } from '../endpoints/member/frequentlyUsed'
import { addFrequentlyUsed } from '../travel/frequentlyUsed'
import { onSignOut } from '../members/onSignOut'
import { productTypeConfig } from '../products'
import { $request } from '../request'
import { searcher } from '../store/search'
import { cityOf } from './place'
import { getHotelSearch } from './search'

const productType = productTypeConfig.hotel

function searchedCity() {
  const { CityId = '', CityName } = getHotelSearch()
  return { Id: CityId.split('_')[1] ?? '', Name: CityName }
}

/** Makes a hotel, of the searched city unless another is named, one that the member books often. */
export async function addOftenUsedHotel(
  HotelId: number,
  productName: string,
  logoUrl = '',
  city: { Id: number | string, Name?: string } = searchedCity(),
) {
  await addFrequentlyUsed({
    productType,
    arrivalCity: String(city.Id),
    arrivalCityName: city.Name,
    mainKey: HotelId,
    productName,
    logoUrl,
  })
}

/** What was answered in this run, by member, purpose and subject. */
const answers = new Map<string, unknown>()
onSignOut(() => answers.clear())

/**
 * Shows the cached answer until a new one arrives, and after a failure. Often used entries sit above other
 * content, which would jump just as the user taps it if they appeared late.
 */
export async function showOftenUsed<Answer>(subject: string, ask: () => Promise<Answer>, show: (answer: Answer) => void) {
  const key = `${searcher()} ${subject}`
  if (answers.has(key)) show(answers.get(key) as Answer)
  try {
    const answer = await ask()
    answers.set(key, answer)
    show(answer)
  }
  catch {}
}

interface City {
  Name: string
  Value: string
  CityId: string
}

export const showOftenUsedCities = (show: (cities: City[]) => void) => showOftenUsed('cities', async () => {
  const { data } = await $request({ apiName: frequentlyUsedCityListApi, params: { productType } })
  return (data ?? []).map(({ cityName, cityCode }) => ({ ...cityOf(cityCode, cityName), CityId: cityOf(cityCode).Value }))
}, show)
