import { VerifyReservationPermissions } from '../../../src/common/endpoints/travellers/passengers'
import { answer, ok } from '../../machinery/answer'
import { asPassenger, findTraveller } from './travellers'

/** Guests who were typed in by name have no record, and may travel. */
answer(VerifyReservationPermissions, ({ SelectPassengers }, { world, member }) => ok({
  SelectPassengerStuffList: SelectPassengers.map(({ Id = 0, CustomerId, CustomerName, Name = '' }) => {
    const traveller = findTraveller(world, member, { Id, CustomerId })
    if (traveller) return { ...asPassenger(traveller), Id, Message: traveller.Message ?? traveller.Pop ?? '' }
    const isGone = Id > 0 || !!CustomerId
    return { Id, CustomerId, CustomerName: CustomerName ?? Name, Usable: !isGone, Message: isGone ? '该常用旅客已被删除，请重新选择' : '' }
  }),
}))
