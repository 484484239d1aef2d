import { expect, test } from 'vitest'
import { GetTravelApplyExpenseDetail } from '../../../src/common/endpoints/bills/details'
import { SelMileageById } from '../../../src/common/endpoints/car/mileage'
import { detailTravelSubsidyApi } from '../../../src/common/endpoints/subsidies/subsidies'
import { $request } from '../../../src/common/request'
import { startService } from '../../testing'
import { recordsWithIds } from '../accountBook/store'
import { ownApplicationNo } from '../applications/applications'
import { ownNumber } from '../members/members'
import { memberNamed } from '../orders/orders'

test('an approver reads a claimant\'s records, not his own of the same trip', async () => {
  const { world, signIn } = startService()
  const [claimant, approver] = [memberNamed(world, 'sales'), signIn('approver')]
  const SerialNo = ownApplicationNo(world, claimant, 101)
  const [recordId, mileageId] = [7001, 3002].map(number => ownNumber(world, claimant, number)) as [number, number]
  expect(recordsWithIds(world, approver, 1, [recordId])).toEqual([])
  const application = await $request({ apiName: GetTravelApplyExpenseDetail, params: { SerialNo, ExpenseType: 1 } })
  expect(application.Data.CreateUser).toBe('吴桐')
  expect((await $request({ apiName: detailTravelSubsidyApi, params: { recordId: String(recordId) } })).data.travelOrderNo).toBe(SerialNo)
  const { data } = await $request({ apiName: SelMileageById, params: { mileageId } })
  expect(data?.costCenterList?.[0]?.members?.[0]?.passengerName).toBe('吴桐')
})
