import type { QueryValues } from '@/kit/query'
import { navigateTo } from '@/kit/page'
import { pickerPage } from '@/mixins/pickers/picker'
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
  personList?: ApplyPassenger[]
  TravelPassengerList?: string[]
  IsAll?: boolean
  PassengerMemberIdList?: string[]
  ExternalIdList?: string[]
  TicketModel?: number
}

export const applicationPicker = '/pages/common2.0/applyBill/index'

/** For whom applications are chosen, for which trip, and those that he has now. */
export interface WantedApplications {
  travellers: ApplyPassenger[]
  trip?: ExternalParam
  chosen?: TravelApplyBill[]
  /** The opener's own name for the choice. */
  key?: string
}
export interface ChosenApplications {
  applications: TravelApplyBill[]
  key?: string
}

/** Gives the function that opens the picker. */
export function applicationRow(take: (applications: TravelApplyBill[], key?: string) => unknown, row = 'applications') {
  const open = pickerPage<ChosenApplications, WantedApplications>(
    applicationPicker,
    row,
    ({ applications, key }) => take(applications, key),
  )
  return ({ travellers, ...wanted }: WantedApplications, query: QueryValues) => open({
    ...wanted,
    travellers: travellers.map(({ Name, Id, CustomerId, NeedTravelForm }) => ({ Name, Id, CustomerId, NeedTravelForm })),
  }, query)
}

export const showOrderApplications = (productType: number | string | undefined, orderNo?: string, open = navigateTo) =>
  open(applicationPicker, { productType, type: 1, orderNo })
