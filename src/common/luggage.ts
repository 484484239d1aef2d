import { keepPage } from '@/kit/frame/keptPages'
import { carry, type Reach } from '@/kit/frame/luggage'
import type { OpenPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { type GlobalData, globalData } from './globalData'
import { changeSettings, GetSettings, holdInThisTab, isTabOver, parse, type Settings } from './settings'
import { keepOutOfStorage, readStores, writeStores } from './store'
import { pick } from './utils/pick'

/**
 * What a page leaves for the next one. It belongs to the trip, the bill or the invoice at hand: back on a page, it is again as that
 * page has known it, unless a picker has just left it there.
 */
const settingsFields = [
  'ProcessInstanceRowNumber',
  // Travellers and their applications
  'selectedPassengerList', 'hotelPassengerData', 'hotelPersonData', 'hotelSelPassengerList', 'TravelImgList', 'planeMaxCount',
  'wfplaneMaxCount', 'planeSzm', 'wfplaneSzm', 'ExternalOrderTravelPassengers', 'ExternalIds', 'Nationality', 'applyPassengerList',
  'applyData', 'commonApplyData', 'isTirpBack', 'selTogetherPassengerList',
  // Who pays
  'travelTepItem', 'financeDepItem', 'travelCost', 'financeProject', 'isCostcenterBack', 'costCenter', 'projectCenter', 'costTepItem',
  'projectBelong', 'costModuleSelect', 'FinanceReason', 'CouponDetail',
  // Trains
  'trainTicketListParams', 'trainParams', 'trainTransferParams', 'trainPhone', 'is12306Account', 'IsChangeRebuy', 'modifyTrainData',
  'TrainChangeListParam',
  // Flights
  'flightSeatListParams', 'goflightInfo', 'lineType', 'dcFlightParams', 'wfFlightParams', 'dcRecommendFlightInfo',
  'backRecommendFlightInfo', 'internationalPlaneData', 'showInternationalPlaneTax', 'flightBookType', 'bookDep', 'backChangeParams',
  'changeFlightInfo', 'PlaneModifyApply', 'nationalFlightInfo', 'flightOftenInfo', 'fetchFlightListParams',
  // Hotels
  'HotelWriteOrderParmer', 'internationalHotelPersons', 'hotelCardInfo', 'HotelLastBookPersons',
  // Bills and invoices
  'loanBillInfos', 'costTypeItem', 'OrderSerialNoList', 'InvoiceType', 'invoiceTitle', 'invoiceAddress', 'invoiceTitlePhone',
  // Fees of the order that shows
  'flightCostDetail', 'trainCostDetail', 'hotelCostDetail',
  // Where an outside pay link's cashier leads back to, and its visitor
  'htOrderDetailUrl', 'WXCode',
] satisfies (keyof Settings)[]

/** The last search, which search pages and lists share. A form keeps its own. */
const searchFields = [
  'HotelSearchData', 'internationalHotelSearchData', 'isInternationalHotel', 'TrainTypeIndex', 'tapDepat', 'tapArrive',
  'DepartDateTrainJson', 'DepartDateFlightJson', 'backDepartDateFlightJson', 'depAddressData', 'arrAddressData',
  'depAddressDataInternational', 'arrAddressDataInternational',
] satisfies (keyof Settings)[]

/**
 * What a web page in the web view is opened with and leaves there, and a booked flight's new day, which is chosen on its page and on
 * the list over that. Going back changes none of it.
 */
const webFields = [
  'changeFlightDate', 'ride', 'carPageVisit', 'carWebUrl', 'isCallingAtDidi', 'webUrl', 'isAtMealPartner',
] satisfies (keyof Settings)[]

const globalFields = [
  'externalParam', 'overRuleData', 'designatedPersons', 'checkCustomerId', 'checkCustomermaxCount',
  'trainNumberDetail', 'trainDetailEntity', 'trainRouteInfo', 'flightItemDetail', 'hotelPolicyInfo', 'hotelListToDetailInfo',
  'hotelListIndex', 'hotelListRecommend', 'hotelDistance', 'hotelRankType', 'hotelMinPrice', 'hotelConditions',
  // The claim that is being written, its costs and their invoices
  'ReimbursementApplyBill', 'ReimbursementApplyBillIndex', 'reimbursementCostList', 'ReimbursementDepartmentUser', 'supplierListInfo',
  'SingleInvoiceData', 'SingleInvoiceImage', 'checkInvoiceType', 'costInvoiceList', 'applyInvoiceDetail',
  'bindHotelSupplierInfo',
] satisfies (keyof GlobalData)[]

/** With the numbers of bank accounts, which are never stored: a picker's choice is taken at once, or lost. */
const secretFields = ['CustomerCollectionInfo', 'PayAccountInfo'] satisfies (keyof GlobalData)[]

const storeFields = {
  common: ['costModule'],
  indexCar: ['carUseTimeInfo', 'startPlaceInfo', 'startPlaceCityInfo', 'endPlaceInfo', 'endPlaceCityInfo', 'locationInfo'],
  indexTrain: ['trainIsTransfer', 'trainDetailInfo', 'mainTrainNo', 'mainTrainNoSeat', 'mainTrainSeats', 'travelFormDates'],
  indexHotel: ['hotelDetailInfo'],
  hotelWriteOrder: ['verificationCondition'],
  flightWriteOrder: ['verificationCondition'],
}

/** Besides, a ride's page keeps these itself. */
const rideFields = ['mainInfo', 'startLocation', 'endLocation', 'positionDetail']

interface Packed {
  settings: Settings
  search: Settings
  web: Settings
  globalData: Partial<GlobalData>
  stores: Record<string, object>
}

function pack(): Packed {
  const settings = GetSettings()
  return {
    settings: pick(settings, settingsFields),
    search: pick(settings, searchFields),
    web: pick(settings, webFields),
    globalData: pick(globalData, globalFields),
    stores: readStores(storeFields),
  }
}

function unpack(packed: unknown, reach: Reach) {
  const { settings, search, web, globalData: globals, stores } = packed as Packed
  changeSettings((now) => {
    const back: [(keyof Settings)[], Settings][] = [[settingsFields, settings]]
    if (reach !== 'handOvers') back.push([searchFields, search])
    if (reach === 'all') back.push([webFields, web])
    for (const [fields, kept] of back) {
      for (const field of fields) delete now[field]
      Object.assign(now, kept)
    }
  })
  for (const field of [...globalFields, ...secretFields]) delete globalData[field]
  Object.assign(globalData, globals)
  writeStores(stores)
}

/** Travellers, departments and applications of one enterprise mean nothing in another. */
export const forgetLuggage = () =>
  unpack({ settings: {}, search: pick(GetSettings(), searchFields), web: {}, globalData: {}, stores: {} }, 'all')

/** What a covered page will find in the record when the user comes back to it. */
export const settingsLeftFor = ({ luggage }: OpenPage) => (luggage as Packed | undefined)?.settings

/** What is chosen on an order form holds for the covered page too from which it was opened: it finds it when the user comes back. */
export function leaveBelow(page: OpenPage | undefined, change: (left: Settings) => Settings) {
  const packed = page?.luggage as Packed | undefined
  if (!packed) return
  const changed = change({ ...packed.settings, ...packed.search })
  Object.assign(packed.settings, pick(changed, settingsFields))
  Object.assign(packed.search, pick(changed, searchFields))
  keepPage(page!, false)
}

const lastSearch = 'lastSearch'

export function startLuggage() {
  holdInThisTab([...settingsFields, ...searchFields, ...webFields], parse(storage.get(lastSearch)))
  keepOutOfStorage({ ...storeFields, indexCar: [...storeFields.indexCar, ...rideFields] })
  carry({ pack, unpack })
}

/** The next start of the app begins with the search with which this one was left. */
export function keepLastSearch() {
  const keep = () => isTabOver() || storage.set(lastSearch, JSON.stringify(pick(GetSettings(), searchFields)))
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && keep())
  addEventListener('pagehide', keep)
}
