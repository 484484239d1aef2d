// Another enterprise for each walk: its switches, what it pays by, how its service writes what is empty, and how much there is of what.
import { service } from './phone.mjs'
import { randomOf } from './random.mjs'

const switches = [36, 44, 57, 73, 78, 110, 124, 141, 143, 144, 153, 168, 171, 188]
/** Of these, the mere presence counts. */
const presences = [23, 152, 155, 156, 185, 187, 190, 191, 192, 193, 196, 197, 198]

/** Lists that may have one entry. Those with a general name are told by their call. */
const shortLists = `
  BreakRuleReasonInfos CarPriceList CarSceneList ChangeReasonList CollectionInfoList CouponList CreditCards DepartmentList FlightList
  GetCostTypeList/List GetProjectAttributionList/List GetReceiptAccountList/List HotelList IdentityInfos IdentityList InsuranceInfoList
  LastArrivalDateTimeList PassengerStuffList PayEnterpriseInfoList PayTypeList PayTypeOptionsForExcessAmount Pois PolicyInfos PriceList
  ProcessInstanceList ProjectList PurposeOptions ReceiptAccountInfoList RecommendChoiceList RecommendPointList RegulationList Rooms
  SeatItems SubSeatInfos SupplierTypeInfos TicketList TicketModes TicketNotices TrainConfirmInfoList TrainList UrgentOptions UseTypeList
  belongInfos`.trim().split(/\s+/)
/** Lists that may be empty. */
const emptyLists = `
  BaggageAllowanceList CarList CarSceneList ChangeReasonList CostCenterList CouponList DisplayTag DistanceTextList FacilityList Gifts
  HotCityList HotelLabels IncrementInfos InsureNotes LastArrivalDateTimeList LastOrderCustomers LastPassengerList NewLeftSeatTagList
  NewMiddleSeatTagList NewSeatTagList Notifiers PolicyTags ProjectList RankList RecommendChoiceList RecommendPointList
  RecommendSpecialTags RecommendTags RoomImageUrls RuleInfos SeatInfoList SeatTagList ServiceNotices SpecialFilters SpecialTags
  TicketNotices TopspeedTicketDesc TrainConfirmInfoList TrainRecommendList TravelNotifiers TravelerCostCenterList UpRoomTags belongInfos
  queryEnterpriseBelong/items`.trim().split(/\s+/)
/** Numbers that may come as texts. */
const texts = ['MinPrice', 'TravelStandardCashBackPrice', 'GroupCouponPrice', 'PayAmount', 'NightNum', 'deductTypes', 'HotelId', 'Key']

const asText = value => typeof value === 'number' ? String(value) : Array.isArray(value) ? value.map(asText) : value

/** Ids whose names don't say so, in requests. */
const sentIds = ['CostType', 'FeeType', 'PaymentPurpose', 'Urgency', 'consumeReason']

const each = (value, change) => Array.isArray(value) ? value.map(change) : change(value)

/** In a third of the walks, half of the calls write ids as texts that are numbers elsewhere. Sent back, they are numbers to the service. */
function idsOf(random) {
  const isOn = random.is(1 / 3)
  const isId = name => isOn && /ids?$/i.test(name)
  const calls = new Map()
  const numbers = new Map()
  /** Fields and ids that the service itself writes as texts, and fields that it writes as numbers. */
  const [texts, numberFields] = [new Set(), new Set()]

  function written(name, value, path) {
    if (!isId(name)) return value
    if (!calls.has(path)) calls.set(path, random.is(0.5))
    return each(value, (id) => {
      if (typeof id === 'string') texts.add(name).add(id)
      if (typeof id !== 'number') return id
      numberFields.add(name)
      numbers.set(String(id), id)
      return calls.get(path) ? String(id) : id
    })
  }
  /** Some go back under other names. What stands for two records is that of the field's own kind. */
  const isKnown = (name, id) => (isId(name) || sentIds.includes(name)) && (!texts.has(id) || (numberFields.has(name) && !texts.has(name)))
  /** The service knows the record itself again. */
  function read(params, field) {
    for (const [key, value] of Object.entries(params)) {
      const name = field ?? key
      if (value && typeof value === 'object') read(value, Array.isArray(value) ? key : undefined)
      else if (isOn && typeof value === 'string' && isKnown(name, value)) params[key] = numbers.get(value) ?? value
    }
    return params
  }
  return { written, read, told: isOn ? 'text ids' : '' }
}

/** Gives a record and an ID card to colleagues without any. */
function completeStaff(staff) {
  const card = staff[0].IdentityInfos.find(({ IdentityType }) => IdentityType === 1)
  for (const [index, colleague] of staff.entries()) {
    if (colleague.IdentityInfos.length) continue
    const Id = 1001 + index
    const own = { ...card, IdentityId: Id * 10 + 1, IdentityNo: `${card.IdentityNo.slice(0, 14)}${Id}` }
    Object.assign(colleague, { Id, IdentityInfos: [own] })
  }
}

/** Lists named in `whole` lose no entries. */
export function variationOf(seed, whole = []) {
  const random = randomOf(seed * 31 + 7)
  const manner = random.of(['kept', 'null', 'absent'])
  const some = (names, share) => names.filter(name => random.is(share) && !whole.includes(name))
  const lengths = Object.fromEntries([...some(shortLists, 0.1).map(name => [name, 1]), ...some(emptyLists, 0.05).map(name => [name, 0])])
  /** Half of the walks meet entries that lack a list of their own. */
  const gaps = random.is(0.5) ? service.gapsOf(`walk ${seed}`) : undefined
  const asTexts = random.is(0.4) ? texts : []
  const ids = idsOf(randomOf(seed * 17 + 3))
  const told = [...Object.entries(lengths).map(one => one.join(':')), gaps ? 'gaps' : '', asTexts.length ? 'texts' : '', ids.told]

  const varied = (reply, path) => JSON.stringify(reply, (name, value) => {
    if (Array.isArray(value)) value = value.slice(0, lengths[name] ?? lengths[`${path.split('/').at(-1)}/${name}`])
    return ids.written(name, asTexts.includes(name) ? asText(value) : value, path)
  })
  const write = (reply, path) => service.written(JSON.parse(varied(reply, path)), manner, gaps)

  // Whoever books for a colleague without a certificate is only refused.
  const isComplete = randomOf(seed * 13 + 5).is(0.8)
  let isVaried = false
  /** A person's accounts may share an enterprise. */
  function vary(subject, world, { enterprise, customer: { PermittedBook } }) {
    if (isComplete) completeStaff(subject('travellers/travellers').staffOf(world, enterprise))
    if (isVaried) return
    isVaried = true
    const { configs, index, points } = enterprise
    // An enterprise whose finance system asks for a project has one.
    if (configs[64] === '1') lengths.ProjectList ||= undefined
    for (const code of some(switches, 0.25)) configs[code] = configs[code] === '1' ? '0' : '1'
    for (const code of some(presences, 0.15)) {
      if (code in configs) delete configs[code]
      else configs[code] = '1'
    }
    if (random.is(0.2)) configs[36] = random.of(['1', '2', '1,2', '2,1'])
    if (random.is(0.3)) configs[19] = random.of(['2', '3', '2,3', '3,2'])
    if (random.is(0.3)) configs[150] = random.of(['1', '2', '1,2', '0'])
    if (random.is(0.3)) index.DebitType = random.of([1, 2, 3])
    if (random.is(0.2)) index.IsCanValidateBill = !index.IsCanValidateBill
    if (random.is(0.2)) Object.assign(points, random.of([
      { IsOpenBonusPoints: 0, BonusPointsEnterpriseStatus: 0, BonusPointsUseCarLimited: 0, IsOpenBounusMall: false },
      { IsOpenBonusPoints: 1, BonusPointsEnterpriseStatus: 4, BonusPointsUseCarLimited: 500, IsOpenBounusMall: true },
      { IsOpenBonusPoints: 1, BonusPointsEnterpriseStatus: 2, BonusPointsUseCarLimited: 0, IsOpenBounusMall: false },
    ]))
    if (random.is(0.15)) PermittedBook.NeedTravelForm = random.of([0, 1])
    if (random.is(0.1)) PermittedBook.IsNeedTravelBusinessOrderBefore = 1
    told.push(JSON.stringify({ configs, debit: index.DebitType, validates: index.IsCanValidateBill, points: points.IsOpenBonusPoints }),
      `needs ${PermittedBook.NeedTravelForm}`)
  }
  return { manner, vary, read: ids.read, write, told }
}
