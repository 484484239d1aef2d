/** A search between two cities or stations; `d…` is the departure, `a…` the arrival. */
export interface TrainSearchRecord {
  dId?: number
  dSzm?: string
  /** Without a final "站". */
  dName?: string
  dType?: 'city' | 'station'
  dcityName?: string
  aId?: number
  aSzm?: string
  aName?: string
  aType?: 'city' | 'station'
  acityName?: string
  /** ["不限"] for a whole city, else the station's name. */
  DepartStationList?: string[]
  ArriveStationList?: string[]
}

declare module '@/common/settings' {
  interface Settings {
    /** The last nine, the newest first. */
    historyCityList1?: TrainSearchRecord[]
    /** High-speed trains only. */
    TrainTypeIndex?: boolean
  }
}
