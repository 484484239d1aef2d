import { computed, type Reactive, reactive, toRefs } from 'vue'
import { asLeft, draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad, onShow, pages, usePage } from '@/kit/page'
import { callPhone } from '@/common/app'
import { GetHotelDetail, SetCollectioHotel } from '@/common/endpoints/hotel/info'
import type { RoomListReply, RoomsAsked } from '@/common/endpoints/hotel/rooms'
import { Toast } from '@/common/feedback'
import { type BookedRoom, bookedRoom, chosenPersons } from '@/common/hotel/orderHandOver'
import type { Rate } from '@/common/hotel/rooms'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { refusalText, succeeded } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, isBusinessBooking } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { answerMixin } from '@/mixins/common/answer'
import { submitMixin } from '@/mixins/common/pageRequests'
import { hotelInfoMixin } from '../hotelInfo'
import { hotelStayMixin } from '../hotelStay'
import { arrangeOlderRooms } from './olderRooms'

export interface RoomQuestion {
  params: RoomsAsked
  isInternational: boolean
  /** Adults and the ages of the children in each room. */
  persons: { AuitCount: number, ChildAges: number[] }
}

/** Where the first and the second generation's pages differ. */
interface Generation {
  /** Until the hotel has loaded. */
  isInternational: boolean
  /** Resolves as `ask` does. */
  askRooms(question: RoomQuestion): Promise<RoomListReply | undefined>
  /** Abroad, rates show their price before discounts. */
  listsUndiscountedAbroad?: boolean
  unfoldsFirstRoom?: boolean
  /** Runs beside the load of a hotel with a valid id. */
  loadMore?(): unknown
}

const onePerson = () => ({ acount: 1, ccount: 0, cages: [] as number[] })

/** A hotel with its rooms for a stay, as the detail pages of the first two generations load it. */
export function olderDetailMixin(generation: Generation) {
  const page = usePage()
  const trip = useTrip()
  const hotel = hotelInfoMixin()
  const { HotelId, detailData } = hotel
  detailData.value.IsInternational = generation.isInternational
  const isInternational = computed(() => !!detailData.value.IsInternational)
  const { submit } = submitMixin()
  const { persons } = toRefs(asLeft({ persons: onePerson() }, 'hotelPersons'))

  /** As they were stored or chosen; the hotel's own calendar may allow more of them than ours. */
  let wantedDates = getHotelSearch(generation.isInternational).Date ?? []
  // Whether the hotel lies abroad, and which search holds its days, is known only later.
  wantedDates = draft('days', () => wantedDates)() ?? wantedDates
  const stay = hotelStayMixin({
    isInternational: () => isInternational.value,
    listsForDays: true,
    dateChosen() {
      wantedDates = stay.Date.value
      changeHotelSearch({ Date: wantedDates }, isInternational.value)
      void rooms.renew()
    },
  })
  /** They always belong to the days that the bar shows. */
  const rooms = answerMixin((): RoomQuestion => {
    const { fullStart: ArrivalDate, fullEnd: DepartureDate } = stay.hotelShowDate.value
    const { acount: AuitCount, cages: ChildAges } = persons.value
    return {
      params: { HotelId, HotelProductType: 1, ArrivalDate, DepartureDate },
      isInternational: isInternational.value,
      persons: { AuitCount, ChildAges },
    }
  }, async (question) => {
    const { Data, data } = succeeded(await generation.askRooms(question))
    const { Rooms, IsFilterHotel = false } = Data ?? data ?? {}
    const listed = arrangeOlderRooms(Rooms ?? [], question.isInternational && generation.listsUndiscountedAbroad)
    if (generation.unfoldsFirstRoom && listed.roomList[0]) listed.roomList[0].IsShowPolicy = true
    return reactive({ ...listed, isFilterHotel: IsFilterHotel })
  }, { isOnDemand: true })

  onLoad(() => {
    changeSettings({ isHotelDetailBack: true })
    trip.hotelPersons = persons.value
    if (!hotel.isValid) return hotel.refuseId()
    stay.getSystemTime(wantedDates)
    return Promise.all([loadHotel(), rooms.renew(), generation.loadMore?.()])
  })

  onShow(() => {
    if (!hotel.isValid) return
    stay.followDay()
    return rooms.settled()
  })
  onEvent('roomsOutdated', rooms.outdate)

  chosenPersons.onGiven((chosen) => {
    trip.hotelPersons = persons.value = chosen
    return rooms.renew()
  })

  const loadHotel = () => Promise.all([getHotelDetail(), hotel.getHotelImgList()])

  async function getHotelDetail() {
    await hotel.getHotelDetail()
    if (!pages.includes(page)) return
    stay.getSystemTime(wantedDates, -Math.max(detailData.value.DateBeforeDavs ?? 0, 1))
    await rooms.settled()
  }

  const isCollected = () => !!detailData.value.HasCollection
  /** Each call turns it over, and without a reply it may have done so. */
  let isCollectionUnsure = false

  async function collectHotel() {
    const wish = !isCollected()
    if (!await submit(() => collect(wish))) return
    Toast(isCollected() !== wish ? refusalText(null) : wish ? '收藏成功' : '取消收藏成功')
  }

  async function collect(wish: boolean) {
    if (isCollectionUnsure) await readCollection()
    if (isCollected() === wish) return
    try {
      await $request({ apiName: SetCollectioHotel, params: { HotelId, ProductType: 1 } })
      detailData.value.HasCollection = wish
    }
    catch (refusal) {
      if (refusal !== null) throw refusal
      isCollectionUnsure = true
      await readCollection()
    }
  }

  async function readCollection() {
    const { Data } = await $request({ apiName: GetHotelDetail, params: { HotelId } })
    detailData.value.HasCollection = Data?.HasCollection
    isCollectionUnsure = false
  }

  function book({ PolicyId, SalesPrice: UnitPrice, SupplierType }: Rate, open: () => unknown, more?: Partial<BookedRoom>) {
    const { fullStart: ArrivalDate, fullEnd: DepartureDate, days: Days } = stay.hotelShowDate.value
    const rate = { SupplierType, PolicyPriceInfo: { PolicyId, UnitPrice } }
    bookedRoom.give({ HotelId, ArrivalDate, DepartureDate, Days, opened: hotel.opened, ...rate, ...more }, open)
  }

  const inYear = (year: number | undefined, what: string) => year && Number(year) !== 1900 ? `${year}${what}` : []

  return {
    ...hotel,
    ...stay,
    roomList: computed(() => rooms.value?.roomList ?? []),
    recommendPolicy: computed(() => rooms.value?.recommendPolicy),
    isFilterHotel: computed(() => !!rooms.value?.isFilterHotel),
    showLoading: computed(() => !rooms.value && !rooms.failure),
    /** Why the rooms have not come. */
    roomsFailure: computed(() => rooms.failure),
    areRoomsRefused: computed(() => rooms.isRefused),
    isInternational,
    isTravelBussiness: Number(isBusinessBooking()),
    years: computed(() => [inYear(detailData.value.OpenYear, '年开业'), inYear(detailData.value.RenovationYear, '年装修')].flat()),
    loadHotel,
    getList: rooms.renew,
    collectHotel,
    book,
    ShowDateControlEvent() {
      stay.ShowDateControlEvent()
      void rooms.settled()
    },
    checkPhoto: () => navigateTo('/pages/hotel/checkPhoto/checkPhoto', { Hid: HotelId }),
    toMap: () => navigateTo('/pages/hotel/detail/addressDetail', { HotelId }),
    contactHotel: () => detailData.value.TelephoneNum && callPhone(detailData.value.TelephoneNum),
  }
}

export type OlderDetail = Reactive<ReturnType<typeof olderDetailMixin>>
