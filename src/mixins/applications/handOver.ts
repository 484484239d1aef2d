import { navigateTo } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import type { TravelApplyBill } from './trips'

export type { TravelApplyBill }

/** A traveller for whom applications are looked up. */
export interface ApplyPassenger {
  Name?: string
  CustomerId?: string
  /** 2: an application must cover him. */
  NeedTravelForm?: number
  Id?: number
}

/** The trip that is being booked. */
export interface ExternalParam {
  departDate?: string
  BackDate?: string
  OrgCity?: string
  DstCity?: string
  ProductType?: number
  IsInternational?: boolean
  /** An application may be chosen though it does not fit the trip. */
  IsCanChangeTravel?: boolean
  // The forms keep these for their own look-ups.
  personList?: unknown[]
  TravelPassengerList?: string[]
  IsAll?: boolean
  PassengerMemberIdList?: string[]
  ExternalIdList?: string[]
  TicketModel?: number
}

declare module '@/common/settings' {
  interface Settings {
    applyPassengerList?: ApplyPassenger[]
    /** The applications of a booking, and of anything else. */
    applyData?: TravelApplyBill[]
    commonApplyData?: TravelApplyBill[]
    /** The user comes back with applications, not with travellers. */
    isTirpBack?: boolean
    /** The train is booked with the member's own rail account. */
    is12306Account?: boolean
  }
}
declare module '@/common/globalData' {
  interface GlobalData {
    externalParam?: ExternalParam
  }
}

export const applicationPicker = '/pages/common2.0/applyBill/index'

/** The trip is that of `globalData.externalParam`. Without `chosen` the last choice stays ticked. */
export function chooseApplications(travellers: ApplyPassenger[], query: Parameters<typeof navigateTo>[1], chosen?: TravelApplyBill[]) {
  const applyPassengerList = travellers.map(({ Name, Id, CustomerId, NeedTravelForm }) => ({ Name, Id, CustomerId, NeedTravelForm }))
  changeSettings({ applyPassengerList, isTirpBack: false, ...(chosen && { applyData: chosen }) })
  navigateTo(applicationPicker, query)
}

/** Nothing when the user has only gone back. */
export function takeApplications() {
  return GetSettings().isTirpBack ? changeSettings({ isTirpBack: false }).applyData ?? [] : undefined
}

export const showOrderApplications = (productType: number | string | undefined, orderNo?: string, open = navigateTo) =>
  open(applicationPicker, { productType, type: 1, orderNo })
