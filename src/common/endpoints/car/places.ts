import { type Envelope, errand, type NoParams, query, type Reply } from '../../endpoint'

export interface GeocodeParams {
  Coordtype?: string
  /** The same, as the web page writes it. */
  CoordType?: string
  CoordinateList: { Lon: string, Lat: string }[]
  /** Counts the member's look-ups. */
  GetTimes: number
  IsSearchRecommendPoint: number
  /** 1 getting in, 2 getting out */
  CarBoardType: number
  IsProcessAdsorb: number
  IsTravelBussiness?: number
  OperateType?: number
  RefId?: number
  ikey?: string
  MemberMac?: string
  PhoneType?: string
}

export interface GeocodePoint {
  Name: string
  Address: string
  /** 1 when the place was moved to a recommended point */
  IsAdsorb?: number
  CityName?: string
  CityCode?: string
  Longitude: number
  Latitude: number
  Distance?: number
  IsGreenArea?: boolean
  /** A corner of the box in which the point ripples. */
  SouthWest?: { lng: number, lat: number }
}

/** A point of a section of a restricted area; sections hold points of their own. */
export interface AreaPoint {
  SubName: string
  CityName?: string
  CityCode?: string
  Longitude: number
  Latitude: number
  TopLabel?: number
  IsDefaultSelected?: boolean
  SubItemList?: AreaPoint[]
}

/** The address at a point of the map, and where a car can stop near it. */
export interface GeocodeResult {
  CityName: string
  BelongCityName?: string
  CityCode: string
  /** What the often used places know the city by, where that is not its code. */
  CityId?: string
  Address?: string
  BelongToAOIType?: number
  IsGreenArea?: boolean
  /** 1 railway station, 2 airport */
  GreenAreaType?: number
  /** The outline of the section in which the point lies. */
  GreenAreaCoordinateList?: { Longitude: number, Latitude: number }[]
  SelectAreaLabel?: string
  SelectAreaTips?: string
  Regeocode?: Omit<GeocodePoint, 'Longitude' | 'Latitude'> & {
    /** Longitude and latitude, joined by a comma. */
    Location: string
  }
  ExtraRecommendPointList?: GeocodePoint[]
  RecommendPointList?: GeocodePoint[]
  RecommendChoiceList?: {
    Name: string
    SubItemList?: AreaPoint[]
    GreenAreaCoordinateList?: { Longitude: number, Latitude: number }[]
  }[]
}

export interface CarCity {
  CityName: string
  Id: number
}

export interface CarCityGroup {
  /** The cities' first letter. */
  Keyword: string
  CityList?: CarCity[]
}

export interface CarCityList {
  LastModifyTime?: string
  CityGroupList?: CarCityGroup[]
}

export const SearchGeocodeReGeo = query<GeocodeParams, Reply<GeocodeResult | null>>('car', 'api/guide/SearchGeocodeReGeo', 'POST')
export const GetCarCityList = query<{ LastModifyTime: string | null }, Reply<CarCityList | null>>('car', 'api/tc/GetCityList', 'POST')

export interface PlaceSearchParams {
  keywords: string[]
  city: string
  types: string
  offset: number
  page: number
  cityLimit: boolean
  GetTimes: number
  CarBoardType?: number
  /** Where the member is, for the distances. */
  Lon?: number
  Lat?: number
}

export interface Poi {
  Id?: string
  Name: string
  Adname?: string
  Address?: string
  /** Longitude and latitude, joined by a comma. */
  location?: string
  CityName?: string
  CityCode?: string
  IsGreenArea?: boolean
  /** Metres, or kilometres marked with a k: "1.2k" */
  Distance?: string
  IsHighLight?: boolean
  /** Entrances and gates. */
  SubPois?: Poi[]
  /** The share of riders who chose this entrance: "62%" */
  Selectance?: string
  IsSelectanceHighLight?: boolean
}

export const POIPlaceText = query<PlaceSearchParams, Reply<{ Pois?: Poi[] } | null>>('car', 'api/guide/POIPlaceText', 'POST')
export const ConvertCoordinate = query<
  { Coordinates: { Lon: number, Lat: number }[], CoordType: string, GetTimes: number },
  Reply<{ Coordinates?: { Lon: number, Lat: number }[] }>
>('car', 'api/guide/ConvertCoordinate', 'POST')
export const HideRecommendAddress = errand<NoParams, Envelope>('car', 'api/order/HideRecommendAddress', 'POST')
