import { reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateTo, openPage, type Query, reLaunch } from '@/kit/page'
import { TMCApprovalTravelBusinessOrder, TMCGetHotelOrderDetail, TMCGetTrainOrderDetail } from '@/common/endpoints/approval/orders'
import { GetHotelOrderPriceV2 } from '@/common/endpoints/hotel/order'
import { globalData } from '@/common/globalData'
import { lenderOf } from '@/common/members/lender'
import { GetSettings } from '@/common/settings'
import { memberNamed, orderWithNo } from '../../../service/subjects/orders/orders'
import { startService } from '../../../service/testing'
import { hotelApprovalMixin } from './hotelApproval'
import { orderApprovalMixin } from './orderApproval'

const decision = TMCApprovalTravelBusinessOrder.address

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService()))

const hotel = () => reactive(hotelApprovalMixin())
const train = () => reactive(orderApprovalMixin({ productType: 6, detail: TMCGetTrainOrderDetail, isShareable: true }))

async function opened<Logic extends object>(logic: () => Logic, orderNo: string, more: Query = {}) {
  const { booker, approval } = orderWithNo(service.world, orderNo)!
  const enterpriseId = String(booker.enterprise.index.EnterpriseId)
  const page = openPage(logic, { orderNo, MemberId: booker.MemberId, BusinessId: approval!.businessId, enterpriseId, ...more })
  await page.fire('load')
  await page.fire('show')
  return page
}

function press(page: Pick<ReturnType<typeof hotel>, 'headerBtnClick'>, Type: number | string, confirm = true) {
  const pressed = page.headerBtnClick({ Type, Name: '', Link: '', DescText: '' })
  dialogs.modals[0]!.close({ confirm, cancel: !confirm })
  return pressed
}

test('an approver decides with his account in the order\'s enterprise, and the order moves on', async () => {
  service.signIn('director')
  const page = await opened(hotel, 'H20260333')
  await press(page, 605, false)
  expect([service.calls(decision), globalData.approvalState]).toEqual([[], undefined])

  await press(page, '605')
  expect([dialogs.toast?.title, page.statusEntity.title, globalData.approvalState]).toEqual(['审批完成', '审批通过', true])
  expect(orderWithNo(service.world, 'H20260333')!.state).toBe('toPay')
  expect([page.feeDetail?.total, service.calls(GetHotelOrderPriceV2.address).length]).toEqual([page.resData!.Price![2], 1])
})

test('a decision that is refused, lost, or answered after the page was left takes no row out of the inbox', async () => {
  service.signIn('approver')
  await press(await opened(hotel, 'H20260302'), 606)
  expect(dialogs.toast?.title).toBe('该订单的预算已用完，暂时无法审批')

  const page = await opened(hotel, 'H20260301')
  service.failNext(decision)
  await press(page, 606)
  expect([dialogs.toast?.title, page.statusEntity.title]).toEqual(['网络异常，操作可能已生效，请查看最新状态', '待审批'])

  const arrive = service.slow(decision)
  const pressed = press(page, 606)
  await vi.waitFor(() => expect(service.calls(decision)).toHaveLength(3))
  page.close()
  arrive()
  await pressed
  expect([dialogs.toast?.title, globalData.approvalState]).toEqual(['审批完成', undefined])
})

test.each(['T20260301', 'H20260301'])('%s, which costs more than when he read it, is not approved unasked', async (no) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  service.signIn('approver')
  const page = await (no.startsWith('T') ? opened(train, no) : opened(hotel, no))
  // As when the traveller has asked for another change of his tickets.
  orderWithNo(service.world, no)!.lines[0]!.price += 300
  vi.advanceTimersByTime(60_000)
  const pressed = press(page, 605)
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toMatch(/^信息已更新：订单金额由/))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await pressed
  vi.useRealTimers()
  expect(service.calls(decision)).toEqual([])
})

test('after a decision whose order cannot be read again, there is no second one to take', async () => {
  service.signIn('director')
  const page = await opened(hotel, 'H20260333')
  service.failNext(TMCGetHotelOrderDetail.address)
  await press(page, 605)
  expect([dialogs.toast?.title, page.statusEntity, globalData.approvalState])
    .toMatchObject(['审批完成', { buttonList: [], notice: '已提交，最新状态没有加载出来' }, undefined])
})

test.each([
  ['with a blank for its "+"', (id: string) => ({ MemberId: id.replaceAll('+', ' ').replaceAll('=', '%3D') })],
  ['encoded twice more', (id: string) => ({ MemberId: encodeURIComponent(encodeURIComponent(id)) })],
  ['of a shared link', (id: string) => ({ MemberId: '', BookerMemberId: id })],
])('the booker\'s id %s is read', async (_, queryOf) => {
  service.signIn('approver')
  const { MemberId } = memberNamed(service.world, 'traveller')
  expect(MemberId).toMatch(/\+.*==$/)
  expect((await opened(hotel, 'H20260004', queryOf(MemberId))).isLoaded).toBe(true)
})

test('a link lends its approver only to a phone on which nobody is signed in', async () => {
  const { MemberId, Token } = memberNamed(service.world, 'approver')
  const link = { approveMemberId: MemberId, approveToken: Token }
  const page = await opened(train, 'T20260301', link)
  expect([page.statusEntity.buttonList.map(({ Type }) => Type), GetSettings().MemberInfo]).toEqual([[303, 606, 605], undefined])
  expect(addressOf(currentPage()!)).not.toContain(Token)
  const lent = () => [lenderOf(), lenderOf(true)].map(lender => lender?.MemberId)
  expect(lent()).toEqual([MemberId, MemberId])
  navigateTo('/pages/order2.0/insurance/detail')
  expect(lent()).toEqual([MemberId, undefined])
  navigateTo('/pages/loginAndRegister/login/login')
  expect(lent()).toEqual([undefined, undefined])
  reLaunch('/pages/my/index/index')
  expect(lent()).toEqual([undefined, undefined])

  const traveller = service.signIn('traveller')
  const other = await opened(train, 'T20260301', link)
  expect([other.statusEntity.buttonList.map(({ Type }) => Type), GetSettings().MemberInfo?.MemberId]).toEqual([[303], traveller.MemberId])
})
