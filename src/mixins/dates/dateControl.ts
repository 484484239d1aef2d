import { nextTick, ref, shallowRef } from 'vue'
import { calendarHelper, type CalendarModel } from '@/common/calendar/calendarHelper'
import type { DateRange } from '@/common/calendar/dateRange'
import type { ShownDay, SingleDateModel } from '@/common/calendar/singleDateCalendar'
import { productTypeConfig } from '@/common/products'

/** What a search tab hands over when its user wants to choose a date: 1 for one date, 2 for a range. */
export type DateRequest = { sysDate: string, dateScrollTop: number, productType: number } & (
  | { controlType: 1, JsonDate: SingleDateModel }
  | { controlType: 2, JsonDate: CalendarModel }
)

/** The page's template refs, by name. */
export interface SearchPage<PriceAndStar, Rooms> {
  oneDate?: { open(): void } | null
  twoDate?: { open(): void } | null
  hotel?: {
    dateControlCancel(): void
    dateControlCheck(range: DateRange): void
    ResetPriceAndStar(): void
    savePriceAndStar(choice: PriceAndStar): void
    setInternationalRoomPerson(rooms: Rooms): void
  } | null
  flight?: { cancelDateControl(): void, dateControlCheck(range: DateRange): void } | null
  train?: { cancelDate(): void, checkDateEvent(day: ShownDay): void } | null
  popupRef?: { initPriceAndStar(choice: PriceAndStar): void } | null
  internationalPerson?: { open(): void, cancel(): void } | null
}

const { hotel, flight, train } = productTypeConfig

/** The popups of a page with several search tabs: each tab's request opens one, and the choice goes back to that tab. */
export function dateControlMixin<PriceAndStar, Rooms>(page: SearchPage<PriceAndStar, Rooms>) {
  const dateDetail = shallowRef<DateRequest>()
  const isInternational = ref(false)
  const isFor = (product: number) => dateDetail.value?.productType === product

  return {
    dateDetail,
    isInternational,

    openDateControl(request: DateRequest) {
      dateDetail.value = request
      ;(request.controlType === 1 ? page.oneDate : page.twoDate)?.open()
    },
    checkDateInControl({ dateJson, checkTemp }: { dateJson: CalendarModel, checkTemp: string[] }) {
      if (dateDetail.value?.controlType === 2) {
        dateDetail.value = { ...dateDetail.value, JsonDate: calendarHelper.checkDateInControl(dateJson, checkTemp) }
      }
    },
    dateControlCancel() {
      if (isFor(hotel)) page.hotel?.dateControlCancel()
      if (isFor(flight)) page.flight?.cancelDateControl()
      if (isFor(train)) page.train?.cancelDate()
    },
    dateControlCheck(choice: DateRange | ShownDay) {
      if ('monthDay' in choice) page.train?.checkDateEvent(choice)
      else if (isFor(hotel)) page.hotel?.dateControlCheck(choice)
      else page.flight?.dateControlCheck(choice)
    },

    // The tab and the popups may not be mounted yet when they are called.
    ResetPriceAndStar: () => nextTick(() => page.hotel?.ResetPriceAndStar()),
    savePriceAndStar: (choice: PriceAndStar) => nextTick(() => page.hotel?.savePriceAndStar(choice)),
    setPriceAndStarsComponent: (choice: PriceAndStar) => nextTick(() => page.popupRef?.initPriceAndStar(choice)),
    getIsInternational: (value: boolean) => void (isInternational.value = value),
    setInternationalHotelPerson: () => page.internationalPerson?.open(),
    saveInternationalHotelPerson(rooms: Rooms) {
      page.internationalPerson?.cancel()
      page.hotel?.setInternationalRoomPerson(rooms)
    },
  }
}
