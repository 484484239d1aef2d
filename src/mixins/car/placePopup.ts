import { onScopeDispose, reactive } from 'vue'
import type { FrequentlyUsedCity, FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { useIndexCarStore } from '@/common/store/indexCar'
import { type FoundPlace, fullNameOf } from './foundPlace'
import { destinationLookup } from './lookup'
import { placeSearchMixin } from './placeSearch'

export interface PlacePopupProps {
  activeCarItem?: FrequentlyUsedItem
  /** "edit" hands the place to the owner, "add" files it as often used. */
  selectType?: 'edit' | 'add'
  defaultCityData?: FrequentlyUsedCity
}

/** The fields in which an often used entry keeps its place. */
export function destinationFields({ cityCode, city, address, name, location }: FoundPlace) {
  const [lng, lat] = location.split(',')
  const productType = productTypeConfig.car
  return { arrivalCity: cityCode, arrivalCityName: city, arrivalInfo: address, productName: name, lat, lng, productType }
}

/** Picks the place of an often used destination. */
export function placePopupMixin(props: PlacePopupProps, owner: { picked(place: FoundPlace): void, filed(): void }) {
  const store = useIndexCarStore()
  const search = placeSearchMixin({ name: 'popup', placeType: () => 1, sameBy: 'name' })
  const { lookUp } = destinationLookup()
  const zone = reactive({ isOpen: false })
  let isGone = false
  let isFiling = false
  onScopeDispose(() => (isGone = true))

  search.startIn({ CityName: props.defaultCityData?.cityId ? props.defaultCityData.cityName : store.positionDetail.CityName })

  async function pick(entry: FoundPlace, entrance?: FoundPlace) {
    const place = entrance && !entry.IsGreenArea ? entrance : entry
    search.remember(place)
    const found = await lookUp(place.location)
    if (!found || isGone) return
    if (!found.IsGreenArea) return take({ ...place, name: fullNameOf(place) })
    store.locationInfo = found
    zone.isOpen = true
  }

  async function confirmZonePoint(point: number[]) {
    const found = await lookUp(point.join())
    if (!found?.Regeocode || isGone) return
    const { CityCode: cityCode, CityName: city, Address: address, Regeocode: { Location: location, Name: name } } = found
    await take({ cityCode, city, address, location, name })
  }

  async function take(place: FoundPlace) {
    if (props.selectType !== 'add') return owner.picked(place)
    if (isFiling) return
    isFiling = true
    const entry = { ...destinationFields(place), extendInfo: '', productCode: props.activeCarItem?.productCode ?? '', remark: '' }
    await addFrequentlyUsed(entry, '设置成功').finally(() => (isFiling = false))
    owner.filed()
  }

  return reactive({ ...search, zone, pick, confirmZonePoint })
}
