import { endpoint, type Envelope } from '../../endpoint'

export interface SmsCodeParams {
  phone: string
  /** 1 sign-in, 2 registration of an enterprise, 3 password reset */
  sendtype: number
  /** The picture code as typed, and the time stamp that named the picture. */
  Validate?: string
  ValidateCode?: string | number
}

export const b2bCommonEndpoints = {
  GetSystemTime: endpoint<object, Envelope & { Now: string }>('b2b', 'Common/GetSystemTime'),
  GetCommonConfig: endpoint('b2b', 'Common/GetCommonConfig'),
  GetPayInfoByPayType: endpoint('b2b', 'Common/GetPayInfoByPayType'),
  GetOrderInfoAfterPayment: endpoint('b2b', 'Common/GetOrderInfoAfterPayment'),
  GetIdentityTypeList: endpoint('b2b', 'Common/GetIdentityTypeList'),
  GetNationalityDataList: endpoint('b2b', 'Common/GetNationalityDataList'),
  UploadImage: endpoint('b2b', 'Common/UploadImage'),
  SendVerificationCode: endpoint<SmsCodeParams, Envelope>('b2b', 'Common/SendVerificationCode'),
  SendTravelVerificationCode: endpoint('b2b', 'Common/SendTravelVerificationCode'),
  GetProvinceList: endpoint('b2b', 'Common/GetProvinceList'),
  GetCityList: endpoint('b2b', 'Common/GetCityList'),
  GetDisAreaList: endpoint('b2b', 'Common/GetDisAreaList'),
  GetBannerList: endpoint('b2b', 'Common/GetBannerList'),
  GetPublicConfigValue: endpoint<{ Key: string }, Envelope & { Value?: string }>('b2b', 'Common/GetPublicConfigValue', 'POST'),
  GetVersionInfo: endpoint<{ type: number, VersionType: string, RefId: number }, Envelope & { Version?: string }>('b2b', 'Common/GetVersionInfo'),
  GetSalerPhones: endpoint('b2b', 'Common/GetSalerPhones'),
  GetTravelArea: endpoint('b2b', 'Common/GetTravelArea'),
  SchemeOrderSubmitForExternal: endpoint('b2b', 'Scheme/SchemeOrderSubmitForExternal'),
  CreateMICEOrder: endpoint('b2b', 'Scheme/CreateMICEOrder'),
  CreateCustomizedOrder: endpoint('b2b', 'Scheme/CreateCustomizedOrder'),
  GetQuestionType: endpoint('b2b', 'Scheme/GetQuestionType'),
  GetQuestios: endpoint('b2b', 'Scheme/GetQuestios'),
  GetQuestionDetail: endpoint('b2b', 'Scheme/GetQuestionDetail'),
  AddQuestionIsHelpNum: endpoint('b2b', 'Scheme/AddQuestionIsHelpNum'),
  SecurityCode: endpoint('b2b', 'File/SecurityCode'),
  GetJsApiConfig: endpoint('b2b', 'oa/GetJsApiConfig'),
  GetCommonCurrentLocation: endpoint('b2b', 'Common/GetCurrentLocation'),
}
