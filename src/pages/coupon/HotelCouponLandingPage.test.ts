import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { ReceiveManJianCoupons } from '@/common/endpoints/coupons/coupons'
import { Login } from '@/common/endpoints/signIn/login'
import { GetSettings } from '@/common/settings'
import { people } from '../../../service/subjects/members/people'
import { signOnCodesOf } from '../../../service/subjects/signIn/signOnCodes'
import { refuse, startService } from '../../../service/testing'
import { HotelCouponLandingPage } from './HotelCouponLandingPage'

const couponList = '/pages/common2.0/coupon/index?loginType=3'
let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test('an early tap claims for the visitor, once; the same link then leads straight to the coupons', async () => {
  const query = { TmpAuthCode: signOnCodesOf(service.world).issue(people.approver.phone), CompanyLevle: '2' }
  const page = openPage(HotelCouponLandingPage, query)
  void page.fire('load')
  const taps = Promise.all([page.receive(), page.receive()])
  await vi.waitFor(() => expect(dialogs.modals).toMatchObject([{ content: '3张酒店优惠券已放入您的账户' }]))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await taps
  const { MemberName, MemberId } = GetSettings().MemberInfo!
  expect(service.calls(ReceiveManJianCoupons.address)).toMatchObject([{ body: { MemberId, ExternalCompanyLevel: '2' } }])
  expect([MemberName, addressOf(currentPage()!)]).toEqual(['林晓', couponList])

  await openPage(HotelCouponLandingPage, query).fire('load')
  expect([addressOf(currentPage()!), service.calls(Login.address).length]).toEqual([couponList, 1])
})

test('while the code has no answer, a tap asks again and claims nothing for the earlier member', async () => {
  service.failNext(Login.address)
  service.failNext(Login.address)
  const page = openPage(HotelCouponLandingPage, { TmpAuthCode: signOnCodesOf(service.world).issue(people.approver.phone) })
  await page.fire('load')
  await page.receive()
  expect([GetSettings().MemberName, service.calls(ReceiveManJianCoupons.address)]).toEqual([people.traveller.name, []])
  void page.receive()
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  expect(service.calls(ReceiveManJianCoupons.address)[0]!.body.MemberId).toBe(GetSettings().MemberInfo!.MemberId)
  expect(GetSettings().MemberName).toBe(people.approver.name)
})

test('nothing is claimed for the earlier member when the visitor is not let in', async () => {
  service.answerNext(Login.address, refuse('人员正在授权中，请稍后再试'))
  const page = openPage(HotelCouponLandingPage, { TmpAuthCode: 'new' })
  await Promise.all([page.fire('load'), page.receive()])
  expect(service.calls(ReceiveManJianCoupons.address)).toEqual([])
})
