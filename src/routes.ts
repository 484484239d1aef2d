import type { Route, RouteSettings } from './kit/page'

/** The page draws its own bar; the title then serves the analytics. */
const own = (title: string): RouteSettings => ({ title, ownBar: true })
/** Pulling the page down refreshes it. */
const refreshing = (title: string): RouteSettings => ({ title, pullDownRefresh: true })
const ownRefreshing = (title: string): RouteSettings => ({ title, ownBar: true, pullDownRefresh: true })

/** It chooses for the page below, which finds there what it has left. */
const picker = (page: string | RouteSettings): RouteSettings => ({ ...asSettings(page), isPicker: true })
const asSettings = (page: string | RouteSettings) => typeof page === 'string' ? { title: page } : page

/** It shows an order, or takes its payment: a link may lend it the identity of the order's member. */
const ofOrder = (page: string | RouteSettings): RouteSettings => ({ ...asSettings(page), isOfOrder: true })

/** It goes on with what its opener searches and books: from the search to the cashier, with the pickers on the way. */
const ofTrip = (page: string | RouteSettings): RouteSettings => ({ ...asSettings(page), isOfTrip: true })
const allOfTrip = <Pages extends Record<string, string | RouteSettings>>(pages: Pages) =>
  Object.fromEntries(Object.entries(pages).map(([path, page]) => [path, ofTrip(page)])) as Record<keyof Pages, RouteSettings>

/** Every page under its folder; a plain text is the title of a page that needs nothing else. */
const folders = {
  'pages/index/': {
    index: own('Norvant'),
    iframeWeb: ofTrip(''),
    controlInformation: picker('管控信息'),
    ConsumptionDetail: own('消费详情'),
  },
  'pages/index2.0/': {
    'start': own('Norvant'),
    'index': own('Norvant'),
    'carIndex/selectPlace': ofTrip(picker(own('选择地点'))),
    'carIndex/selectCity': ofTrip(picker('选择城市')),
    'reimbursement': '极速报销',
    'businessCard': own('商务卡'),
    'components/scroll-top/scroll-top': '',
    'signError': '未签约企业',
  },
  'pages/index3.0/': {
    'index': own('Norvant'),
    'offenUsed/index': ownRefreshing('我的常用'),
    'introduction': own('首页-私人定制'),
    'carIndex/selectPlace': ofTrip(picker(own('选择地点'))),
    'veldra/enterpriseList': own('企业清单'),
    'veldra/enterpriseEmployees': own('企业员工'),
    'veldra/addEnterpriseEmployees': own('添加企业员工'),
    'veldra/index': own('Veldra首页'),
    'veldra/changeEnterprise': picker(own('选择企业')),
  },
  'pages/loginAndRegister/': {
    'login/login': own('登录'),
    'register/register1': '注册1',
    'register/register2': '注册2',
    'register/register3': '注册3',
    'resetPassword/resetPassword1': '重置密码1',
    'resetPassword/resetPassword2': '重置密码2',
    'resetPassword/resetPassword3': '重置密码3',
    'wechatBind/index': '账号绑定',
    'redirectPage': own('登录中转页'),
  },
  'pages/hotel/': allOfTrip({
    'index/index': own('国内酒店'),
    'destination/destination': picker(own('选择目的地')),
    'brand/brand': picker(own('品牌')),
    'business/business': picker(own('酒店/品牌/关键字')),
    'point/point': picker(own('商业区')),
    'detail/detail': own('酒店详情'),
    'detail/checkPersonCount': picker('每间房入住人数'),
    'checkPhoto/checkPhoto': '查看酒店图片',
    'writeOrder/writeOrder': '酒店填写订单',
    'creditCard/creditCard': '信用卡担保',
    'allBank/allBank': '银行列表',
    'hotelReplace/hotelReplace': '更换信用卡',
    'cardExplain/cardExplain': '信用卡说明',
    'list/list': own('酒店列表'),
    'detail/addressDetail': '酒店地图',
    'orderCancel/orderCancel': own('取消订单'),
    'rebate/rebate': '酒店提前离店申请',
    'writeOrder/financeOrderWrite': '酒店填写订单',
    'invoice/index': picker('开票信息'),
  }),
  'pages/flight/': allOfTrip({
    'list/list': '机票列表',
    'index/index': own('机票首页'),
    'destination/destination': picker('机票选择城市'),
    'detail/detail': '选择舱位',
    'writeOrderDc/writeOrder': '机票单程填写订单',
    'writeOrderWf/writeOrder': '机票往返填写订单',
    'writeOrderInternational/writeOrder': '国际机票填写订单',
    'writeOrderWf/financeOrderWrite': '机票往返填写订单',
    'writeOrderDc/financeOrderWrite': '机票单程填写订单',
  }),
  'pages/train/': allOfTrip({
    'index/index': own('火车票'),
    'list/list': '火车票列表',
    'detail/detail': '车次详情',
    'modifyDetail/modifyDetail': '火车票改签车次详情',
    'modifyVerification/modifyVerification': picker('手机核验'),
    'writeOrder/writeOrder': '填写订单',
    'grabbWriteOrder/grabbWriteOrder': '填写抢票订单',
    'departure/departure': picker(own('选择出发地')),
    'modifyList/changerule': '改签规则',
    'login12306/login12306': picker('登陆12306账号'),
    'passenger12306/passenger12306': picker('常旅列表'),
    'passengerEdit12306/passengerEdit12306': picker(own('新增常用旅客')),
    'phoneVerification/phoneVerification': picker('联系方式核验'),
    'account12306/account12306List': picker(own('切换12306账号')),
    'agreement/index': '授权协议',
    'writeOrder/financeOrderWrite': '填写订单',
  }),
  'pages/car/': allOfTrip({
    'index/index': own('用车'),
    'didi/index': own('用车'),
    'didi/webView': '用车',
    'didi/iframe': '用车',
    'didi/ios': '用车',
    'didi/checkUseType': picker('用车城市'),
  }),
  'pages/product2.0/': allOfTrip({
    'train/departure/departure': picker(own('选择出发地')),
    'hotel/business/business': picker(own('酒店/品牌/关键字')),
    'flight/index/index': own('机票首页2.0'),
    'hotel/destination/city': picker(own('选择目的地')),
    'flight/index/cityAirport': picker(own('选择城市')),
    'flight/list/list': '机票列表',
    'flight/detail/detail': '机票详情',
    'lineIndex': own('出行首页'),
    'components/order/checkFinanceReason': picker('选择事由'),
    'train/login12306': picker(own('登录12306')),
    'train/valid_login12306': picker('12306核验'),
    'train/faceID': picker('人脸识别'),
    'train/list/list': refreshing('火车列表'),
    'train/detail/detail': '火车票详情页',
    'train/detail/detailTransfer': '火车票详情页',
    'hotel/list/list': own('酒店列表'),
    'hotel/detail/detail': own('酒店详情'),
    'hotel/writeOrder/writeOrder': '酒店填写订单',
    'flight/writeOrder/writeOrder': '机票填写订单',
    'train/writeOrder/writeOrder': '火车票填写订单',
    'hotel/remark/index': own('用户评价'),
    'national_flight/list/list': '国际机票列表',
    'national_flight/list/list_go_back': '国际机票往返列表',
    'national_flight/detail/detail': '国际机票详情',
  }),
  'pages/product3.0/': allOfTrip({
    'train/departure/departure': picker(own('选择出发地')),
    'hotel/brand/brand': picker(own('热门品牌')),
    'hotel/business/business': picker(own('酒店/品牌/关键字')),
    'car/index/index': own('用车'),
    'hotel/point/point': picker(own('商业区')),
    'takeout/index': own('外卖'),
    'hotel/destination/city': picker(own('选择目的地')),
    'flight/index/cityAirport': picker(own('选择城市')),
    'flight/list': own('机票列表'),
    'flight/detail': own('机票详情'),
    'integratedTraffic/index': own('机火首页'),
    'train/list': own('火车列表'),
    'train/detail/detail': own('火车票详情页'),
    'train/detail/index': own('火车票详情页'),
    'train/detail/detailTransfer': own('火车票详情页'),
    'flight/writeOrder/writeOrder': own('机票填写订单'),
    'train/writeOrder/writeOrder': own('火车票填写订单'),
    'hotel/index/index': own('酒店首页'),
    'hotel/list/list': own('酒店列表'),
    'hotel/detail/detail': own('酒店详情'),
    'overReason': picker('超规原因'),
    'hotel/writeOrder/writeOrder': own('酒店填单页'),
  }),
  'pages/order/': {
    'index/index': refreshing('订单中心'),
    'hotelOrderDetail/hotelOrderDetail': refreshing('酒店订单详情'),
    'hotelOrderDetail/hotelConfirmation': refreshing('酒店订单详情'),
    'trainOrderDetail/trainOrderDetail': refreshing('火车票订单详情'),
    'flightOrderDetail/flightOrderDetail': refreshing('机票订单详情'),
    'insuranceDetail/insuranceDetail': '机票订单详情保险详情',
    'trainInsuranceDetail/trainInsuranceDetail': '火车票订单详情保险详情',
    'flightOrderDetail/flightTipDetail': '明细提示',
  },
  'pages/order2.0/': {
    'hotel/detail': ofOrder(refreshing('酒店订单详情')),
    'insurance/detail': '保险详情',
    'insurance/application': '申请理赔',
    'insurance/supply': '补充材料',
    'insurance/process': '理赔进度',
    'hotel/checkInVoucher': '酒店入住单',
    'hotel/approval': refreshing('酒店审批详情'),
    'flight/detail': ofOrder(refreshing('机票订单详情')),
    'flight/flightChangeInform': '航变信息通知',
    'flight/approval': refreshing('机票审批详情'),
    'car/approval': refreshing('用车审批详情'),
    'train/detail': ofOrder(refreshing('火车票订单详情')),
    'train/approval': ownRefreshing('火车票审批详情'),
  },
  'pages/order3.0/': {
    'train/modifyDate/index': ofTrip(own('火车票改签选择日期')),
    'train/modifyInfo/index': ofTrip(own('申请改签')),
    'flight/rebook/index': ofTrip(own('机票改签入口')),
    'flight/rebook/modifyDate': ofTrip(own('机票日期改签')),
    'flight/rebook/modifyName': ofTrip(own('机票姓名改签')),
    'flight/rebook/selectReason': ofTrip(picker(own('机票改签原因'))),
    'flight/rebook/modifyList/index': ofTrip(own('改签车次查询')),
    'flight/rebook/modifyApply': ofTrip(own('申请改签')),
    'flight/refund/index': ofTrip(own('国内机票退票')),
    'train/returnTicket/index': ofTrip(own('火车票退票')),
    'train/common/selectReason': ofTrip(picker(own('选择原因'))),
    'hotel/detail': ofOrder(ofTrip(ownRefreshing('酒店订单详情'))),
    'flight/detail': ofOrder(ofTrip(ownRefreshing('机票订单详情'))),
    'flight/flightChangeInform': ofTrip('航变信息通知'),
    'train/detail': ofOrder(ofTrip(ownRefreshing('火车票订单详情'))),
    'common/travelInformation': ofTrip(own('差旅信息')),
    'common/valueAddServices': ofTrip(own('增值服务')),
    'hotel/cancelOrder': ofTrip(own('取消订单')),
    'hotel/earlyDeparture': ofTrip(own('提前离店')),
    'approvalList': own('审批列表'),
    'triplist': ownRefreshing('我的行程'),
    'tripSearch': ownRefreshing('搜索行程'),
  },
  'pages/approve/': {
    'index/index': refreshing('待办列表'),
    'hotelOrderDetail/hotelOrderDetail': refreshing('审批酒店详情'),
  },
  'pages/common2.0/': allOfTrip({
    'applyBill/index': picker(own('出差申请单')),
    'passenger/PassengerEdit': picker(own('新增常用旅客')),
    'coupon/index': picker(own('优惠券')),
    'coupon/history': own('优惠券历史记录'),
    'passenger/index': picker(own('常用旅客')),
    'selectEmployees': picker('选择人员'),
  }),
  'pages/payment/': allOfTrip({
    'pay/pay': ofOrder(own('收银台')),
    'bankTransfer/bankTransfer': '银行转账',
    'paySuccess/paySuccess': ofOrder(own('支付成功')),
  }),
  'pages/invoice/': allOfTrip({
    'index/index': own('开具发票'),
    'apply/apply': own('开票申请'),
    'apply/applyDetail': '发票详情',
    'history/history': own('开票历史'),
    'help/help': own('发票帮助'),
    'detail/detail': '开票详情',
    'containsOrder/containsOrder': '所含订单',
    'title/title': picker(own('发票抬头')),
    'address/address': picker('配送地址'),
    'address/addAddress': picker('新增配送地址'),
    'title/addTitle': picker('新增发票抬头'),
  }),
  'pages/coupon/': allOfTrip({
    hotelCoupon: picker(own('酒店优惠券')),
  }),
  'pages/my/': {
    'index/integral': own('我的'),
    'index/IntegralDescription': own('积分说明'),
    'index/index': own('我的'),
    'collection/collection': refreshing('我的收藏'),
    'userInfo/userInfo': own('个人信息'),
    'modifyPsd/modifyPsd': own('修改密码'),
    'customerService/customerService': { title: '客服咨询', barButton: { icon: 'icon-[tabler--phone]', label: '拨打客服电话' } },
    'questionDetail/questionDetail': '问题详情',
    'questionList/questionList': '问题列表',
    'coupon/index': ofTrip(picker(own('优惠券'))),
    'coupon/history': ofTrip(own('优惠券历史记录')),
    'passenger/passengerList': ofTrip(picker('常旅列表')),
    'bindAccount/bindList': ofTrip(own('绑定会员')),
    'bindAccount/bind': ofTrip(own('绑定会员')),
    'bindAccount/member': ofTrip(own('绑定会员')),
    'coupon/detail': ofTrip('优惠券详情'),
    'together/together': ofTrip(picker(own('选择同行人'))),
    'modifyMobileNumber/index': '绑定手机号',
    'tripApplicationList/index': ownRefreshing('出差申请单'),
  },
  'pages/my2.0/': {
    'index/integral': own('我的'),
    'feedback/index': own('我的反馈'),
    'feedback/edit': own('投诉与建议'),
    'feedback/detail': own('反馈详情'),
    'index/integralDetail': own('积分明细'),
    'index/cashbackDetail': own('奖励详情'),
    'queryStandard/queryStandard': own('差旅标准'),
    'userInfo/userInfo': own('个人信息'),
    'invoice/index': own('开具发票'),
    'invoice/titleList': own('发票抬头'),
    'invoice/addTitle': own('新增发票抬头'),
    'invoice/application': own('开票申请'),
    'invoice/applicationDetail': own('开票申请'),
    'invoice/history': own('开票历史'),
    'invoice/historyDetail': own('开票详情'),
    'recharge/index': own('充值'),
    'recharge/list': own('充值记录'),
  },
  'pages/bill/': {
    'invoiceTitle': picker(own('发票抬头')),
    'costModule/select': ofTrip(picker(own('成本中心'))),
    'accountBook/index/index': own('我的账本'),
    'accountBook/myLoan/myLoan': own('我的借款'),
    'tripApply/tripApply': picker('选择申请单'),
    'accountBook/editCost/editCost': picker('编辑费用'),
    'invoiceIdentify/invoiceIdentify': picker(own('发票识别')),
    'invoiceIdentify/editInvoice': picker(own('编辑发票')),
    'invoiceIdentify/checkInvoiceType': picker(own('选择发票类型')),
    'CreateDailyApplyBill': own('创建日常申请单'),
    'CreatePaymentBill/CreatePaymentBill': own('创建付款单'),
    'DailyApplyBillDetail': own('日常申请单详情'),
    'CreateTravelApplyBill': own('创建差旅申请单'),
    'TravelApplyBillDetail': own('差旅申请单详情'),
    'CreateLoanApplyBill': own('创建借款申请单'),
    'LoanApplyBillDetail': own('借款申请单详情'),
    'CreateReimbursementBill': own('创建报销申请单'),
    'ReimbursementBillDetail': own('报销申请单详情'),
    'repaymentApplication/edit': '创建还款申请单',
    'repaymentApplication/selectPriceNo': picker(own('选择批次编号')),
    'repaymentApplication/detail': '还款申请单详情',
    'accountBook/accountBookImport/accountBookImport': picker('账本导入'),
    'accountBook/loanBillList/loanBillList': '借款单列表',
    'billList/billList': ownRefreshing('单据列表'),
    'showCost/showCost': '编辑费用',
    'PaymentBillDetail/PaymentBillDetail': own('付款单详情'),
    'CorporateReimbursementBill/create': '创建对公报销',
    'CorporateReimbursementBill/detail': own('对公报销详情'),
    'travelCity': picker('选择城市'),
    'travel-subsidy/my-travel-subsidy': '差旅补贴',
    'subsidy-v3/subsidy-list': own('差旅补贴'),
    'subsidy-v3/journey-list': own('行程列表'),
    'subsidy-v3/product-list': '报备项目',
    'subsidy-v3/choose-date': '选择日期',
    'subsidy-v3/subsidy-detail': own('差补报备表详情'),
    'travel-subsidy/detail': '差旅补贴详情',
    'travel-subsidy/edit-cost': picker('报销申请'),
  },
  'pages/expenseControl/': {
    'editCost': picker('编辑费用'),
    'costList': own('我的账本'),
    'editInvoice': picker(own('编辑发票')),
    'costTypeList': picker('费用类型列表'),
    'CreateLoanApplyBill': '创建借款申请单',
    'CreateRepayBill/CreateRepayBill': '创建还款单',
    'LoanApplyBillDetail': own('借款申请单详情'),
    'myLoan': own('我的借款'),
    'costBillNoList': picker('借款单列表'),
    'RePaymentBillDetail': '还款单详情',
    'PayAccountList': picker('付款单为列表'),
    'CreateReimbursementBill': own('创建报销申请单'),
    'accountBookImport': picker('账本导入'),
    'loanBillList': '借款单列表',
    'components/collectionInfoList': picker('收款信息列表'),
    'components/saveCollectionInfo': picker('新增收款信息'),
    'ReimbursementBillDetail': own('报销申请单详情'),
    'expenseBillList': ownRefreshing('单据列表'),
    'components/projectBelong': ofTrip(picker('项目归属')),
    'approve/index/index': ownRefreshing('待办列表'),
    'travelApplyBill': picker('出差申请单列表'),
    'travelApplyDetail': '出差申请单详情',
  },
  'pages/project/': allOfTrip({
    addProject: picker('添加项目'),
  }),
  'pages/tripay/': {
    consumptionList: refreshing('企业支付账单'),
  },
  'pages/scgy/': {
    'record': own('私车公用'),
    'detail': own('里程记录'),
    'list': own('我的里程'),
    'map-container': own('行驶路线'),
  },
  'pages/takeOutFood/': allOfTrip({
    index: own('外卖'),
  }),
  'pages/home/': {
    'huazhu/enterpriseRegister': '注册华住商旅',
    'brovana': own('推广页'),
    'brovanaPC': own('推广PC页'),
    'ddShareTravel': '行程分享',
  },
  'pages/banner/': {
    veldra: 'Veldra集团',
  },
  'pages/extension/': {
    register: '填写信息',
    registerSuccess: '提交成功',
  },
  'pages/universities/': {
    authentication: own('师生认证'),
  },
  'pages/': {
    demo: 'DEMO',
  },
  'components/': allOfTrip({
    'applyBill': picker(own('出差申请单')),
    'overStandard': picker('超标原因'),
    'costCenter': picker('成本中心'),
    'costCenterNew': picker(own('成本中心')),
    'sellectNationality': picker(own('选择国籍')),
    'plane/costDetail': '费用明细',
    'train/costDetail': '费用明细',
    'hotel/costDetail': '费用明细',
    'plane/backChangeRule': '退改规则',
    'netError': '网络错误',
    'bill/billCostRecord': '选择操作类型',
    'bill/supplierList': picker('供应商列表'),
    'bill/bankList': picker('开户银行列表'),
    'bill/bankBranchList': picker('开户支行列表'),
    'bill/collectionInfoList': picker('收款信息列表'),
    'bill/saveCollectionInfo': picker('新增收款信息'),
    'bill/checkReimbursementMember': picker('选择报销人'),
    'order/checkProject': picker('选择项目'),
    'common/list': picker(own('所属部门')),
    'commonWebView/index': '外卖',
    'financeWriteOrder/checkFinanceReason': picker('选择事由'),
  }),
} satisfies Record<string, Record<string, string | RouteSettings>>

type Folders = typeof folders
type ListedRoute = { [Folder in keyof Folders]: `${Folder}${keyof Folders[Folder] & string}` }[keyof Folders]
declare module './kit/query' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface KnownRoutes extends Record<ListedRoute, true> {}
}

const reachBottomDistances: Record<number, Route[]> = {
  150: ['pages/bill/costModule/select', 'pages/bill/repaymentApplication/selectPriceNo'],
  300: [
    'pages/product2.0/flight/list/list',
    'pages/product2.0/train/list/list',
    'pages/product2.0/national_flight/list/list',
    'pages/product2.0/national_flight/list/list_go_back',
  ],
  500: ['pages/product3.0/flight/list', 'pages/product3.0/train/list'],
  600: [
    'pages/product2.0/hotel/list/list',
    'pages/product3.0/hotel/index/index',
    'pages/product3.0/hotel/list/list',
    'pages/product3.0/hotel/writeOrder/writeOrder',
    'pages/order3.0/approvalList',
  ],
}

const noBounce: Route[] = [
  'pages/flight/list/list', 'pages/my/bindAccount/bindList', 'pages/my/bindAccount/bind', 'pages/my/bindAccount/member',
]

export const routes: Record<string, RouteSettings> = {}

for (const [folder, pages] of Object.entries<Record<string, string | RouteSettings>>(folders)) {
  for (const [path, page] of Object.entries(pages)) routes[folder + path] = asSettings(page)
}
for (const [distance, paths] of Object.entries(reachBottomDistances)) {
  for (const path of paths) routes[path]!.reachBottomDistance = Number(distance)
}
for (const path of noBounce) routes[path]!.noBounce = true

/** The first page, and the one from which "back" leaves the app. */
export const entryPage: Route = 'pages/index2.0/start'

const signInPages = Object.keys(routes).filter(path => path.startsWith('pages/loginAndRegister/'))
for (const path of [...signInPages, entryPage, 'pages/index2.0/signError', 'components/netError']) routes[path]!.isForAnybody = true

/** Whoever opens the app for the first time sees these at once, so they come with it. */
export const firstPages: string[] = [entryPage, 'pages/loginAndRegister/login/login'] satisfies Route[]

/** A member's first screen is one of these. */
export const homes: Route[] = [
  'pages/index/index',
  'pages/index2.0/index',
  'pages/index3.0/index',
  'pages/index3.0/veldra/index',
  'pages/product2.0/lineIndex',
]
