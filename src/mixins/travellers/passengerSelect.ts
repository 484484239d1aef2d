import { computed, reactive, toRefs } from 'vue'
import { asLeft, draft } from '@/kit/draft'
import { navigateTo, onShow, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import {
  DeletePassenger,
  GetPassengerListV2,
  GetPassengerListV3,
  GetPassengerListV4,
  type PassengerRecord,
} from '@/common/endpoints/travellers/passengers'
import { type IdentityInfo, isUsable } from '@/common/endpoints/travellers/identity'
import { agrees, inform, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings, isBusinessBooking } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { beginTrip } from '@/common/trip'
import { submitMixin } from '@/mixins/common/pageRequests'
import { chooseMixin } from '@/mixins/pickers/picker'
import { isOutdated, newestRecords } from './corrections'
import { generations } from './generations'
import { chosenTravellers, wantedTravellers } from './handOver'
import { type PersonKey, personKey } from './person'
import { certificateOf, isInOtherRoom, withCertificate } from './records'
import { travellerListMixin } from './travellerList'

const { hotel, flight, flight_wf, train } = productTypeConfig
const nouns: Record<number, string> = { [flight]: '乘机人', [flight_wf]: '乘机人', [train]: '乘车人' }

const [internal, outside, companions] = [0, 1, 2]
const allTabs = ['内部人员', '外部人员', '个人随行'].map((text, tabType) => ({ text, tabType }))

/** Chooses the travellers of a booking; without a product, looks after the member's frequent ones. */
export function passengerSelectMixin(name: keyof typeof generations) {
  const generation = generations[name]
  const page = usePage()
  const { query } = page
  const settings = GetSettings()
  const common = useCommonStore()

  const wanted = wantedTravellers.take()
  const productType = query.productType === 'wf' ? flight_wf : Number(query.productType) || 0
  const isBooking = productType !== 0
  const isHotel = productType === hotel
  const isFlight = productType === flight || productType === flight_wf
  const isInternational = generation.sendsTrip && isHotel ? !!settings.isInternationalHotel : query.isInternational === '1'
  const isPrivate = isBooking && (!isBusinessBooking(settings) || inChannel('alwaysPrivate', settings.RefId))

  const state = reactive({ tabType: internal })
  // Whoever is added there must be seen after a reload of the form for him.
  state.tabType = draft('tab', () => state.tabType)() ?? internal

  const isFlightAbroad = productType === flight && isInternational
  const takesCondition = isHotel || isFlightAbroad

  /** Companions travel privately. */
  const purpose = () => Number(state.tabType !== companions)

  function params() {
    const always = {
      IsTravelBussiness: purpose(),
      IsExternal: state.tabType !== internal,
      ExternalOrderPassengers: (wanted?.covered ?? []).map(({ CustomerId }) => ({ PassengerId: 0, CustomerId })),
    }
    if (!generation.sendsTrip) return { ...always, ...(takesCondition && { VerificationCondition: wanted?.condition ?? null }) }
    const { tapDepat, tapArrive } = productType === train ? settings : {}
    return {
      ...always,
      DepartAirportCode: tapDepat?.szm ?? '',
      ArriveAirportCode: tapArrive?.szm ?? '',
      ProductType: productType === flight_wf ? productType : query.productType ?? 0,
      CardType: 0,
      IsInternational: isHotel && isInternational,
      ExternalIds: (state.tabType === internal && wanted?.applicationIds) || [],
    }
  }

  /** The type that was chosen for somebody, ticked or not. */
  const chosenTypes = asLeft<Record<PersonKey, IdentityInfo['IdentityType']>>({}, 'certificates')
  const isOffered = (one: IdentityInfo) => isUsable(one) || !!generation.takesAnyCertificate

  function onChosenCertificate(row: PassengerRecord) {
    const type = chosenTypes[personKey(row)]
    const IdentityIndex = row.IdentityInfos?.findIndex(one => one.IdentityType === type && isOffered(one)) ?? -1
    return IdentityIndex < 0 ? row : { ...row, IdentityIndex }
  }

  const emptyText = computed((): string => travellers.keyword.value ? '暂无相关常用旅客' : '暂无常用旅客')

  /** Where the service was told no condition, its 0 says nothing of a certificate. A hotel may take him by his name alone. */
  const lacksCertificate = ({ IdentityInfos: held = [], Message }: PassengerRecord) =>
    isFlightAbroad && !!wanted?.condition && !Message && !!held.length && !held.some(isOffered)

  const travellers = travellerListMixin({
    endpoint: generation.sendsTrip ? GetPassengerListV2 : takesCondition ? GetPassengerListV4 : GetPassengerListV3,
    params,
    // Who was typed in by name, also for an earlier order.
    ownRows: () => (isHotel && state.tabType !== internal ? wanted?.chosen ?? [] : [])
      .filter(({ Id, CustomerId }) => !Id && !CustomerId)
      .map(guest => ({ ...guest, Id: 0, Name: guest.CustomerName || guest.Name, Usable: true })),
    offer: row => ({
      ...onChosenCertificate(row),
      ...lacksCertificate(row) && { Usable: false, Message: '没有可用于本次预订的证件，请补全' },
      ...isInOtherRoom(row, wanted?.inOtherRooms ?? []) && { Usable: false, Message: '当前出行人已入住其他房间' },
    }),
  })
  const { selection, maxCount, chosenAs } = travellers
  // The list may be late, or not come.
  const newest = newestRecords(() => selection.value)

  if (isBooking) selection.value = draft('ticks', () => selection.value)() ?? wanted?.chosen.map(one => ({ ...one })) ?? []
  maxCount.value = wanted?.maxCount ?? 0
  let isArriving = true
  onShow(async () => {
    if (!isArriving) return
    isArriving = false
    if (isHotel && selection.value.length && !travellers.internalCount.value) state.tabType = outside
    if (isPrivate) state.tabType = companions
    await travellers.reload()
  })

  const tabs = computed(() => {
    if (isPrivate || (generation.heedsRoles && common.isVeldraSale)) return []
    return allTabs.slice(0, query.pageFrom === '12306' ? 1 : isBooking ? 2 : 3)
  })

  async function mayOpenTab({ tabType }: { tabType: number }) {
    if (tabType === outside && travellers.IsExternalPersonBooking.value === undefined) {
      await travellers.reload()
      if (travellers.IsExternalPersonBooking.value === undefined) return void Toast(travellers.list.failure)
    }
    const objection = tabType === outside && !travellers.IsExternalPersonBooking.value
      ? '您不具备帮外部人员预订的权限，如有需要请联系管理员添加。'
      : isHotel && selection.value.length ? '同一个房间不可以同时选择内部与外部常用旅客。' : ''
    if (objection) void inform(objection)
    return !objection
  }

  function openTab({ tabType }: { tabType: number }) {
    if (tabType === state.tabType) return
    state.tabType = tabType
    return travellers.restart()
  }

  function tick(row: PassengerRecord) {
    if (!isBooking) return
    if (chosenAs(row)) return travellers.toggle(row)
    if (row.Message) return void (generation.toastsMessage && Toast(row.Message))
    if (!row.Usable) return void (row.Pop && inform(row.Pop))
    if (isHotel && maxCount.value === 1) selection.value = []
    travellers.toggle(row)
  }

  function chooseCertificate(row: PassengerRecord, index: number) {
    const certificate = row.IdentityInfos?.[index]
    if (!certificate || !isOffered(certificate)) return
    // A new list may have come since he was asked. He has one of each type.
    chosenTypes[personKey(row)] = certificate.IdentityType
    for (const record of [row, chosenAs(row)]) {
      const place = record?.IdentityInfos?.findIndex(({ IdentityType }) => IdentityType === certificate.IdentityType) ?? -1
      if (place >= 0) record!.IdentityIndex = place
    }
  }

  const { choose } = chooseMixin<void>(() => {
    const people = selection.value.map(record => ({ ...withCertificate(record), isSelect: true }))
    chosenTravellers.give({ people, roomId: wanted?.roomId })
  })
  const { submit } = submitMixin()
  async function confirm() {
    if (!selection.value.length) return Toast('请至少选择一个常用旅客')
    if (!selection.value.some(isOutdated) || (await submit(newest.settled) && await newest.demand())) choose()
  }

  /** Without a row, adds a traveller. */
  function edit(row?: PassengerRecord) {
    isArriving = true
    const prefilled = row && !row.Id && (isHotel || state.tabType === internal) ? row : undefined
    beginTrip({ bookingMethod: purpose() }, () => navigateTo('/pages/common2.0/passenger/PassengerEdit', {
      productType: isFlight ? flight : productType,
      passengerId: row?.Id ?? 0,
      name: prefilled?.Name || prefilled?.CustomerName,
      memberId: row?.CustomerId,
      englishName: isInternational ? prefilled?.englishName : '',
      phone: row?.Phone,
      tabType: state.tabType,
      isInternational: generation.sendsTrip ? undefined : Number(isInternational),
    }))
  }

  async function remove({ Id }: PassengerRecord) {
    const confirm = await agrees('确认删除该常旅信息？', '删除', '点错了')
    const params = { PassengerIds: [Id], IsTravelBussiness: purpose() }
    if (!confirm || !await submit(() => $request({ apiName: DeletePassenger, params }), '删除中...')) return
    Toast('删除成功')
    await travellers.reloadWithout(row => isSameId(row.Id, Id))
  }

  return reactive({
    ...travellers,
    ...toRefs(state),
    isBooking,
    noun: nouns[productType] ?? '旅客',
    tabs,
    emptyText,
    isInternalTab: computed(() => state.tabType === internal),
    canSearch: computed(() => !generation.heedsRoles || !settings.ProcessInstanceId || common.travelBillCanChange),
    certificateTips: generation.heedsRoles && isFlight ? wanted?.condition?.VerificationTips : '',
    /** For a chosen traveller the selection knows. */
    certificateOf: (row: PassengerRecord) => certificateOf({ ...row, IdentityIndex: (chosenAs(row) ?? row).IdentityIndex }),
    mayOpenTab,
    openTab,
    tick,
    chooseCertificate,
    confirm,
    edit,
    remove,
  })
}

export type PassengerSelect = ReturnType<typeof passengerSelectMixin>
