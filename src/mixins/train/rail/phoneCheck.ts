import { agrees } from '@/common/feedback'
import type { TrainOrder } from '../order/trainOrder'
import { verifyPhones } from './handOver'

/** The railway has refused an order for a phone that it has not checked. All passengers go to the check, not only that one. */
export async function offerPhoneCheck(message: string, { passengerList, is12306Account }: TrainOrder) {
  const confirm = await agrees(message, '去核验', '知道了')
  if (!confirm) return
  const List = passengerList.map(({ Name, IdentityNo, IdentityType, Phone }) =>
    ({ PassengerName: Name, CertNo: IdentityNo, CertType: IdentityType, Phone }))
  verifyPhones({ List, TicketModel: Number(is12306Account) })
}
