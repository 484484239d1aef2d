import { command, type Envelope, type NewReply, query, type Reply } from '../../endpoint'

/** One of the enterprise's switches; `ProductType` 0 asks for all products. */
export interface ConfigQuery {
  ConfigType: number
  ProductType?: number
}

export interface EnterpriseConfig extends ConfigQuery {
  /** "1", a comma list or JSON text */
  ConfigValue?: string
}

/** Modules that an enterprise can have. */
export const costBillBusinessId = 131
export const compensationBusinessId = 32
/** Rides in one's own car that the enterprise pays for. */
export const scgyBusinessId = 35

export const GetEnterpriseConfigs = query<
  ConfigQuery & { Page?: { Index: number, Size: number } },
  Reply<{ IsValid: boolean, ConfigValue?: (number | string)[] }>
>('common', 'api/enterprise/config/GetEnterpriseConfigs')
export const GetEnterpriseConfigListByConfigType = query<
  { ConfigTypeList: ConfigQuery[] },
  Reply<{ ConfigTypeList?: EnterpriseConfig[] }>
>('common', 'api/enterprise/config/GetEnterpriseConfigListByConfigType')
/** Takes the bare list of modules. */
export const getBusinessStatusByBusinessIdsApi = query<
  number[],
  NewReply<{ businessId: number, openStatus: number }[] | undefined>
>('platform', 'pc-businessopenrecord/getBusinessStatusByBusinessIds', 'post')

export interface PromotionContact {
  ContactName: string
  ContactMoblie: string
}
export const UpdateEnterpriseContactInfo = command<PromotionContact, Envelope>('common', '/api/enterprise/UpdateEnterpriseContactInfo')
export const AddDingEnterpriseRefereeInfo = command<PromotionContact, Envelope>('common', '/api/Enterprise/AddDingEnterpriseRefereeInfo')
