import type { CustomerIndexReply } from '../endpoints/member/customerIndex'

/** A fixed reply for one DingTalk channel, whose members may book everything; the service is not called. */
export const cannedCustomerIndexInfo: CustomerIndexReply = {
  Code: '0000',
  Msg: '',
  Data: {
    Enterprise: {
      EnterpriseId: 0,
      EnterpriseName: '',
      IsCanValidateBill: true,
      AccountBalance: 0.1,
      DebitType: 1,
      IsUserNewExpense: false,
    },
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
