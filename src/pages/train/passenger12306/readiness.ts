import { passed, phoneDiffers, type RailPassenger } from '@/common/endpoints/train/account12306'

export const isSelectable = ({ CheckStatus, PhoneStatus, IsIn12306, IsTraveller }: RailPassenger) =>
  CheckStatus === passed && PhoneStatus > 0 && IsIn12306 && IsTraveller

export const isVerified = ({ CheckStatus, PhoneStatus }: RailPassenger) => CheckStatus === passed && PhoneStatus === passed

export const isEditable = (passenger: RailPassenger) => !isVerified(passenger) || !passenger.CustomerId

export interface StatusText {
  text?: string
  /** What a tap on it opens. */
  leadsTo?: 'edit' | 'travellers'
}

/** The pieces of a passenger's status line. */
export function statusOf(passenger: RailPassenger): StatusText[] {
  const { CheckStatus, CheckStatusName, PhoneStatus, PhoneStatusName, IsIn12306, IsTraveller, CustomerId } = passenger
  if (isVerified(passenger) && IsIn12306 && IsTraveller) return CustomerId ? [] : [{ text: CheckStatusName }]
  if (!IsIn12306 && IsTraveller) return [{ text: CheckStatusName, leadsTo: 'edit' }]
  const pieces: StatusText[] = []
  if (CheckStatus !== passed || !IsTraveller) pieces.push({ text: CheckStatusName })
  if (PhoneStatus === passed || !PhoneStatusName) return pieces
  if (CheckStatus !== passed) pieces.push({ text: '、' })
  return [...pieces, { text: PhoneStatusName, leadsTo: PhoneStatus === phoneDiffers ? 'travellers' : undefined }]
}
