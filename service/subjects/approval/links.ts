/*
 * Exchanges the token of a link for that of a session, and lists addresses that open an order's
 * approval as a message would. The links lead to fixed orders and act for the member in the role
 * of approver. Only the first passes through the page for the exchange and carries a link token;
 * the others carry the approver's own token.
 */
import { createHash } from 'node:crypto'
import { getWechatMpTokenApi } from '../../../src/common/endpoints/signIn/officialAccount'
import { answerEverybody, ok, refuse } from '../../machinery/answer'
import { appAddress, deskLinks } from '../../machinery/deskLinks'
import { type Member, membersOf } from '../members/members'
import { memberNamed, orderWithNo } from '../orders/orders'

/** Good for nothing but the exchange. */
const linkTokenOf = ({ MemberId }: Member) => createHash('md5').update(`link token of ${MemberId}`).digest('hex')

// A caller who is already known gets a session at once, whatever `MemberId` and `Token` say.
// Otherwise both have to belong to the same member.
answerEverybody(getWechatMpTokenApi, ({ MemberId, Token }, { world, member: caller }) => {
  const members = membersOf(world)
  const member = caller ?? members.all.find(member => member.MemberId === MemberId && linkTokenOf(member) === Token)
  return member ? ok(members.openSession(member).Token) : refuse('链接已失效，请重新获取')
})

deskLinks('Messages about orders', (world) => {
  const approver = memberNamed(world, 'approver')
  // The order has to exist and to have an approval, as its `businessId` goes into the address.
  // `MemberId` is the booker's, while `approveMemberId` is the approver's.
  function link(route: string, orderNo: string, approveToken = approver.Token) {
    const { booker, approval } = orderWithNo(world, orderNo)!
    return appAddress(route, {
      orderNo,
      MemberId: booker.MemberId,
      BusinessId: approval!.businessId,
      enterpriseId: booker.enterprise.index.EnterpriseId,
      approveMemberId: approver.MemberId,
      approveToken,
    })
  }
  const hotelView = '/pages/approve/hotelOrderDetail/hotelOrderDetail'
  // This whole address becomes a parameter of the redirect page's address.
  const redirectPage = link(hotelView, 'H20260004', linkTokenOf(approver))

  const links = [
    { title: 'Approve a hotel, after the token exchange', address: appAddress('/pages/loginAndRegister/redirectPage', { redirectPage }) },
    { title: 'Approve a hotel with mixed payment', address: link(hotelView, 'H20260301') },
    { title: 'Approve a hotel', address: link('/pages/order2.0/hotel/approval', 'H20260301') },
    { title: 'Approve a flight', address: link('/pages/order2.0/flight/approval', 'F20260301') },
    { title: 'Approve a train', address: link('/pages/order2.0/train/approval', 'T20260301') },
    { title: 'Approve a ride', address: link('/pages/order2.0/car/approval', 'C20260301') },
  ]
  return links.map(link => ({ ...link, member: 'approver' }))
})
