import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { beginRide, rideAtHand } from '@/mixins/car/rideRecord'
import { noFinanceFields } from '@/mixins/orderForm/finance'
import { ownApplicationNo } from '../../../../service/subjects/applications/applications'
import { startService } from '../../../../service/testing'
import { CheckUseTypePage } from './CheckUseTypePage'

function opened(application?: string) {
  const service = startService()
  const ownTrip = ownApplicationNo(service.world, service.signIn('pointsSaver'), 1)
  const order = { PayerType: 0, SupplierType: 3, DepartmentId: 11, ContacterInfo: { Name: '', Phone: '13800000008' }, RegulationId: 'R1' }
  beginRide({ tcCarParams: { ...order, ...noFinanceFields, ExternalBusinessOrderIds: [application ?? ownTrip] } })
  openPage(() => ({}), {}, 'pages/form')
  return { service, ownTrip, page: openPage(CheckUseTypePage) }
}

test('the order goes out once, under the tapped rule', async () => {
  const { service, ownTrip, page } = opened()
  await Promise.all([page.fire('show'), page.fire('show')])
  expect([service.calls('SyncApprovalInfo').length, page.cityList.map(({ CityName }) => CityName)]).toEqual([1, ['上海', '北京']])
  await Promise.all([page.submitOrder('R1-21'), page.submitOrder('R1-21')])
  const DdApprovalInfo = { ApprovalId: `DD${ownTrip}`, RuleId: 'R1-21' }
  expect(service.sent('SubmitOrder')).toEqual([{ ...rideAtHand().tcCarParams, DdApprovalInfo, IsTravelBussiness: 1 }])
  expect(currentPage()?.route).toBe('pages/car/didi/ios')
})

test('a refused application leads back to the form', async () => {
  await opened('SQ20260003').page.fire('show')
  expect([currentPage()?.route, dialogs.toast?.title]).toEqual(['pages/form', '出差申请单同步失败，请重新选择'])
})
