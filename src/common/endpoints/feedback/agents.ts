import { command, type Envelope, type NewReply, query, type Reply } from '../../endpoint'

/** Who chats, as the chat page tells the chat service, and that in turn tells the agent's panel. */
export interface ChatCustomer {
  MemberId?: string
  PlatId?: string | number
  Version?: string
  RefId?: string | number
  ProductType?: string | number
  SearchOrderType?: number
}

/** With this the chat service vouches for an agent who attends to a member. */
export interface AgentAuthorisation {
  Md5: string
  AuthTime: string
}

export interface CustomerInfoOut {
  EnterpriseName: string
  PriceGuaranteeFlag?: boolean
  CustomerName: string
  CustomerTag?: string[]
  VipLevelDesc?: string
  CustomerPhone: string
  PlatId: string | number
}

export interface OrderOut {
  ProductType: number | string
  OrderSerialNo: string
  VipLevelDesc?: string
  PriceGuaranteeFlag?: boolean
  OrderStatusDesc: string
  /** The order in the agency's back office. */
  JumpCustomerUrl?: string
}

export interface CouponGift {
  couponType: number
  productType: number
  /** How many. */
  number: number
  amount: number
  expiredDays: number
}

export interface GivenCoupon extends CouponGift {
  id: number
  createTime: string
  createName: string
  /** 0 unused, 1 used, 2 expired */
  status: number
}

export const GetOutCustomerOrderInfo = query<
  ChatCustomer & AgentAuthorisation & { Page: { Index: number, Size: number }, OrderSerialNo?: string },
  Reply<{
    CustomerInfoOut?: CustomerInfoOut
    OrderOutList?: { OrderList?: OrderOut[], PageInfo?: { RowNums: number } }
    CurrentOrder?: OrderOut
  } | null>
>('common', 'api/Out/Customer/GetOutCustomerOrderInfo')
export const GiveoutCoupon = command<
  CouponGift & Omit<ChatCustomer, 'ProductType'> & AgentAuthorisation
  & { reason: string, createName: string, createUserId: 0, memberId?: string },
  Envelope
>('norvant-m-api', 'coupon/qiYu/giveOut')
export const GetHistoryCoupons = query<
  AgentAuthorisation & { memberId?: string, page: number, pageSize: number },
  NewReply<{ list?: GivenCoupon[], total: number } | null>
>('norvant-m-api', 'coupon/qiYu/getCoupons')
