export interface Airports {
  DepartAirport?: string
  DepartTerminal?: string
  ArriveAirport?: string
  ArriveTerminal?: string
}

/** A domestic flight. The times are dates with their time. */
export interface Flight extends Airports {
  DepartTime?: string
  ArriveTime?: string
  DepartCityName?: string
  ArriveCityName?: string
  DepartCityId?: number | string
  ArriveCityId?: number | string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  AirlineAbbreviation?: string
  /** "2小时20分" */
  LastTime?: string
  Airline?: string
  AirlineLogo?: string
  FlightNo: string
  PlaneType?: string
  MealDesc?: string
  /** Percent. */
  DepOntimeRate?: number | string
  SeatName?: string
  SeatMsg?: string
  /** In tenths; 10 is the full fare. */
  SeatDiscount?: number
  /** The oldest card goes by these flags. `Times` is the length of the stay. */
  IsShare?: boolean
  IsStop?: boolean
  StopFlights?: { CityName: string, IsStop?: boolean, Times?: string }[]
  /** The traveller changes planes after it. */
  IsTransit?: boolean
  TransitFlight?: { CityName?: string, Times?: string }
  /** Who really flies it. */
  ShareFlight?: Pick<Flight, 'Airline' | 'AirlineLogo' | 'FlightNo' | 'PlaneType'>
}

/** A flight of a search result. */
export interface TripFlight extends Flight {
  DepartCityId?: number
  ArriveCityId?: number
  DepartAirportCode?: string
  ArriveAirportCode?: string
  AirlineAbbreviation?: string
  AirlineCode?: string
}

export interface DirectTrip extends Pick<Flight, 'DepartCityName' | 'ArriveCityName' | 'LastTime' | 'MealDesc' | 'DepOntimeRate'> {
  FlightList?: TripFlight[]
  DepartDate?: string
  DepartWeek?: string
  FlightTips?: { Title?: string, Desc?: string }
  /** With the time. */
  ArriveDate?: string
  /** Some replies fill it in place of `LastTime`. */
  TotalLastTime?: string
  /** The service's clock. */
  SysTime?: string
  /** 1: the member has it among the often used. */
  IsCommonlyUsed?: number
}

/** One direction of an order, with what names its cabin's rules. */
export interface FlightSegments extends Pick<Flight, 'DepartCityName' | 'ArriveCityName' | 'SeatName' | 'SeatDiscount' | 'MealDesc'> {
  /** Without it there are no rules to show. */
  MRQueryKey?: string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartDate?: string
  DepartWeek?: string
  TotalLastTime?: string
  AirlineCode?: string
  SeatCode?: string
  SeatPrice?: number
  Luggage?: string
  FlightList?: Flight[]
}

export interface TransferLeg extends Airports {
  DepartTime: string
  ArriveTime: string
  DepartCity: string
  ArriveCity: string
  /** False for an airport other than the one at which the other leg lands or starts. */
  IsMainDepart?: boolean
  IsMainArrive?: boolean
  StopCitys?: string[]
  AirlineLogo?: string
  AirlineAbbreviation: string
  FlightNo: string
  HaveMeal?: boolean
  PlaneType?: string
  LastTime?: string
  IsShare?: boolean
  ShareAirlineLogo?: string
  ShareAirline?: string
}

/** The `FlightTravelType` of a connecting flight. */
export const connecting = 4

export interface TransferInfo {
  FlightTravelType: number
  FlightInfoForTransferList?: TransferLeg[]
  /** Names it on its day. */
  FlightInfoKey?: string
  /** Followed by a day, it is that day's `FlightInfoKey`. */
  MatchKey?: string
  LastTime?: string
  TransferCity?: string
  TransferStopTime?: string
}

/** Here the times are times of day, and the dates stand beside them. */
export interface InternationalFlight extends Airports {
  DepartDate: string
  DepartTime: string
  DepartAirportCode: string
  DepartCityName: string
  ArriveDate: string
  ArriveTime: string
  ArriveAirportCode: string
  ArriveCityName: string
  SaleAirline: string
  SaleAirlineLogo?: string
  SaleFlightNo: string
  /** The next three then tell who really flies it. */
  IsShare?: boolean
  Airline?: string
  AirlineLogo?: string
  FlightNo?: string
  PlaneType?: string
  PlaneSize?: string
  HaveMeal?: boolean
  LastTime?: string
  IsStop?: boolean
  StopCityInfo?: { StopCityName: string, StopTimes: string }
  /** The traveller changes planes after it. */
  IsTransit?: boolean
  TransitFlight?: { TransitCityName: string, StayTimes: string }
}

export interface InternationalTrip {
  DepartDate?: string
  ArriveDate?: string
  DepartWeek?: string
  ArriveWeek?: string
  /** An order form's trip may have these three in place of the departure's date and weekday. */
  DepartTime?: string
  DepartTimeMD?: string
  week?: string
  /** Some replies fill only one of the two. */
  LastTime?: string
  TotalLastTime?: string
  DepartCityName: string
  ArriveCityName: string
  /** The cabin that the airline has given in place of the chosen one. */
  ChangedSeatCode?: string | null
  ChangedSeatName?: string | null
  FlightList?: InternationalFlight[]
}
