import { toldTime } from '@/common/calendar/date'
import type { TravelApplication } from '@/common/endpoints/applications/applications'
import type { ShownTrip } from '@/common/store/home'

export interface TravelApplyBill extends TravelApplication {
  TravelList?: ShownTrip[]
  isSelect?: boolean
}

/** What a line says of it: some have no reason. */
export const applicationName = (
  { BusinessTripReason, BusinessNo, ProcessInstanceId }: Partial<Omit<TravelApplication, 'TravelList'>> = {},
) => BusinessTripReason || BusinessNo || ProcessInstanceId || ''

/** What an order's row says of them, for the question whether they are still those that he saw. */
export const applicationNames = (applications: Partial<Omit<TravelApplication, 'TravelList'>>[]) =>
  applications.map(applicationName).join('、')

/** Gives each trip, as fields, what the member has filled in under labels. */
export function withTripFields(application: TravelApplication) {
  return {
    ...application,
    TravelList: (application.TravelList ?? []).map((trip) => {
      const valueOf = (label: string) => trip.Values?.find(({ Name }) => Name === label)?.Value
      return {
        ...trip,
        originalPlace: valueOf('出发城市'),
        arrivePlace: valueOf('目的城市'),
        originalDate: toldTime(valueOf('开始时间')),
        arriveDate: toldTime(valueOf('结束时间')),
        isBack: valueOf('单程往返'),
        vehicle: valueOf('交通工具'),
      }
    }),
  }
}
