import { agentPlatforms } from './addresses'

export const productTypeConfig = {
  hotel: 1,
  flight: 5,
  /** Round-trip flights. Used only between pages; requests send 5. */
  flight_wf: 51,
  train: 6,
  car: 7,
  takeout: 10,
  mall: 20,
}

export const dingTalkPlatId = 1028
/** Bookings through the distribution platform are private. */
export const distributionPlatId = 1005
/** The agent platform of this build. */
export const editionPlatId = Number(agentPlatforms.veldra)

/**
 * Numbers under which the service keeps an enterprise's switches. They are asked for with `ProductType` 0 where nothing
 * else is said; "listed" means that the answer names the switch at all.
 */
export const publicConfigKey = {
  /** Car: numbers of the car services, with commas; without any, 2 */
  carServiceProvider: 19,
  /** Listed: a channel customer */
  channelCustomer: 23,
  /** Tabs of the cost-centre picker, with a comma: 1 departments, 2 projects; the first one shows */
  costCenterTab: 36,
  /** 1: yes */
  canAddProject: 44,
  /** Asked for alone; valid: choosing a gift checks the travel standard again */
  needGiftValidata: 57,
  openFinanceSystem: 64,
  /** 1: yes */
  canCreateTravelBill: 73,
  /** Asked for alone */
  bindCtripCoupon: 78,
  openTravelSubsidy: 110,
  /** Asked for alone; valid: the member types the cities of a travel application */
  travelBillCityIsInput: 124,
  /** Car: JSON whose `ProductType` lists the products with a provisional budget */
  budgetByTravelBill: 140,
  /** Train; 1: yes */
  openTrainTransfer: 141,
  /** Car; 1: no reason for rides without a business trip */
  temporaryCarNotNeedReason: 143,
  /** The product's own type; 1: no reason is asked for */
  flightHotelTrainNotNeedReason: 144,
  /** 1: the line index is the home */
  jumpLineIndex: 149,
  /** Car: a reason is needed when the text has a 1 or a 2 */
  travelCarNeedReason: 150,
  /** Listed: the travel standard is a dynamic one */
  dynamicDifferentialStandard: 152,
  /** 1: travel applications stay as they are */
  travelBillCanChange: 153,
  /** Listed: no international bookings */
  internationalBusiness: 155,
  /** Listed: the line index has a bar at its foot */
  lineIndexBottomNavbar: 156,
  /** 1, with `jumpLineIndex` 1: the line pages of version 2.0 */
  businessLinePageConfig: 166,
  /** 1: fares of the super-economy class are hidden */
  showSuperEconomy: 168,
  /** Car: text of the agreement on rides in one's own car */
  ownCarProtocolConfig: 170,
  /** 1: yes */
  businessTripForTravelers: 171,
  /** Listed: private rides have no tab */
  shieldPrivateCarTab: 185,
  /** Car; listed: DiDi has an entrance of its own */
  isDidiIndependent: 187,
  /** 1: yes */
  openSavingBonus: 188,
  /** This and the next three, listed: the home page hides that entry */
  hideIndexTakeOut: 190,
  hideIndexPrivateUseCar: 191,
  hideIndexTravelBill: 192,
  hideIndexBusinessCard: 193,
  /** Train; listed: tickets without a seat are taken only when the member says so */
  trainNoSeatDefaultNoCheck: 196,
  /** Listed: privileged staff choose a travel application too */
  privilegeStaffShowTravelForm: 197,
  /** Listed: yes */
  hideTravelBillInvoiceTitle: 198,
}
