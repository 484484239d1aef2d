import type { OrderEntry } from '../../src/common/endpoints/common'
import type { Clock } from './clock'
import { type Member, people } from './members'

interface Order extends OrderEntry {
  /** Who booked it, and for which enterprise. */
  phone: string
  EnterpriseId: number
  /** It has failed, and he has not seen that yet. */
  isNewFailure?: boolean
}

export const isOrderOf = ({ person, enterprise }: Member) => ({ phone, EnterpriseId }: Order) =>
  phone === person.phone && EnterpriseId === enterprise.index.EnterpriseId

/** Orders as the lists show them, the newest first. */
export function createOrders(clock: Clock): Order[] {
  const at = (days: number, time: string) => `${clock.now().add(days, 'day').format('YYYY-MM-DD')} ${time}`
  const orders = [{ ...people.traveller, EnterpriseId: 1001 }, { ...people.classic, EnterpriseId: 1003 }].flatMap(({ phone, name, EnterpriseId }): Order[] => {
    const order = { phone, EnterpriseId, TravelingPersons: name, IsTravelBussiness: true }
    return [
      {
        ...order,
        OrderSerialNo: 'H20260001',
        ProductType: 1,
        OrderPrice: 1376,
        OrderStatusDesc: '已确认',
        ProductInfos: [{ ProductInfo: '江畔花园酒店', ProductName: '高级大床房', PriceName: '含双早', DepartureDate: at(3, '14:00'), ArrivalDate: at(5, '12:00') }],
      },
      {
        ...order,
        OrderSerialNo: 'F20260001',
        ProductType: 5,
        OrderPrice: 1180.5,
        OrderStatusDesc: '已出票',
        ProductInfos: [{ ProductInfo: '上海-北京', ProductName: '晚班机', PriceName: '经济舱', DepartureDate: at(3, '22:00'), ArrivalDate: at(4, '00:20') }],
      },
      {
        ...order,
        OrderSerialNo: 'C20260001',
        ProductType: 7,
        OrderPrice: 46.35,
        OrderStatusDesc: '待支付',
        OrderPayMode: 1,
        OrderStatus: 30,
        SupplyType: 2,
        IsTravelBussiness: false,
        ProductInfos: [{ ProductInfo: '虹桥机场-江畔花园酒店', ProductName: '快车', DepartureDate: at(-1, '18:20') }],
      },
      {
        ...order,
        OrderSerialNo: 'T20260001',
        ProductType: 6,
        OrderPrice: 553,
        OrderStatusDesc: '已出票',
        ProductInfos: [{ ProductInfo: '上海虹桥-北京南', ProductName: 'G2', PriceName: '二等座', DepartureDate: at(-9, '07:00'), ArrivalDate: at(-9, '11:29') }],
      },
    ]
  })
  const { phone, name } = people.sales
  return [...orders, {
    phone,
    EnterpriseId: 1001,
    OrderSerialNo: 'T20260002',
    ProductType: 6,
    OrderPrice: 73,
    OrderStatusDesc: '出票失败',
    TravelingPersons: name,
    IsTravelBussiness: true,
    isNewFailure: true,
    ProductInfos: [{ ProductInfo: '上海虹桥-杭州东', ProductName: 'G7349', PriceName: '二等座', DepartureDate: at(2, '08:26'), ArrivalDate: at(2, '09:25') }],
  }]
}
