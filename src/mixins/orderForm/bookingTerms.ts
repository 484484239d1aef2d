import type { BonusPoints, DiySubject } from '@/common/endpoints/orderForm/types'
import type { OrderFormKit } from './orderFormKit'

interface BookingTerms {
  IsCanChangeTravel?: boolean
  IsNeedBookReason?: boolean
  IsCanUseCoupon?: boolean
  IsDiyProject?: boolean
  SubjectList?: DiySubject[] | null
}

interface TicketTerms extends BookingTerms {
  CashbackAccountBalance?: number
  BonusPointsCalculationRate?: number
  CanUseBonusPoint?: BonusPoints | null
}

/** What the booking information of every product says of the enterprise's rules. */
export function takeBookingTerms(kit: OrderFormKit, info: BookingTerms) {
  kit.isCanChangeTravel = !!info.IsCanChangeTravel
  kit.isNeedBookReason = !!info.IsNeedBookReason
  kit.isCanUseCoupon = !!info.IsCanUseCoupon
  kit.isDiyProject = !!info.IsDiyProject
  kit.diySubjectList = info.SubjectList ?? []
}

/** That of a flight or a train tells of cashback and points too. */
export function takeTicketTerms(kit: OrderFormKit, info: TicketTerms) {
  takeBookingTerms(kit, info)
  kit.cashbackAccountBalance = info.CashbackAccountBalance ?? 0
  kit.BonusPointsCalculationRate = info.BonusPointsCalculationRate ?? 0
  kit.canUseBonusPoint = info.CanUseBonusPoint
}
