import { endpoint, type Envelope } from '../../endpoint'

export interface SmsCodeParams {
  phone: string
  /** 1 sign-in, 2 registration of an enterprise, 3 password reset */
  sendtype: number
  /** The picture code as typed, and the time stamp that named the picture. */
  Validate?: string
  ValidateCode?: number
}

/** A city as the search for one product knows it. */
export interface ProductCity {
  /** What the search takes: "5_53" for hotels, three letters for flights and trains. */
  Value: string
  Name: string
  CityName: string
  CityId: number
}

export interface LocationParams {
  CoordType: string
  CurrentLat: number
  CurrentLon: number
  ProductType: number
}

export interface CurrentCity extends ProductCity {
  /** "5" in `Value`: a city, not a part of one. */
  Type: number
  Address: string
  IsHasAirport: boolean
  IsHasTrainStation: boolean
}

/** Where and when a travel application leads; the application may leave each of these open. */
export interface TravelArea {
  departResponse?: TravelPlace
  arriveResponse?: TravelPlace
  /** "YYYY-MM-DD" */
  departTime?: string
  arriveTime?: string
}
export interface TravelPlace extends ProductCity {
  MatchCityId: number
  IsInternational: boolean
}

export interface Banner {
  BannerId: number
  /** The picture. */
  BannerUrl: string
  /** What it opens: a web address or one of the app's own. */
  RecUrl?: string
  BannerName?: string
  IsShow?: boolean
}

/** The newest version of the app. */
export type VersionReply = Envelope & {
  Version?: string
  /** What is new, with commas between. */
  VersionInfo?: string
  /** The member must update. */
  IsForce?: boolean | number
  /** In the App Store. */
  AppId?: string
  /** The package for Android. */
  ApkAddress?: string
}

export const b2bCommonEndpoints = {
  GetSystemTime: endpoint<object, Envelope & { Now: string }>('b2b', 'Common/GetSystemTime'),
  GetCommonConfig: endpoint('b2b', 'Common/GetCommonConfig'),
  GetPayInfoByPayType: endpoint('b2b', 'Common/GetPayInfoByPayType'),
  GetOrderInfoAfterPayment: endpoint('b2b', 'Common/GetOrderInfoAfterPayment'),
  GetIdentityTypeList: endpoint('b2b', 'Common/GetIdentityTypeList'),
  GetNationalityDataList: endpoint('b2b', 'Common/GetNationalityDataList'),
  /** Takes "data:image/…;base64,…" and gives the picture's address. */
  UploadImage: endpoint<{ ImageFile: string }, Envelope & { ImageSrc: string }>('b2b', 'Common/UploadImage'),
  SendVerificationCode: endpoint<SmsCodeParams, Envelope>('b2b', 'Common/SendVerificationCode'),
  SendTravelVerificationCode: endpoint<SmsCodeParams, Envelope>('b2b', 'Common/SendTravelVerificationCode'),
  GetProvinceList: endpoint('b2b', 'Common/GetProvinceList'),
  GetCityList: endpoint('b2b', 'Common/GetCityList'),
  GetDisAreaList: endpoint('b2b', 'Common/GetDisAreaList'),
  GetBannerList: endpoint<{ AgentPlatId: string | number }, Envelope & { Result?: Banner[] }>('b2b', 'Common/GetBannerList'),
  GetPublicConfigValue: endpoint<{ Key: string }, Envelope & { Value?: string }>('b2b', 'Common/GetPublicConfigValue', 'POST'),
  /** `type`: 5 Android, 6 iOS */
  GetVersionInfo: endpoint<{ type: number, VersionType: string | number, RefId: number }, VersionReply>('b2b', 'Common/GetVersionInfo'),
  GetSalerPhones: endpoint('b2b', 'Common/GetSalerPhones'),
  GetTravelArea: endpoint<{ ProductType: number, OrderNo: string, RowNumber: string }, Envelope & { Result: TravelArea }>('b2b', 'Common/GetTravelArea'),
  SchemeOrderSubmitForExternal: endpoint('b2b', 'Scheme/SchemeOrderSubmitForExternal'),
  CreateMICEOrder: endpoint('b2b', 'Scheme/CreateMICEOrder'),
  CreateCustomizedOrder: endpoint('b2b', 'Scheme/CreateCustomizedOrder'),
  GetQuestionType: endpoint('b2b', 'Scheme/GetQuestionType'),
  GetQuestios: endpoint('b2b', 'Scheme/GetQuestios'),
  GetQuestionDetail: endpoint('b2b', 'Scheme/GetQuestionDetail'),
  AddQuestionIsHelpNum: endpoint('b2b', 'Scheme/AddQuestionIsHelpNum'),
  /** A picture, whose address ends in "?v=" and the time stamp that names it. */
  SecurityCode: endpoint('b2b', 'File/SecurityCode'),
  GetJsApiConfig: endpoint('b2b', 'oa/GetJsApiConfig'),
  GetCommonCurrentLocation: endpoint<LocationParams, Envelope & { Result: CurrentCity }>('b2b', 'Common/GetCurrentLocation'),
}
