import type { OpenPage, PageAddress } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { inform } from '../feedback'
import { checkLogin } from './login'
import { productTypeConfig } from '../products'
import { type bookingFlags, GetSettings, isBusinessBooking, type Settings } from '../settings'

const { hotel, flight, train, car } = productTypeConfig

interface Permission {
  /** Any of them allows the product. */
  flags: (typeof bookingFlags)[number][]
  /** The settings field that holds the enterprise's refusal message. */
  refusal: Extract<keyof Settings, `${string}CanNotBookingMsg`>
}

const permissions: Record<number, Permission> = {
  [hotel]: { flags: ['IsPermittedBookHotel'], refusal: 'HotelCanNotBookingMsg' },
  [flight]: { flags: ['IsPermittedBookFlight'], refusal: 'FlightCanNotBookingMsg' },
  [train]: { flags: ['IsPermittedBookTrain'], refusal: 'TrainCanNotBookingMsg' },
  [car]: { flags: ['IsPermittedUseCar', 'IsPermittedUseCarTemp', 'IsPermittedUseCarWork'], refusal: 'CarCanNotBookingMsg' },
}
const internationalPermissions: Record<number, Permission> = {
  [hotel]: { flags: ['IsPermittedBookInternationalHotel'], refusal: 'InternationalHotelCanNotBookingMsg' },
  [flight]: { flags: ['IsPermittedBookInternationalFlight'], refusal: 'InternationalFlightCanNotBookingMsg' },
}

const permissionOf = (productType: number, isInternational: boolean) =>
  (isInternational && internationalPermissions[productType]) || permissions[productType]

const isPrivate = () => !isBusinessBooking()

/** Whether the member may book the product on business. */
export function initBookMethod(productType: number, isInternational = false): boolean {
  const settings = GetSettings()
  return permissionOf(productType, isInternational)?.flags.some(flag => settings[flag]) ?? true
}

/** Whether a page books privately. The button in its bar then goes: it is for business. */
export function initHeader(page: OpenPage): boolean {
  const isPrivate = page.matter.bookingMethod === 0
  if (isPrivate) page.isBarPlain = true
  return isPrivate
}

/** Whether the member may book with the chosen method; if not, shows why. Private bookings are never refused. */
function mayBook(productType: number, isInternational: boolean) {
  if (isPrivate() || initBookMethod(productType, isInternational)) return true
  void inform(GetSettings()[permissionOf(productType, isInternational)!.refusal] || '您暂无因公预订权限，如有需要请联系管理员')
  return false
}

/** As `checkStandard`, but opens nothing and lets every ride pass. */
export function getBusinessCanUsed(productType: number, isInternational = false): boolean {
  return productType === car || mayBook(productType, isInternational)
}

/**
 * Whether a search may go on, and which list it opens, or the page of one hotel in the country; trains and rides have pages of their own.
 * `lineType`: 0 one way, 1 there and back; `ispoint`: 1 pays with points, which only private bookings can.
 */
export function getBookingListUrl(
  productType: number,
  isInternational = false,
  lineType = 0,
  version = '',
  ispoint = 0,
  hotelId?: number,
): { flag: boolean, redirectUrl?: PageAddress } {
  const flag = mayBook(productType, isInternational)
  if (flag && hotelId && productType === hotel && !isInternational) {
    return { flag, redirectUrl: withQuery('/pages/product3.0/hotel/detail/detail', { Hid: hotelId, isInternational: 0 }) }
  }
  const address = flag ? listAddress(productType, isInternational, lineType, version) : undefined
  return { flag, redirectUrl: address && withQuery(address, { ispoint: ispoint === 1 && isPrivate() ? 1 : undefined }) }
}

/** Opens the list of a permitted search. */
export function checkStandard(...search: Parameters<typeof getBookingListUrl>): boolean {
  const { flag, redirectUrl } = getBookingListUrl(...search)
  if (redirectUrl) checkLogin(redirectUrl)
  return flag
}

function listAddress(productType: number, isInternational: boolean, lineType: number, version: string): PageAddress | undefined {
  if (productType === hotel) return `/pages/product${isInternational ? '2.0' : '3.0'}/hotel/list/list`
  if (productType !== flight) return undefined
  if (isInternational) {
    return (['/pages/product2.0/national_flight/list/list', '/pages/product2.0/national_flight/list/list_go_back'] as const)[lineType]
  }
  return withQuery(version === '2.0' ? '/pages/product3.0/flight/list' : '/pages/flight/list/list', { lineType })
}
