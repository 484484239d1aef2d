import type { BookingInfo, HotelOrderRequest } from '../../../src/common/endpoints/hotel/bookingTypes'
import type { StandardParams } from '../../../src/common/endpoints/hotel/standardTypes'
import type { CheckedTraveller } from '../../../src/common/endpoints/orderForm/types'
import type { Quote } from '../hotels/quotes'
import { editions } from '../members/enterprises'
import type { Member } from '../members/members'
import { attributionInfoOf, hasFinanceSystem } from '../orderForm/firstGeneration'
import type { PriceLine } from '../orders/record'

/** Yuan for each room and night. Only the first generation's form can show a fee on top of the price, so only it is charged one. */
const feeOf = (member: Member) => hasFinanceSystem(member) ? 5 : 0

export const isFirstForm = ({ RoomResidentNames }: HotelOrderRequest) => !!RoomResidentNames

export const firstFormInfoOf = (member: Member, { isBusiness }: Quote): BookingInfo => ({
  ...attributionInfoOf(member),
  NeedTravelForm: isBusiness ? member.customer.PermittedBook.NeedTravelForm : 0,
  ServicePriceModel: { ServiceModel: 2, ServicePrice: feeOf(member) },
  ServicePhone: editions[member.enterprise.edition].servicePhone,
  IsSupportApplyInvoice: true,
})

export const serviceLinesOf = (member: Member, request: HotelOrderRequest, nights: number): PriceLine[] =>
  isFirstForm(request) && feeOf(member) ? [{ kind: 'service', name: '服务费', price: feeOf(member), count: request.RoomCount * nights }] : []

/** A room is judged as the guest in it who needs most. `guests` are those of all rooms, in their order. */
export function roomVerdictsOf(rooms: StandardParams['RoomResidentList'], guests: CheckedTraveller[]) {
  const rest = [...guests]
  return rooms.map(({ RoomId, ResidentInfos }): CheckedTraveller => {
    const own = rest.splice(0, ResidentInfos.length)
    return { ...own.find(({ BookNotOverIsNeedApprovalFlow }) => BookNotOverIsNeedApprovalFlow) ?? own[0], RoomId }
  })
}
