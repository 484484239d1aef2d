import { computed, reactive, shallowRef, toRefs } from 'vue'
import { asLeft, draft } from '@/kit/draft'
import { pages } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { LastGuest } from '@/common/endpoints/hotel/bookingTypes'
import type { HotelInfo } from '@/common/endpoints/hotel/info'
import { type FastTag, GetRoomList, type RoomListParams, type RoomListReply, type RoomsParams } from '@/common/endpoints/hotel/rooms'
import type { OpenedHotel } from '@/common/hotel/openHotel'
import { arrangeRooms, type Rate, type Room, roomsOfTab } from '@/common/hotel/rooms'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { changeSettings, inSearch, isBusinessBooking, searchAnew } from '@/common/settings'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { pick } from '@/common/utils/pick'
import { answerMixin } from '@/mixins/common/answer'
import { hotelStayMixin } from './hotelStay'
import { roomBookingMixin } from './roomBooking'

export type RoomsHotel = Partial<Omit<HotelInfo, 'HotelId'>> & { HotelId?: number | string }

/** What a room list asks of the page or the popup that shows it. */
export interface RoomListHost {
  /** As far as it is known; its id at least. */
  hotel(): RoomsHotel
  StandardAmount?(): number | string
  opened?(): OpenedHotel | undefined
  lastGuests?(): LastGuest[] | undefined
  /** Where the member is, and how he has found the hotel. */
  origin?(): Pick<RoomListParams, 'Lon' | 'Lat' | 'SearchTrack'>
  /** The days with which the list opens, unless those of the search count. */
  days?(): string[]
  /** Another rate is chosen from within an order form: called before the way to the next one leads out of it. */
  leaveForm?(isReplaced?: boolean): void
  /** That form books again what was booked before. */
  isOftenBook?(): boolean
}

type Adults = { NumberOfAdults: number }[]
const onePerson = (): Adults => [{ NumberOfAdults: 1 }]

/** ms from their reply in which the rooms are drawn undisturbed. */
export const untilRoomsRest = 150

const exclusiveTag = 2
const roomPersonCondition = 3

/** The rooms and rates of one hotel for a stay. Its rows speak to this record alone, so that two lists never hear each other. */
export function hotelDetail3Mixin(host: RoomListHost) {
  const isChangeRoomTypeAction = !!host.leaveForm
  const stay = hotelStayMixin({
    isInternational: () => !!host.hotel().IsInternational,
    dateChosen: getList,
    listsForDays: !isChangeRoomTypeAction,
  })
  const state = reactive({
    /** 1 business, 0 private */
    isTravelBussiness: 1,
    hotelRooms: onePerson(),
    fastTagList: [] as FastTag[],
    /** A reply without rooms may bring no tags; these stay, so that they can be taken back. */
    ...toRefs(asLeft({ chosenTags: [] as FastTag[] }, 'roomTags')),
    /** Of two recommended rates. */
    activeKey: '0',
  })
  /** Whose pictures are shown. */
  const lookRoom = shallowRef<Room | Rate>()

  const roomsCount = computed(() => state.hotelRooms.length)
  const personCount = computed(() => state.hotelRooms.reduce((count, { NumberOfAdults }) => count + NumberOfAdults, 0))
  const fastTagConditions = computed((): FastTag[] => [
    ...state.chosenTags,
    ...personCount.value > 1 ? [{ Type: roomPersonCondition, Name: `${roomsCount.value}间·${personCount.value}人` }] : [],
  ])

  /** The first rooms after a reload open on the tab that he has left. */
  const takeActiveKey = draft('activeBed', () => found.value && state.activeKey)

  /** They always belong to the days and people that the page shows. */
  const found = answerMixin(listParams, async (params) => {
    const request = { apiName: GetRoomList, params, config: { notNeedAbort: true } }
    const reply: RoomListReply = await trackedRequest('获取房型列表', request)
    const { Rooms, FilterRoomPolicies, IsFilterHotel = false } = reply.Data ?? reply.data ?? {}
    return reactive({ ...arrangeRooms(Rooms ?? []), tags: FilterRoomPolicies ?? [], IsFilterHotel })
  }, {
    isOnDemand: true,
    onAnswer({ recommendPolicyList: [first, second, ...others], tags }) {
      state.fastTagList = tags
      const keptKey = takeActiveKey()
      const areTwo = first && second && !others.length
      state.activeKey = areTwo ? keptKey || (first.showPrice >= second.showPrice ? '1' : '0') : '0'
    },
  })
  const roomList = computed(() => found.value?.roomList ?? [])
  const recommendPolicyList = computed(() => found.value?.recommendPolicyList ?? [])
  const isDoubleRecommendRoom = computed(() => recommendPolicyList.value.length === 2)
  /** Where both are for the same bed, all rooms stand under either. */
  const areBedsApart = computed(() =>
    isDoubleRecommendRoom.value && recommendPolicyList.value[0]!.label !== recommendPolicyList.value[1]!.label)
  const showRoomList = computed(() => areBedsApart.value ? roomsOfTab(roomList.value, state.activeKey) : roomList.value)

  const params = (): RoomsParams => ({
    HotelId: host.hotel().HotelId ?? '',
    HotelProductType: 1,
    ArrivalDate: stay.hotelShowDate.value.fullStart,
    DepartureDate: stay.hotelShowDate.value.fullEnd,
    CheckInRoomList: state.hotelRooms.map((room, index) => ({ ...room, RoomIndex: index + 1 })),
    StandardAmount: host.StandardAmount?.() ?? 0,
  })
  const shownStay = () => ({ Date: stay.Date.value, personRooms: state.hotelRooms })
  const saveSearch = () => changeHotelSearch(shownStay())

  function saveBooked() {
    saveSearch()
    // The hotel's page, from which the form was opened, shows the stay that was booked last.
    const hotelsPage = isChangeRoomTypeAction && pages.findLast(({ query }) => query.Hid === String(host.hotel().HotelId))
    if (hotelsPage) inSearch(hotelsPage.matter.search, saveSearch)
  }

  /** Before the way to other hotels: they are for the stay that shows here. */
  function lookElsewhere() {
    host.leaveForm?.()
    searchAnew()
    saveSearch()
  }

  const booking = roomBookingMixin({
    params,
    saveSearch: saveBooked,
    nights: () => stay.hotelShowDate.value.days,
    shownRooms: () => showRoomList.value,
    isBusiness: () => state.isTravelBussiness === 1,
    isFilterHotel: () => !!found.value?.IsFilterHotel,
    passedOn: () => ({ opened: host.opened?.(), lastGuests: host.lastGuests?.() }),
    leaveForm: host.leaveForm,
  })

  // ---- loading

  /** Takes up the stored search. */
  function initOnLoad() {
    const { Date = [], personRooms } = getHotelSearch()
    state.isTravelBussiness = Number(isBusinessBooking())
    state.hotelRooms = personRooms?.length ? personRooms : onePerson()
    changeSettings({ isHotelDetailBack: true })
    stay.getSystemTime(host.days?.() ?? Date)
  }

  /** Another stay was booked from here meanwhile. */
  const isOutdated = () => JSON.stringify(pick(getHotelSearch(), ['Date', 'personRooms'])) !== JSON.stringify(shownStay())

  function getList() {
    // Over an order form he only looks, until he books another rate.
    if (!isChangeRoomTypeAction) saveSearch()
    booking.closePopups()
    lookRoom.value = undefined
    return found.renew()
  }

  function listParams(): RoomListParams {
    const { RecommendRuleId, ScenarioValue } = host.opened?.()?.row ?? {}
    return {
      ...params(),
      ...host.origin?.(),
      roomOccupancyList: [],
      FilterList: fastTagConditions.value.flatMap(({ Code }) => Code ?? []),
      ...RecommendRuleId && { RecommendRuleId, ScenarioValue },
    }
  }

  // ---- what the rooms are narrowed by

  function saveHotelPerson(rooms: Adults) {
    state.hotelRooms = rooms
    return getList()
  }

  function handleFastTag({ Code, Type, IsSelect }: FastTag) {
    for (const tag of state.fastTagList) {
      if (tag.Code === Code) tag.IsSelect = !IsSelect
      else if (Type === exclusiveTag && tag.Type === exclusiveTag) tag.IsSelect = false
    }
    state.chosenTags = state.fastTagList.filter(tag => tag.IsSelect)
    return getList()
  }

  function handleTastTagDelete({ Code, Type }: FastTag) {
    if (Type === roomPersonCondition && !Code) return saveHotelPerson(onePerson())
    for (const tag of state.fastTagList) if (tag.Code === Code) tag.IsSelect = false
    state.chosenTags = state.chosenTags.filter(tag => tag.Code !== Code)
    return getList()
  }

  function handleTastTagReset() {
    for (const tag of state.fastTagList) tag.IsSelect = false
    state.chosenTags = []
    return saveHotelPerson(onePerson())
  }

  /** What stands in the place of rooms. */
  const emptyCard = computed(() => {
    if (found.failure && !found.isRefused) return { msg: found.failure, subMsg: '房型没有加载出来，请重试', showOnlineService: true }
    const isNarrowed = fastTagConditions.value.length > 0
    return {
      // A hotel that is closed for a while is refused with that reason.
      msg: found.failure ?? '暂无符合条件的房型',
      subMsg: isNarrowed ? '请您尝试修改搜索条件' : '请您尝试更改日期或选择其他酒店',
      showOnlineService: !isNarrowed,
    }
  })

  return reactive({
    ...toRefs(state),
    ...stay,
    ...booking,
    hotel: computed(host.hotel),
    standardAmount: computed(() => host.StandardAmount?.() ?? 0),
    isChangeRoomTypeAction,
    lookElsewhere,
    isOftenBook: computed(() => !!host.isOftenBook?.()),
    roomsCount,
    personCount,
    fastTagConditions,
    showLoading: computed(() => !found.value && !found.failure),
    hasFailed: computed(() => !!found.failure),
    roomList,
    recommendPolicyList,
    isDoubleRecommendRoom,
    recommendPolicy: computed(() => recommendPolicyList.value.find(({ key }) => key === state.activeKey)),
    showRoomList,
    emptyCard,
    lookRoom,
    initOnLoad,
    isOutdated,
    getList,
    ShowDateControlEvent() {
      stay.ShowDateControlEvent()
      void found.settled()
    },
    saveHotelPerson,
    handleFastTag,
    handleTastTagDelete,
    handleTastTagReset,
    lookRoomDetail(room: Room | Rate) {
      if (room.RoomImageUrls?.length) lookRoom.value = room
    },
    /** Folds or unfolds a room's rates, unless its tab is not the active one; gives whether they show. */
    showRoompolicy(Id: number, isOnlyOpened = false) {
      const room = showRoomList.value.find(room => isSameId(room.Id, Id))
      if (room) room.IsShowPolicy = isOnlyOpened || !room.IsShowPolicy
      return !!room?.IsShowPolicy
    },
  })
}

export type Rooms = ReturnType<typeof hotelDetail3Mixin>
