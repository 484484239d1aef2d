import { query, type Reply } from '../../endpoint'

export const GetPartnerLoginUrl = query<
  { ProductType: number, BackUrl?: string, BonusPointsExchangeType?: number },
  Reply<string>
>('common', '/api/partner/GetPartnerLoginUrl')
