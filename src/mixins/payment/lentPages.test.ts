import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { CancelHotelOrder } from '@/common/endpoints/hotel/order'
import { GetOrderPayInfo } from '@/common/endpoints/payment/pay'
import { lend, loan } from '@/common/members/loan'
import { setCustomerNull } from '@/common/members/member'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'
import { startService } from '../../../service/testing'

const serialNo = 'H20260015'
const payInfo = () => $request({ apiName: GetOrderPayInfo, params: { SerialNo: serialNo, ProductType: 1 } as never })

let service: ReturnType<typeof startService>
let lender: { MemberId: string, Token: string }
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  const { MemberId = '', Token = '' } = GetSettings().MemberInfo!
  lender = { MemberId, Token }
  lend()
})

test('what is refused to somebody unknown doesn\'t end what a link lends', async () => {
  setCustomerNull()
  lend({ lender, orderNos: [serialNo] })
  openPage(() => ({}), { serialNo }, 'pages/payment/pay/pay')
  openPage(() => ({}), { orderNo: serialNo }, 'pages/order3.0/hotel/detail')
  await $request({ apiName: CancelHotelOrder, params: {} as never }).catch(tellRefusal)
  expect([currentPage()!.route, loan?.lender]).toEqual(['pages/loginAndRegister/login/login', lender])
  navigateBack(2)
  expect((await payInfo()).PayInfo).toBeTruthy()
})

test('his own link pays though his session has ended; one that he has left says so to whoever is signed in then', async () => {
  changeSettings({ MemberInfo: { ...GetSettings().MemberInfo, Token: 'ended' } })
  lend({ lender, orderNos: [serialNo] })
  openPage(() => ({}), { serialNo, isoutpay: '1' }, 'pages/payment/pay/pay')
  expect((await payInfo()).PayInfo).toBeTruthy()

  lend()
  service.signIn('approver')
  openPage(() => ({}), { serialNo, isoutpay: '1' }, 'pages/payment/pay/pay')
  await payInfo().catch(tellRefusal)
  expect(dialogs.toast?.title).toBe('支付链接已失效，请重新打开')
})

test('a page whose session has ended sends nobody back to the login page at each return', async () => {
  setCustomerNull()
  const approval = openPage(() => knownMixin(payInfo))
  await approval.load()
  expect(currentPage()!.route).toBe('pages/loginAndRegister/login/login')
  navigateBack()
  await new Promise(resolve => setTimeout(resolve, 5))
  expect([currentPage()!.route, service.calls(GetOrderPayInfo.address).length]).toEqual(['pages/test', 1])
})
