// Steps from one page to the next: what stands there at the tap is what the next page shows, and has asked for.
import { dayIn, pass } from './clock.mjs'
import { days, same, stands, sum, trainNo } from './compare.mjs'
import { layerOf, textOf } from './page.mjs'

/** Of a strip of days, only the chosen one. */
function readText(page) {
  const others = [...page.querySelectorAll('[aria-pressed=false]')].map(day => textOf(day)).filter(text => /\d\d-\d\d/.test(text))
  return others.reduce((text, day) => text.replace(day, ''), textOf(page)).replaceAll('￥ ', '￥')
}

/** The part of the page around a control that tells what the control is for. */
function partAround(control, pattern) {
  let part = control
  while (part?.nodeType === 1 && !pattern.test(textOf(part))) part = part.parentElement
  return part?.nodeType === 1 ? part : undefined
}
function around(control, pattern) {
  const part = partAround(control, pattern)
  return part ? readText(part) : ''
}

/** To one of the `pages`: under the end of its route stands what it asks for. `subject`: what stands around the button. */
const stepTo = (pages, subject) => ({
  sends: 'none',
  orders: 5,
  isPatient: true,
  member: ['traveller', 'applicant', 'voyager', 'commuter', 'marketer', 'director'],
  search: ['上海', '北京', '虹桥', '如家', '东京'],
  look(hand, page, random) {
    const button = random.of(hand.matching(this.submit))
    const purpose = [...page.querySelectorAll('[role=tab][aria-selected=true]')].map(textOf).find(text => /^因[公私]/.test(text))
    const seen = { purpose, text: around(button, subject), page: { text: readText(hand.page()) }, trip: { ...hand.trip() } }
    return button ? { button, ...seen } : false
  },
  handedOver({ kit }, { run, calls }) {
    const { id, route, matter } = kit.currentPage() ?? {}
    const { kind, element } = layerOf(run.window.document)
    const [, asks] = Object.entries(pages).find(([page]) => route?.endsWith(page)) ?? []
    const asked = calls.filter(({ path, pages }) => asks?.test(path) && pages.at(-1)?.id === id)
    if (kind !== 'page' || !asked.length || asked.some(({ isOver }) => !isOver) || !asked.at(-1).fate.endsWith('ms')) return
    const text = readText(element)
    if (text.includes('没有加载出来')) return
    return { params: asked.at(-1).params, call: calls.indexOf(asked.at(-1)), route, text, trip: { ...matter } }
  },
})

const purpose = ({ trip: before, purpose }, { params, trip, route }) => [
  purpose ? same('purpose', purpose.startsWith('因公'), before.bookingMethod === 1) : [],
  same('purpose of the next page', before.bookingMethod, trip.bookingMethod),
  // The first generation's order forms ask as for a business trip.
  /^pages\/(flight|train)\/writeOrder/.test(route) ? [] : same('purpose', before.bookingMethod, params.IsTravelBussiness),
].flat()

/** Nothing is searched under an application that no row has shown. */
function application({ text }, { trip: { ProcessInstanceId: id } }, { world, subject }) {
  if (!id) return []
  return stands('application', { text }, subject('applications/applications').applicationWithId(world, id)?.reason ?? id)
}

function passedOn(shown, next) {
  const [before, now] = [shown, next].map(({ trip }) => trip.ProcessInstanceId)
  // An order that has gone through late takes its application with it, and the form says so.
  const isTaken = !now && next.text.includes('请选择出差申请单')
  return [purpose(shown, next), isTaken ? [] : same('application', before, now)].flat()
}

/** On a rate's card, before the company's discount. */
function priceOf(text) {
  const [, discount = 0] = /企业立减 优惠￥([\d.]+)/.exec(text) ?? []
  const prices = [...text.replace(/(省|优惠|奖励)￥[\d.]+/g, '').matchAll(/￥([\d.]+)/g)].map(([, price]) => Number(price))
  // It may be more than the room costs.
  return prices.at(-1) ? prices.at(-1) + Number(discount) : prices[0]
}
/** A folded page names no arrival yet. */
const timesAndPrice = ({ text }, page) => text.match(/\d\d:\d\d|￥\d+/g).slice(0, 3)
  .filter((_, place) => place !== 1 || !/展开详情/.test(page?.text))
const lowest = text => [...text.matchAll(/￥([\d.]+) 起/g)].map(([, price]) => Number(price)).sort((a, b) => a - b)[0]

/** What the page of a flight or hotel says of it, once that has come. */
const headOf = ({ page, awaited }) =>
  /没有加载/.test(page.text) || awaited.some(call => /SegmentsInfos|GetHotelDetail/.test(call)) ? [] : [page]

/**
 * `search`: a search form, against what the list asks for. `list`: a list, against the same. `row`: a row, against the page that it opens.
 * `choice`: a room or a ticket on that page, against the order form.
 */
const products = {
  hotel: {
    search(shown, { params: { DestCode, ArrivalDate, DepartureDate, FilterList }, ...list }, { subject }) {
      const [, keyword] = /离 \S+ (.+?) (?:清空关键词 )?(?:地图|列表)/.exec(list.text) ?? []
      const isAny = /关键[词字] ?\/ ?位置/.test(shown.text)
      const hasStars = /价格\/.级|酒店钻级/.test(shown.text)
      return [
        // Where none is chosen, it is the one where he is.
        /选择(入住)?城市|目的地/.test(shown.text) ? [] : stands('town', shown, subject('hotels/hotels').townOf(DestCode).name),
        days(shown, ArrivalDate, DepartureDate),
        keyword && !isAny ? stands('keyword', shown, keyword) : [],
        // Prices, stars and the rule of a reward are no keywords, nor is the place where he is.
        same('keyword', !isAny, FilterList.some(id => /^(?!8|9|13|18)\d+_/.test(id))),
        hasStars ? same('stars', false, FilterList.some(id => /^[89]_/.test(id))) : [],
      ]
    },
    list: (list, { DestCode, ArrivalDate, DepartureDate }, { subject }) =>
      [stands('town on the list', list, subject('hotels/hotels').townOf(DestCode).name), days(list, ArrivalDate, DepartureDate)],
    row(shown, { params, ...hotel }, { subject }) {
      const name = subject('hotels/hotels').hotelWithId(params.HotelId)?.name ?? params.HotelId
      return [
        stands('hotel', shown, name),
        stands('hotel on its page', hotel, name),
        // The list may want a breakfast.
        // The page may show only rooms with the beds of a recommended rate, or for all people.
        /大床房 双床房 |间·([2-9]|\d\d)人/.test(hotel.text) ? [] : sum('lowest price', lowest(shown.text), lowest(hotel.text)),
        [shown.page, hotel].map(page => days(page, params.ArrivalDate, params.DepartureDate)),
      ]
    },
    choice(shown, { params, ...form }, { world, member, subject }) {
      const { ArrivalDate, DepartureDate, PolicyPriceInfo: { PolicyId, UnitPrice } } = params
      const quote = subject('hotels/quotes').quoteWithId(world, member, PolicyId, { ArrivalDate, DepartureDate })
      return [
        [...headOf(shown), form].map(page => [stands('hotel', page, quote?.hotel.name), days(page, ArrivalDate, DepartureDate)]),
        /企业立减(?! 优惠)/.test(shown.text) || /可升级/.test(shown.agreed)
          ? []
          // Beside a reduction, the coupon counts as part of it.
          : same('price', priceOf(shown.text), UnitPrice - (/企业立减/.test(shown.text) ? 0 : quote?.rate.memberCoupon ?? 0)),
        stands('room', form, quote?.room.name ?? PolicyId),
      ]
    },
  },

  flight: {
    search: (shown, { params: { DepartDate, DepartAirportName, ArriveAirportName, ...abroad } }) => [
      stands('airport', shown, DepartAirportName ?? abroad.departAirportName, ArriveAirportName ?? abroad.arriveAirportName),
      days(shown, DepartDate ?? abroad.departDate, ...abroad.returnDate ? [abroad.returnDate] : []),
    ],
    list(list, { DepartCityId, ArriveCityId, DepartDate, ...abroad }, { subject }) {
      const { flightCities } = subject('cities/flightCities')
      const way = [DepartCityId ?? abroad.departCityId, ArriveCityId ?? abroad.arriveCityId]
        .map(id => flightCities.find(city => city.id === Number(id))?.name ?? id)
      const shown = list.text.match(RegExp(way.join('|'), 'g'))?.slice(0, 2)
      return [same('way on the list', shown, way), days(list, DepartDate ?? abroad.departDate)]
    },
    row(shown, { params: { FlightNo, FlightNoList, DepartDate, ReturnDate, RedisKey }, ...flight }) {
      // A connection names only the companies.
      const numbers = / \d?转/.test(shown.text) ? [] : FlightNoList?.map(flight => flight.FlightNo) ?? [FlightNo]
      return [
        // The list may leave out the numbers.
        FlightNoList && !/[A-Z]\w\d{3}/.test(shown.text) ? [] : stands('flight', shown, ...numbers),
        // The way back lies behind a tab.
        stands('flight on its page', flight, ...ReturnDate ? numbers.slice(0, 1) : numbers, ...timesAndPrice(shown, flight)),
        // The key of the search that has found it.
        stands('day of the list', { text: RedisKey }, DepartDate),
        [shown.page, flight].map(page => days(page, DepartDate)),
      ]
    },
    choice(shown, { params: { BackParams, ...params }, call, ...form }, { calls, world, subject }) {
      if (/最低价/.test(shown.agreed)) return []
      // "321-53:CA1520:2026-03-17:M", and abroad "321_3124_2026-03-19_:FM509:saver"
      const { PolicyId } = [BackParams, params, params.DepartParams].find(leg => leg?.PolicyId)
      const abroad = subject('flightsAbroad/offers').findOfferAbroad(world, { PolicyId })
      const text = abroad ? `${abroad.fare + abroad.tax}` : JSON.stringify(calls[call].result ?? {})
      const [, number] = PolicyId.split(':')
      const isLoading = calls.some(({ path, isOver }) => !isOver && path.endsWith('GetLastFlightOrderCustomer'))
      return [
        headOf(shown).map(page => stands('flight', page, /[_+]/.test(number) ? '' : number)),
        [...headOf(shown), ...isLoading ? [] : [form]].map(page => days(page, /\d{4}-\d\d-\d\d/.exec(PolicyId)[0])),
        stands('price', { text }, /￥(\d+)/.exec(shown.text)[1]),
      ]
    },
  },

  train: {
    search(shown, { params: { DepartStationCode, DepartStationList, ArriveStationCode, ArriveStationList, DepartDate } }, { subject }) {
      const placeOf = (code, stations) =>
        stations.find(name => name && name !== '不限') ?? subject('trains/trains').cityWithCode(code)?.name ?? code
      const way = [placeOf(DepartStationCode, DepartStationList), placeOf(ArriveStationCode, ArriveStationList)]
      return [same('way', shown.text.match(RegExp(way.join('|'), 'g'))?.slice(-2), way), days(shown, DepartDate)]
    },
    list: (list, { DepartDate }) => days(list, DepartDate),
    row: (shown, { params: { TrainId, DepartDate }, ...train }) => [
      stands('train', shown, trainNo(TrainId)),
      stands('train on its page', train, trainNo(TrainId), ...timesAndPrice(shown)),
      [shown.page, train].map(page => days(page, DepartDate.slice(0, 10))),
    ],
    choice: (shown, { params: { DepDate, TrainId, SeatName }, ...form }) => [
      [shown.page, form].map(page =>
        [days(page, DepDate.slice(0, 10)), stands('train', page, trainNo(TrainId), DepDate.slice(11), SeatName)]),
      stands('price', shown, RegExp(`${SeatName}: ￥(\\d+)`).exec(form.text)?.[1]),
    ],
  },
}
const productOf = route => Object.entries(products).find(([name]) => route.includes(name))[1]

const lists = {
  'hotel/list/list': /Hotel\/Search$/,
  'national_flight/list/list': /Flight\/GetFlightList$/,
  'national_flight/list/list_go_back': /Flight\/GetFlightList$/,
  'flight/list': /GetFlightListV2$/,
  'flight/list/list': /GetFlightListV2$/,
  'train/list': /GetTrainList$/,
  'train/list/list': /GetTrainList$/,
}

const lost = []
const leadsOut = /《|热线|客服|拨打|退出|切换|注销|企业$|公司/

/** Without the application and what is recommended, which may come late. */
const searched = text => text.replace(/^.*(出差单(，快速预订|未加载，点按重试)?|拜访|签署|布展|巡检|驻场) |^因公出行 因私出行 /, '').replace(/ 查 ?询.*/, '')

/** What he opens beside the search form, be it an order or a hotel of another town, leaves the form as it is. */
async function lookElsewhere(hand, random) {
  // An application is still to come, or to fill the search: where that was refused, once the form shows again.
  const isToFill = ({ path, isOver, fate }) => path.endsWith('GetTravelArea') && !(isOver && fate.endsWith('ms'))
  if (/正在加载出差单/.test(textOf(hand.page())) || hand.phone.calls.some(isToFill)) return
  const home = hand.trip()
  const form = () => partAround(hand.matching(/^查 ?询$/)[0], /\d\d月\d\d日/)
  const before = form()
  const ways = before ? hand.matching(/./).filter(control => !before.contains(control) && !leadsOut.test(textOf(control))) : []
  if (!ways.length) return
  const shown = readText(before)
  await hand.tap(random.of(ways))
  await pass(3000)
  const seen = []
  for (let step = 0; step < 14 && hand.trip() !== home; step++) {
    seen.push(hand.route())
    const offers = step < 8 && hand.layer().element ? hand.matching(/./).filter(control => !leadsOut.test(textOf(control))) : []
    if (offers.length && random.is(0.75)) await hand.tap(random.of(offers))
    else await hand.goBack()
    await pass(1500)
  }
  // A list has its search in common with the form.
  if (!seen.length || seen.some(page => /list$/.test(page)) || hand.trip() !== home || hand.layer().kind !== 'page' || !form()) return
  const [one, other] = [shown, readText(form())].map(searched).sort((a, b) => a.length - b.length)
  // Where no town is chosen, it becomes the one where he is.
  if (other.startsWith(one) || /选择入住城市|选择目的地/.test(shown)) return
  lost.push({ name: `form after ${[...new Set(seen)].join(' ')}`, shown, sent: readText(form()) })
}

/** From a search form to the list. */
export const search = {
  ...stepTo(lists, /\d\d月\d\d日/),
  submit: /^查 ?询$/,
  but: /^(常用|立即绑定|首页|出行管家|差旅标准|极速报销|商务卡|因私消费|外卖|用车|扫一扫|付款码)/,
  taps: [
    [4, /\d\d月\d\d日|^(上海|北京|广州|深圳|杭州|东京|香港|请选择.*|出发地|目的地)$/],
    [3, /出差单|关键[词字]/],
    [1, /^国[内际]|海外|^火车票|^机票|往返|单程|^酒店|高铁/],
  ],
  more: [[3, lookElsewhere]],
  atEnd: () => lost.splice(0),
  compare: (shown, next, world) => [
    purpose(shown, next),
    application(shown, next, world),
    productOf(next.route).list(next, next.params, world),
    // An application fills the search, even after the tap.
    shown.awaited.includes('GetTravelArea') ? [] : productOf(next.route).search(shown, next, world),
  ].flat(3),
}

/** Each time another trip, so that none is taken for that of another page or tab. */
function anew(settings, [first, ...taps]) {
  function open(random, { changeSettings, kit }) {
    const { depAddressData, arrAddressData, tapDepat, tapArrive, ...search } = settings(random)
    const way = [{ depAddressData, arrAddressData, tapDepat, tapArrive }]
    way.push({ depAddressData: arrAddressData, arrAddressData: depAddressData, tapDepat: tapArrive, tapArrive: tapDepat })
    const [DepartDateFlightJson, backDepartDateFlightJson] = [1 + random.below(8), 9 + random.below(3)]
      .map(days => ({ fulldate: dayIn(days) }))
    const days = { DepartDateFlightJson, backDepartDateFlightJson, DepartDateTrainJson: DepartDateFlightJson }
    changeSettings({ ...search, ...random.of(way), ...days })
    Object.assign(kit.currentPage().matter, random.of([{}, { bookingMethod: 0 }, { ProcessInstanceId: 'SQ20260003' }]))
    return typeof first === 'function' ? first(random) : first
  }
  return { settings, open: [open, ...taps] }
}

const looksAround = { but: /^(常用|立即绑定)/, taps: [[6, /^\S*房$/], [3, /\d\d-\d\d|^.\S+ [⇀-] \S+$/]] }

/** The rows are those of the place and the day that the list names. */
function listed({ page, asked, form }, world) {
  const [, asks] = Object.entries(lists).find(([list]) => form.route.endsWith(list))
  const query = world.calls.slice(0, asked).findLast(({ path, pages }) => asks.test(path) && pages.at(-1) === form)
  return productOf(form.route).list(page, query.params, world)
}

/** From a list to the page of a row. The order form is the one that is opened from there, `page` the list. */
export const rowOf = ({ settings, prepare, open: [list, submit] }, page) => ({
  ...stepTo({
    'hotel/detail/detail': /GetRoomList$|room-price$/,
    'national_flight/detail/detail': /GetNational(SegmentsInfos|FlightSeatList)$/,
    'flight/detail': /GetFlightSeatList$|GetSegmentsInfos$/,
    'flight/detail/detail': /GetFlightSeatList$|GetSegmentsInfos$/,
    'train/detail/index': /GetTrainDetail$/,
    'train/detail/detail': /GetTrainDetail$/,
  }, /￥|\d号/),
  ...looksAround, ...anew(settings, [list]), prepare, page, submit,
  compare: (shown, next, world) =>
    [passedOn(shown, next), listed(shown, world), productOf(next.route).row(shown, next, world)].flat(3),
})

/** From that page to the order form. */
export const choiceOf = ({ settings, prepare, open }, page) => ({
  ...stepTo({
    'hotel/writeOrder/writeOrder': /GetBookingPageInfos$/,
    'flight/writeOrder/writeOrder': /FlightOrderSubmitInfo$/,
    'flight/writeOrderDc/writeOrder': /FlightOrderSubmitInfo$/,
    'train/writeOrder/writeOrder': /GetTrainOrderSubmit$/,
  }, /￥/),
  ...looksAround, ...anew(settings, open.slice(0, -1)), prepare, page, submit: open.at(-1),
  compare: (shown, next, world) => [passedOn(shown, next), productOf(next.route).choice(shown, next, world)].flat(4),
})
