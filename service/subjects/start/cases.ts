import { deskLinks } from '../../machinery/deskLinks'
import { route } from '../../machinery/routes'
import type { PersonName } from '../members/people'
import { restartDeadline } from '../orders/orders'

type Case = [member: PersonName, title: string, page: string]

const hotel = (id: number) => `product3.0/hotel/detail/detail?Hid=${id}`
const order = (product: 'hotel' | 'flight' | 'train', no: string) => `order3.0/${product}/detail?orderNo=${no}`

/** The made-up records that show something special, each with a member who may see it. */
const cases: Record<string, Case[]> = {
  'Hotels': [
    ['traveller', 'Every special rate; 景观大床房 is over the standard', hotel(321001)],
    ['traveller', 'Price comparison, gift pack, service fee', hotel(321002)],
    ['traveller', 'The price rises or expires at booking', hotel(321003)],
    ['traveller', 'Card guarantee, payment at the hotel, choice of beds', hotel(321004)],
    ['traveller', 'Price guarantee; coupons are refused', hotel(321005)],
    ['traveller', 'Breaks a rule at any price', hotel(321006)],
    ['traveller', 'Abroad, with every special rate', 'product2.0/hotel/detail/detail?Hid=3102006&isInternational=1'],
  ],
  'Orders': [
    ['traveller', 'Hotel: free to cancel', order('hotel', 'H20260001')],
    ['traveller', 'Hotel: leave early', order('hotel', 'H20260002')],
    ['traveller', 'Hotel: waits for approval', order('hotel', 'H20260004')],
    ['traveller', 'Hotel: two rooms, services, invoice', order('hotel', 'H20260005')],
    ['traveller', 'Hotel: insured', order('hotel', 'H20260011')],
    ['traveller', 'Cashier: the company\'s account is refused', 'payment/pay/pay?productType=1&serialNo=H20260018'],
    ['pointsSaver', 'Cashier: payable by points', 'payment/pay/pay?productType=1&serialNo=H20260021'],
    ['owner', 'Flight: three passengers, to change or refund', order('flight', 'F20260401')],
    ['owner', 'Flight: changed by the airline', order('flight', 'F20260402')],
    ['owner', 'Flight: abroad', 'order2.0/flight/detail?orderNo=F20260405'],
    ['owner', 'Train: to change or refund', order('train', 'T20260401')],
    ['owner', 'Train: seats are being held', order('train', 'T20260402')],
    ['owner', 'Train: grabbing a ticket', order('train', 'T20260403')],
    ['owner', 'Train: one leg to book again', order('train', 'T20260407')],
  ],
  'Expenses and invoices': [
    ['traveller', 'Costs to claim, new module', 'expenseControl/costList'],
    ['traveller', 'Bills of every kind, new module', 'expenseControl/expenseBillList'],
    ['traveller', 'Mileage records', 'scgy/list'],
    ['clerk', 'Bills of every kind, classic module', 'bill/billList/billList'],
    ['clerk', 'Monthly subsidy reports', 'bill/subsidy-v3/subsidy-list'],
    ['clerk', 'A corporate claim, for the finance office', 'bill/CorporateReimbursementBill/create'],
    ['privileged', 'Business card', 'index2.0/businessCard'],
    ['treasurer', 'Electronic invoices', 'my2.0/invoice/index'],
    ['accountant', 'Paper invoices', 'invoice/index/index'],
  ],
  'Second generation': [
    ['pointsSaver', 'Home', 'index2.0/index'],
    ['classic', 'Search for every product', 'product2.0/lineIndex?productType=1'],
    ['traveller', 'Flights, also abroad (上海 to 东京)', 'product2.0/flight/index/index'],
    ['pointsSaver', 'Car (上海南站 to 陆家嘴)', 'index2.0/index?type=car'],
    ['traveller', 'Hotel order', 'order2.0/hotel/detail?orderNo=H20260010'],
  ],
  'First generation': [
    ['traveller', 'Hotels', 'hotel/index/index'],
    ['traveller', 'Flights (苏州 to 北京 has fifty)', 'flight/index/index'],
    ['traveller', 'Trains', 'train/index/index'],
    ['approver', 'Car', 'car/didi/index'],
    ['projectStaff', 'Hotels, with the finance form', 'hotel/index/index'],
    ['traveller', 'Order centre', 'order/index/index'],
    ['traveller', 'Hotel order', 'order/hotelOrderDetail/hotelOrderDetail?orderNo=H20260001'],
    ['owner', 'Flight order', 'order/flightOrderDetail/flightOrderDetail?orderNo=F20260403&isList=1'],
    ['owner', 'Train order', 'order/trainOrderDetail/trainOrderDetail?orderNo=T20260401'],
    ['approver', 'Inbox', 'approve/index/index'],
  ],
}

for (const [heading, list] of Object.entries(cases)) {
  deskLinks(heading, () => list.map(([member, title, page]) => ({ member, title, address: `/pages/${page}` })))
}

/** Somebody opens one of the desk's links. */
route('POST', '/desk/opened', async ({ req, body }, world) => {
  const { address } = await req.json()
  const orderNo = /\b(?:order|serial)No=(\w+)/i.exec(decodeURIComponent(address))?.[1]
  if (orderNo) restartDeadline(world, orderNo)
  return body(null, 204)
})
