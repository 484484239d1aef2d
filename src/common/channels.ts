import { deployment } from './deployment'
import { GetSettings } from './settings'

/** Of visitors whom the promotion page has won. */
export const promotionRefId = '160'

/**
 * What is otherwise for members who come through a channel, and the channels (the settings' `RefId`) for which it is.
 * For those whose number differs from one deployment to the next, `.env.example` says what each setting switches.
 */
const rules = {
  // Signing in, and the homes
  /** A ticket in the address is a code like any other. */
  ticketIsCode: [deployment.ticketLoginRefId],
  /** The app itself knows what the member may do. */
  cannedPermissions: [deployment.dingTalkLiteRefId],
  /** What the member may do is asked without the application. */
  permissionsWithoutApplication: [154],
  /** A product that a partner's sign-on names without a page is dropped. */
  dropsSignOnProduct: [deployment.startRouteRefId, deployment.noTakeoutRefId],
  withoutTabbar: [deployment.noTabbarRefId],
  /** Where the enterprise has points. */
  ownPageWithoutTabbar: [deployment.noFooterRefId],
  /** The line index has its plain bar, whatever the enterprise has chosen. */
  plainLineBar: [deployment.startRouteRefId],
  /** Members come directly to the search of one product, and see no other. */
  oneProduct: [deployment.noTabbarRefId],
  /** The first hotel search signs the member in, and offers neither business nor hotels abroad. */
  ownHotelSearch: [deployment.dingTalkLiteRefId],
  /** The first list of destinations shows both sides, at home and abroad. */
  destinationsOfBothSides: [deployment.dingTalkLiteRefId],
  /** Homes lack the car line. */
  withoutCarLine: [152],
  withoutTakeout: [deployment.noTakeoutRefId, deployment.entryApplyRefId],
  withoutWayHome: [162, 203],

  // Business or private
  /** Members choose between business and private; 0 is no channel. */
  purposeSwitch: [0, 153, 158],
  startsPrivate: [158],
  alwaysPrivate: [deployment.dingTalkLiteRefId],

  // Travel applications, standard and cost centres
  /** Orders belong to the application with which the member came in. */
  presetApplication: [151, 152],
  /** The same in the newer train forms. */
  presetTrainApplication: [deployment.startRouteRefId, deployment.entryApplyRefId],
  /** Hotel orders belong to the journey from which the app was opened. */
  journeyAsApplication: [deployment.dingTalkLiteRefId],
  /** The application can't be changed in a form, and stays for further orders. */
  keepsApplication: [deployment.noTabbarRefId],
  /** Opening a product from a home leaves the application as it is. */
  homeKeepsApplication: [deployment.entryApplyRefId],
  /** The channel's own travel standard may hold in place of the enterprise's. */
  ownStandard: [151],
  /** The travel standard counts a train's extras, and is checked again when a traveller goes. */
  standardOfExtras: [deployment.startRouteRefId],
  /** The reply of the hotel's standard check says whether the stay is over it. */
  excessByReply: [151, 154],
  withoutCostCenters: [152],
  /** The newer forms send none. */
  hotelsWithoutCostCenter: [deployment.noCostCenterRefId],
  flightsWithoutCostCenter: [deployment.entryApplyRefId],
  trainsWithoutCostCenter: [deployment.startRouteRefId],

  // Hotels and flights
  withoutHotelLink: [151, 162],
  withoutHotelPage: [172],
  withoutBinding: [158],
  /** The first hotel page names the suppliers at which the member is not bound. */
  namesUnboundSuppliers: [deployment.dingTalkLiteRefId],
  /** After a binding no button leads on to hotels. */
  bindsWithoutBooking: [deployment.noTabbarRefId],
  /** The oldest hotel form lacks the service's phone. */
  withoutServicePhone: [deployment.dingTalkLiteRefId],
  /** A hotel's guest at home is entered with fewer fields. */
  shortGuestForm: [deployment.dingTalkLiteRefId],
  /** Hotel orders carry the trace of the visit. */
  tracedVisits: [deployment.quvexRefId],
  /** Flights back are chosen in the oldest list. */
  firstReturnList: [promotionRefId],

  // Cars
  /** The car line shows, and refuses. */
  withoutCars: [162],
  /** The enterprise's account is not looked at. */
  carsWithoutAccountCheck: [deployment.noFooterRefId],

  // Coupons
  /** Hotels take the largest coupon at the start. */
  largestCoupon: [158],
  monthlyCoupons: [158],

  // Paying, and orders
  /** The order opens when the cashier cannot. */
  orderForCashier: [deployment.cashierFallbackRefId],
  /** The payment's page leads back with the channel in the address. */
  returnsWithChannel: [deployment.dingTalkLiteRefId],
  withoutBookAgain: [151],
  /** The button for another booking does nothing on hotel orders. */
  withoutHotelRebooking: [deployment.startRouteRefId],
  /** Flights and trains are booked again from an older search. */
  rebooksOnOlderSearch: [deployment.dingTalkLiteRefId],
  /** The way back from a train order leads to the page before, not to the trips. */
  plainWayBack: [deployment.dingTalkLiteRefId],
  /** A cancelled hotel order opens, in place of the page before. */
  orderAfterCancellation: [deployment.dingTalkLiteRefId],
}

export const inChannel = (rule: keyof typeof rules, refId: number | string | undefined = GetSettings().RefId) =>
  rules[rule].some(channel => String(channel) === String(refId || 0))
