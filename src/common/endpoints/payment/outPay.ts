import { type Envelope, query } from '../../endpoint'

/** Tells whose order an outside party's pay link is for. */
export const ValidateOutPayToken = query<
  { PayValidateToken: string, OrderSerialNo: string },
  Envelope & { OrderDetailUrl?: string, MemberId: string, Token: string, Product: number, OrderSerialNo: string }
>('b2b', 'OutPay/ValidateOutPayToken')
