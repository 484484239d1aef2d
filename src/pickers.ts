import type { Route } from './kit/page'
import { routes } from './routes'

/** Each chooses for the page below, which finds there what they have left. */
const pickers: Route[] = [
  // Places
  'pages/hotel/destination/destination', 'pages/hotel/brand/brand', 'pages/hotel/business/business', 'pages/hotel/point/point',
  'pages/flight/destination/destination', 'pages/train/departure/departure', 'pages/index2.0/carIndex/selectPlace',
  'pages/index2.0/carIndex/selectCity', 'pages/index3.0/carIndex/selectPlace', 'pages/product2.0/train/departure/departure',
  'pages/product2.0/hotel/business/business', 'pages/product2.0/flight/index/cityAirport', 'pages/product2.0/hotel/destination/city',
  'pages/product3.0/train/departure/departure', 'pages/product3.0/hotel/brand/brand', 'pages/product3.0/hotel/business/business',
  'pages/product3.0/hotel/point/point', 'pages/product3.0/hotel/destination/city', 'pages/product3.0/flight/index/cityAirport',
  'pages/bill/travelCity', 'pages/car/didi/checkUseType',
  // People, their certificates and accounts
  'pages/common2.0/passenger/index', 'pages/common2.0/passenger/PassengerEdit', 'pages/common2.0/selectEmployees',
  'pages/my/passenger/passengerList', 'pages/my/together/together', 'pages/hotel/detail/checkPersonCount',
  'pages/train/passenger12306/passenger12306', 'pages/train/passengerEdit12306/passengerEdit12306',
  'pages/train/account12306/account12306List', 'pages/train/login12306/login12306', 'pages/product2.0/train/login12306',
  'pages/product2.0/train/valid_login12306', 'pages/product2.0/train/faceID', 'pages/train/phoneVerification/phoneVerification',
  'pages/train/modifyVerification/modifyVerification', 'components/sellectNationality',
  // Applications, departments, costs and reasons
  'components/applyBill', 'pages/common2.0/applyBill/index', 'pages/bill/tripApply/tripApply', 'pages/expenseControl/travelApplyBill',
  'components/costCenter', 'components/costCenterNew', 'components/common/list', 'components/order/checkProject',
  'pages/bill/costModule/select', 'pages/project/addProject', 'pages/expenseControl/components/projectBelong',
  'components/financeWriteOrder/checkFinanceReason', 'pages/product2.0/components/order/checkFinanceReason', 'components/overStandard',
  'pages/product3.0/overReason', 'pages/order3.0/flight/rebook/selectReason', 'pages/order3.0/train/common/selectReason',
  'pages/index/controlInformation',
  // What a bill is made of
  'components/bill/checkReimbursementMember', 'components/bill/collectionInfoList', 'components/bill/saveCollectionInfo',
  'components/bill/supplierList', 'components/bill/bankList', 'components/bill/bankBranchList',
  'pages/expenseControl/components/collectionInfoList', 'pages/expenseControl/components/saveCollectionInfo',
  'pages/expenseControl/PayAccountList', 'pages/expenseControl/costBillNoList', 'pages/expenseControl/costTypeList',
  'pages/bill/repaymentApplication/selectPriceNo', 'pages/bill/accountBook/accountBookImport/accountBookImport',
  'pages/expenseControl/accountBookImport', 'pages/bill/accountBook/editCost/editCost', 'pages/expenseControl/editCost',
  'pages/bill/travel-subsidy/edit-cost',
  // Coupons and invoices
  'pages/bill/invoiceTitle', 'pages/bill/invoiceIdentify/invoiceIdentify', 'pages/bill/invoiceIdentify/editInvoice',
  'pages/bill/invoiceIdentify/checkInvoiceType', 'pages/expenseControl/editInvoice',
  'pages/common2.0/coupon/index', 'pages/my/coupon/index', 'pages/coupon/hotelCoupon', 'pages/hotel/invoice/index',
  'pages/invoice/title/title', 'pages/invoice/title/addTitle', 'pages/invoice/address/address', 'pages/invoice/address/addAddress',
  'pages/index3.0/veldra/changeEnterprise',
]

// Told apart only when one is left, so the first pages do without this list.
for (const path of pickers) routes[path]!.isPicker = true
