/**
 * What a search can be narrowed by is a text: its kind, "_" and an id, as in "5_321".
 *
 * 1 one hotel · 2 landmark · 3 business area · 4 district · 5 city · 6 brand · 7 facility · 8 stars
 * 9 price ("9_300,700"; 1500 has no upper limit) · 10 bed · 11 free keyword · 12 breakfast and terms · 13 the located position
 * 14 airport or station · 15 guests a room · 16 agreement hotels · 17 standard and agreement ("17_1" within the travel standard)
 * 18 saving-bonus rule · 99 badges ("99_2" price guarantee, "99_3" the hotel group's own offer)
 */
export type FilterValue = string

export interface FilterItem {
  Name: string
  Value: FilterValue
  /** "all" excludes the rest of its list; "bed" and "food" tell beds from the rest. */
  Style?: '' | 'all' | 'bed' | 'food'
  IsSelect?: boolean
}

export interface FilterSubGroup {
  Name: string
  /** -1 excludes what is chosen in the group's other sub-groups. */
  Type?: number
  List?: FilterItem[]
}

/** Items at level 2, sub-groups of them at level 3. */
export type FilterGroup = { Name: string, Level: 2, List?: FilterItem[] } | { Name: string, Level: 3, List?: FilterSubGroup[] }

/** What the filters of a city offer. Lists of brands and areas begin with "不限". */
export interface HotelFilters {
  /** The member's travel standard in this city: yuan a night, and as a sentence. */
  StandardAmount?: number
  CustomerStandardByCity?: string
  FilterArea?: FilterGroup & { Level: 2 }
  FilterBusiness?: FilterGroup & { Level: 2 }
  FilterAirportTrainStattion?: FilterGroup & { Level: 2 }
  FilterBrand?: FilterGroup & { Level: 3 }
  /** All brands in one list, the most popular first. */
  FilterBrandAll?: FilterGroup & { Level: 2 }
  FilterFacility?: FilterGroup & { Level: 2 }
  FilterBreakfastsAndBedTypes?: FilterGroup & { Level: 2 }
  FilterPeoples?: FilterGroup & { Level: 2 }
  FilterPrice?: FilterGroup & { Level: 2 }
  HotelProtocolBrandAll?: FilterGroup
  HotelProtocolBrand?: FilterGroup
  HotelNoProtocolBrand?: FilterGroup
  /** Agreement brands for the home's hotel tab. */
  FilterProtocolBrand?: FilterGroup & { Level: 2 }
  /** Fast tags of which one can be chosen. */
  FilterProtocolBudget?: { List?: FilterItem[] }
  /** Fast tags of which any number can be chosen. */
  HotelQuickStarOrBrand?: { List?: FilterItem[] }
}

export interface GeoPoint {
  Lon: number
  Lat: number
}

/** One hotel of a search. Prices are yuan for a room and night. */
export interface HotelRow {
  HotelId: number
  HotelName: string
  HotelNameEn?: string
  IsInternational?: boolean
  /** "高档型" */
  HotelTypeDesc?: string
  StarRate: number
  ImageSrc: string
  /** "4.8分" */
  ReviewScore?: string
  ReviewScoreDesc?: string
  /** "128条点评" */
  ReviewCountDesc?: string
  DisplayTag?: string[]
  /** The tags of the older lists; the second kind only on a recommended hotel's card. */
  HotelLabels?: string[]
  RecommendHotelLabels?: string[]
  /** Under an agreement of the enterprise. */
  IsProtocol?: boolean
  /** The points that a booking earns, and the price in points. */
  BonusPointsAmount?: number
  BonusPointsUseAmount?: number
  /** At most three. */
  DistanceTextList?: string[]
  DistanceText?: string
  /** km */
  Distance?: number
  Business?: string
  District?: string
  Address: string
  AMapGeo?: GeoPoint
  /** The lowest price before discounts; 0 when the hotel is full. */
  OrigionMinPrice: number
  /** What the traveller pays. */
  MinPrice: number | string
  /** The enterprise's reduction, already taken off `MinPrice`. */
  GroupCouponPrice?: number | string
  /** Paid back after a stay below the travel standard; not taken off. */
  TravelStandardCashBackPrice?: number | string
  /** A text such as "省￥60". */
  SaveMoney?: string | number
  PriceGuaranteeFlag?: boolean
  /** 18 is the hotel group. */
  SupplierMappings?: number[]
  ProtocolTags?: string[]
  IsRecommend?: boolean
  RecommendRuleId?: string
  ScenarioValue?: string
  IsUsuallyUsed?: boolean
  /** The hotel that a "1_…" filter names; the others are its neighbours. */
  IsCurrent?: boolean
}

export interface RankOption {
  Name: string
  Value: string
  IsSelect: boolean
}

export interface PageInfo {
  /** From 1. */
  Index: number
  Size: number
  /** The number of pages. */
  Amount: number
  /** The number of hotels. */
  ResultAmount: number
}

export interface HotelSearchParams {
  /** "5_321" */
  DestCode: FilterValue
  /** The first day of the stay, "YYYY-MM-DD". */
  ArrivalDate: string
  DepartureDate: string
  FilterList: FilterValue[]
  /** A `Value` of the reply's `RankList`. */
  Rank?: string | number
  /** Without it, the first 20. */
  Page?: { Index: number, Size: number }
  isInternational?: boolean
  /** 1 asks for the hotels around a point of the map. */
  SearchType?: number
  /** That point, "latitude,longitude"; empty for the city. */
  ClientLocationGaode?: string
  /** The traveller's own position, "latitude,longitude". */
  ClientLocation?: string
  CoordType?: string
  /** 1 business, 0 private; the request layer adds it. */
  IsTravelBussiness?: number
  /** The hotels near another one, on its own page. */
  IsRecommend?: boolean
  /** Counts the caller's searches and comes back with the reply. */
  GetTimes?: number
}

export interface HotelSearchResult {
  HotelList?: HotelRow[]
  RankList?: RankOption[]
  PageInfo?: PageInfo
  GetTimes?: number
}

/** A choice that a search was made with, as a chip. */
export interface HotelCondition {
  Value: FilterValue
  Name: string
  Type: 'IndexKey' | 'Area' | 'protocol' | 'brand' | 'bedFood' | 'people' | 'screen' | 'price' | 'star' | 'header' | 'savingBonus'
}

/** A keyword, place or brand, as the search keeps it; without one both are empty. */
export interface HotelKeyword {
  Id: FilterValue
  Name: string
}

/** The search that form, list, city, keyword and detail pages share through the settings. */
export interface HotelSearchData {
  /** "5_321" */
  CityId?: string
  CityName?: string
  /** Only abroad. */
  countryName?: string
  /** The city, or a part of it. */
  DestId?: FilterValue
  DestName?: string
  /** First and last day, "YYYY-MM-DD" */
  Date?: string[]
  /** The day on which they were chosen. */
  DatedOn?: string
  IndexKey?: HotelKeyword
  /** Empty unless he looks around himself: "13_" and the place, [latitude, longitude]. */
  postion?: { Name?: FilterValue, Location?: number[], CoordType?: string, LocatedAt?: number }
  /** Lowest and highest price. */
  Price?: number[]
  Stars?: number[]
  Rank?: number | string
  /** Adults by room, abroad. */
  rooms?: { personCount: number }[]
  /** Adults by room, as the detail page has them. */
  personRooms?: { NumberOfAdults: number }[]
  searchAreaData?: Partial<FilterItem>
}

declare module '@/common/settings' {
  interface Settings {
    HotelSearchData?: HotelSearchData
    internationalHotelSearchData?: HotelSearchData
    isInternationalHotel?: boolean
  }
}
