import { command, errand, type NewReply, type NoParams, query, type Untold, type UntoldReply } from '../../endpoint'
import type { CostGroup } from '../costs/costModules'
import type { FinanceCheckInfo, FinanceFields } from '../orderForm/types'

/** `UseType` of a meal. */
export const mealUses = { trip: 1, overtime: 2, other: 3 }
/** `unusableWaimaiReasonType` */
export const unusableReasons = { notOpened: 0, lowBalance: 1, suspended: 4 }

export interface UnfinishedMeal {
  id: string
  description: string
  returnUrl: string
}

export interface MealBookingInfo {
  /** The number that is bound to the partner's membership. */
  phone?: string
  isUsable: boolean
  unusableWaimaiReasonType?: number
  warningMsg?: string
  processOrderList?: UnfinishedMeal[]
  FinanceCheckInfo?: FinanceCheckInfo | null
}

export interface PresaveParams extends FinanceFields {
  /** The site to which the partner's checkout returns. */
  PayDomain?: string
  Phone?: string
  IsUseBonusPointsPay?: boolean
  DepartmentId?: number
  DepartmentLevel?: number
  Reason?: string
  UseType?: number
  ExternalBusinessOrderIds?: string[]
  CostCenterListV2?: CostGroup[]
}

/** What the travel standard says of a meal at the partner's checkout. */
export interface MealVerdict {
  isCanPay?: boolean
  isBookable?: boolean
  bookMsg?: string
  bookOverMsg?: string
  isOver?: boolean
  isSelfPay?: boolean
  orderSerialNo?: string
  journeyChanged?: boolean
  /** With a refusal: the meal has to be begun anew. */
  isBackWaiMaiHomePage?: boolean
}

export const WaimaiPresave = errand<PresaveParams, NewReply<{ url: string }>>('waimai', 'order/presave')
export const waimaiValidateStandard = errand<{ encodeVal: string }, NewReply<MealVerdict>>('waimai', 'validate/validateStandard')
export const confirmOverSelfPay = command<
  { isSelfPaid: boolean, orderSerialNo: string },
  NewReply<unknown>
>('waimai', 'order/confirmOverSelfPay')
export const WaimaiGetDetailUrl = query<{ OrderSerialNo: string }, NewReply<string>>('waimai', 'order/getDetailUrl')

export const WaimaiGetBookingInfo = query<NoParams, NewReply<MealBookingInfo>>('waimai', 'index/getBookingInfo')
export const WaimaiAddOverReason = command<
  { orderSerialNo: string, journeyChangeReason: string },
  NewReply<unknown>
>('waimai', 'order/addOverReason')

export const WaimaiGetOverReasons = query<Untold, UntoldReply>('waimai', 'validate/getOverReasons')
