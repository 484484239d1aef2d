import { defineStore } from 'pinia'
import type { Envelope } from '../endpoint'
import { type GeocodeResult, SearchGeocodeReGeo } from '../endpoints/car/places'
import { $request } from '../request'
import { type CarPlace, type PositionDetail, toPositionDetail } from './positionDetail'
import { useTempCarStore } from './tempCar'

export type LonLat = [longitude: number, latitude: number]

export interface PlaceCity {
  CityName?: string
  CityCode?: string
  CityId?: string
}

/** A ride that is not over or not paid. */
export interface AbOrder {
  /** 0 stands in the way of a new ride, 1 is under way */
  type?: number
  id: string
  title: string
  code: string
  supplyType?: number
}

/** The older car map keeps the service's answer here, the newer car page the place itself. */
type ChosenPlace = Partial<GeocodeResult & CarPlace>

const state = () => ({
  /** The car service: 2 the travel service's own, 3 DiDi's */
  carPlatFormType: '' as string | number,
  /** Which place is being chosen: 1 where the ride starts, 2 where it ends */
  placeType: 1,
  mapCenter: [116.396087, 39.909882] as LonLat,
  curPositionInfo: {} as { nowDate?: number, location?: LonLat },
  startPlaceInfo: {} as ChosenPlace,
  endPlaceInfo: {} as ChosenPlace,
  locationInfo: {} as Partial<GeocodeResult>,
  startPlaceCityInfo: {} as PlaceCity,
  endPlaceCityInfo: {} as PlaceCity,
  /** "YYYY-MM-DD HH:mm", empty for now, with its label */
  carUseTimeInfo: { timeVal: '', timeValFormat: '现在出发' },
  /** The start is being looked up. */
  requestLoading: false,
  mapEnlarge: false,
  /** Look-ups so far. */
  count: 0,
  positionDetail: {} as Partial<PositionDetail>,
  mainInfo: { useTypeItem: {} as { UseType?: number, SceneName?: string } },
  nearbyPoints: [] as CarPlace[],
  /** Offers that the member ticked last: `ShortName`, "_" and `CarTypeId` of each. */
  userSelectedPrice: null as string[] | null,
  initialPosition: null as { Longitude: number, Latitude: number } | null,
  recommendStepOneIndex: 0,
  recommendStepTwoIndex: 0,
})
type State = ReturnType<typeof state>

export const useIndexCarStore = defineStore('indexCar', {
  state,

  actions: {
    setPositionDetail({ result }: { result: PositionDetail }) { this.positionDetail = result },
    updateCarMainInfo(info: Partial<State['mainInfo']>) { Object.assign(this.mainInfo, info) },

    /** Looks up the address at a point of the map ("longitude,latitude") and the places near it where a car can stop. */
    async getPositionDetail({ location, operateType, Name, placeType = 1 }: {
      location: string
      operateType?: number
      Name?: string
      /** 1 where the ride starts, 2 where it ends */
      placeType?: number
    }): Promise<PositionDetail> {
      const [Lon = '', Lat = ''] = location.split(',')
      const { Data } = await $request({
        apiName: SearchGeocodeReGeo,
        params: {
          Coordtype: 'gcj02',
          CoordinateList: [{ Lon, Lat }],
          GetTimes: ++this.count,
          IsSearchRecommendPoint: 1,
          CarBoardType: placeType,
          IsProcessAdsorb: 1,
          IsTravelBussiness: 1,
          OperateType: operateType,
        },
      })
      if (!Data) throw { Msg: '获取定位信息失败' } satisfies Envelope
      const result = toPositionDetail(Data, location, Name)
      useTempCarStore().setCarProperty({ key: 'isPointInRing', value: !!Data.IsGreenArea })
      if (placeType === 1) this.nearbyPoints = result.ExtraRecommendPointList
      this.setPositionDetail({ result })
      return result
    },
  },
})
