import type { CarOffer, CarTypeGroup, CarUseType } from '@/common/endpoints/car/prices'
import type { CarPlace, PositionDetail } from '@/common/store/positionDetail'
import type { LngLat } from '@/components/map/engine'

export const platforms = { own: 2, didi: 3 }
export const privateUse = 100

/** A use type, or one scene of it, as the member chooses it; empty until the booking information has come. */
export type UseTypeItem = Partial<CarUseType> & { SceneName?: string, SceneType?: number }

/** A start or destination; without a `Name` it stands for none. */
export interface RidePlace extends CarPlace {
  CityId?: string
  TopLabel?: string | number
  BottomLabel?: string
  /** The place is one of the offered points, not the spot that the map was dragged to. */
  isPullWire?: boolean
}

/** What the place page chooses: 1 a start, 2 a destination. */
export interface AskedPlace {
  placeType: number
}

/** What the place page hands back: a destination, or what was looked up around a start. */
export type PositionUpdate = { type: 'useCar', data: RidePlace } | { type: 'select', data: PositionDetail }

/** The border of a station or airport. */
export interface Outline {
  Name: string
  Type: number
  Path: LngLat[]
}

export interface DrawnPoint {
  Name?: string
  LonLat: LngLat
}

/** What the map shows of an order. */
export interface OrderDrawing {
  type: '' | 'waitingCar' | 'driverArrived' | 'waitingDriver' | 'driving' | 'reservation' | 'tripCancel' | 'tripend' | 'personal'
  start?: DrawnPoint
  end?: DrawnPoint
  carTypeLen?: number
  reservateDate?: string
  isStatusChange?: boolean
}

export const isSameUseType = (one: UseTypeItem, other: UseTypeItem) => one.UseType === other.UseType && one.SceneName === other.SceneName

export const noPlace = (): RidePlace => ({ Name: '', Longitude: 0, Latitude: 0 })
export const pointOf = ({ Longitude, Latitude }: Pick<CarPlace, 'Longitude' | 'Latitude'>): LngLat => [Longitude, Latitude]

export const isDidi = (offer: CarOffer) => offer.CarSupplier === platforms.didi
export const offersOf = ({ CarPriceList = [] }: CarTypeGroup) => CarPriceList
/** Car types of which none has an offer are no price list. */
export const quotedTypes = (types: CarTypeGroup[] = []) => types.some(type => offersOf(type).length) ? types : []
export const chosenIn = (group: CarTypeGroup) => offersOf(group).filter(offer => offer.IsCanSelected && offer.IsSelected)
