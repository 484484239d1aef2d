/*
 * Offers a traveller the applications that a booking can be made under, with one function for both
 * endpoints. It drops those that are not approved, used up or meant for another product, keeps the
 * ones that were named or that cover a traveller, and has each put into the endpoint's shape
 * together with how well it matches the request.
 */
import {
  type ApplicationsParams,
  GetExternalOrderInfos,
  GetExternalOrderInfosForIndex,
} from '../../../src/common/endpoints/applications/applications'
import { answer, ok } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { isBooked } from '../orders/orders'
import { applicationsOf, asTravelApplication, covers } from './applications'

const isUsedUp = (world: World, no: string) => world.has('application: used up by a booking', no) && isBooked(world, no)

/** The named travellers' approved ones, else the member's; with `IsAll` false only those that are named by id. */
function offer(params: ApplicationsParams, { world, member }: { world: World, member: Member }) {
  const { PassengerMemberIdList, ExternalIdList = [], IsAll } = params
  // An empty list counts as none, so the member stands in for it.
  const ids = PassengerMemberIdList?.length ? PassengerMemberIdList : [member.MemberId]
  // With `IsAll` false but no ids there is nothing to narrow by, and coverage decides as usual.
  const isOnlyNamed = IsAll === false && ExternalIdList.length > 0
  return ok({
    ProcessInstanceList: applicationsOf(world)
      .filter(({ state, no }) => state === 'approved' && !isUsedUp(world, no))
      .filter(({ productType }) => !productType || !params.ProductType || params.ProductType === productType)
      .filter(application => isOnlyNamed ? ExternalIdList.includes(application.no) : ids.some(id => covers(application, id)))
      .map(application => asTravelApplication(application, member, params)),
  })
}
answer(GetExternalOrderInfos, offer)
answer(GetExternalOrderInfosForIndex, offer)
