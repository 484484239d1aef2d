import type { CustomerIndexReply } from './endpoints/common'

/** Members of one DingTalk channel may book everything; nobody is asked. */
export const cannedCustomerIndexInfo: CustomerIndexReply = {
  Code: '0000',
  Msg: '',
  Data: {
    Enterprise: { EnterpriseId: 0, EnterpriseName: '', IsCanValidateBill: true, AccountBalance: 0.1, DebitType: 1, IsUserNewExpense: false },
    Customer: {
      CustomerName: '',
      IsManage: false,
      IsApprover: true,
      IsFinancial: false,
      IsHasPhone: true,
      IsZorvelTravelStandard: true,
      PermittedBook: {
        Hotel: true,
        InternationalHotel: true,
        Flight: true,
        InternationalFlight: true,
        Train: true,
        Car: true,
        CarWork: true,
        CarTemp: true,
        Waimai: true,
        WaimaiWork: true,
        WaimaiOther: true,
        HotelDays: 0,
        FlightDays: 0,
        NeedTravelForm: 0,
      },
    },
  },
}
