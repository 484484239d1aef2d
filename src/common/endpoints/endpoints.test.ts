import { expect, test } from 'vitest'
import { b2bEndpoints, LoginV2 } from './b2b'
import { carEndpoints } from './car'
import { carGuideEndpoints } from './carGuide'
import { commonEndpoints } from './common'
import { expenseControlEndpoints } from './expenseControl'
import { hotelInfoEndpoints } from './hotelInfo'
import { hotelOrderEndpoints } from './hotelOrder'
import { mileageEndpoints } from './mileage'
import { searchEndpoints } from './search'

test('no two subjects of the b2b table name the same key or address', () => {
  const all = Object.values(b2bEndpoints)
  expect(all).toHaveLength(195)
  expect(new Set(all.map(({ module, address }) => `${module}/${address}`)).size).toBe(195)
})

test.each([
  [b2bEndpoints.CancelAccount, 'b2bb2b/cancel/account'],
  [b2bEndpoints.GetNationalFlightList, 'buiness-middle/Middle/Flight/GetFlightList'],
  [b2bEndpoints.SearchPrompts, 'b2b/Hotel/SearchPrompts'],
  [hotelInfoEndpoints.SearchPrompts, 'hotel/api/hotel/info/SearchPrompts'],
  [hotelOrderEndpoints.Reminder, 'hotel/api/hotel/Order/Reminder'],
  [b2bEndpoints.AddCostInvoice, 'b2b/CustomerBill/AddCostInvoice'],
  [expenseControlEndpoints.AddCostInvoice, 'expensecontrol/CostInvoice/AddCostInvoices'],
  [commonEndpoints.GetPartnerLoginUrl, 'common//api/partner/GetPartnerLoginUrl'],
  [carEndpoints.Order.ValidTravelStandard, 'car/api/didi/ValidTravelStandard'],
  [carGuideEndpoints.ValidTravelStandard, 'car/api/order/ValidTravelStandard'],
  [LoginV2, 'b2b/Customer/LoginV2'],
  [searchEndpoints.transferTrainList, 'b2b/TrainTicket/SearchTransferTrains'],
])('%o reaches %s', ({ module, address }, path) => {
  expect(`${module}/${address}`).toBe(path)
})

test('mileage is read with get and written with post', () => {
  expect(mileageEndpoints.MileageList.method).toBe('get')
  expect(mileageEndpoints.StartMileage.method).toBe('post')
})
