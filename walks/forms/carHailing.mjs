import { dayIn } from '../clock.mjs'
import { same } from '../compare.mjs'
import { clean, controlsIn, labelOf, textOf } from '../page.mjs'
import { finishRides } from './carLine.mjs'
import newest, { carsOn, dragMap, namesOf } from './carNewest.mjs'

const terms = [
  { CarUseType: 3 }, { CarUseType: 1, SceneType: 1 }, { CarUseType: 1, SceneType: 2 }, { CarUseType: 2 },
  { IsTravelBussiness: 0, PayerType: 1, CarUseType: 0 },
]
const starts = [['梧桐路613号', '121.4751,31.2309'], ['人民广场', '121.4737,31.2304']]
const ends = [['陆家嘴', '121.502,31.24'], ['张江', '121.6,31.2'], ['虹桥枢纽', '121.321,31.197'], ['滴水湖', '121.93,30.9']]

const two = number => number.padStart(2, '0')

/** What the last form has put together, the applications that it could name, and the rides that have been ordered since. */
let handed, applications, ordered
/** The places and the time that he has chosen on the web page itself. */
let wishes = {}
/** Both in the tab that doesn't show. */
let behind
/** What he has agreed to lose by cancelling which ride. */
let agreements

export function begin(terms) {
  handed = terms
  wishes = {}
}

/** A ride as the older forms hand it over: with its way, or for the page to ask for that. Or one that was ordered before. */
function openWithRide(random, { changeSettings, GetSettings }) {
  if (ordered.length && random.is(0.3)) {
    begin(random.of(ordered))
    return `/pages/car/index/index?orderNo=${handed.no}`
  }
  const { MemberInfo: { MemberId } } = GetSettings()
  const ContacterInfo = { Name: '季禾', Phone: `139${10_000_000 + random.below(80_000_000)}` }
  begin({ ContacterInfo, IsTravelBussiness: 1, PayerType: 0, Reason: '赶飞机', DepartmentId: 11, ...random.of(terms) })
  const his = applications.filter(({ travellers: [{ CustomerId }] }) => CustomerId === MemberId)
  if (handed.IsTravelBussiness && random.is(0.5)) handed.ExternalBusinessOrderIds = [random.of(his).no]
  const placeFrom = list => ([Name, Location] = random.of(list)) => ({ Regeocode: { Name, Location } })
  const city = { CityName: '上海', CityCode: '321' }
  const carInfo = {
    startPlaceInfo: placeFrom(starts)(), endPlaceInfo: placeFrom(ends)(), startPlaceCityInfo: city, endPlaceCityInfo: city,
    carUseTimeInfo: { timeVal: random.is(0.3) ? `${dayIn(1)} 09:30` : '' },
  }
  const way = random.is(0.3) ? { carInfo } : { picksPlaces: random.is(0.8) }
  changeSettings({ ride: { MemberId, tcCarParams: handed, ...way } })
  return '/pages/car/index/index'
}

/** After a tap: what he has chosen in a sheet, or agreed to. */
function noteWish(control) {
  const question = control.closest('.kit-modal')
  // In the app's own pages he may have found another one, and cancels it unasked while that is free.
  const isHere = control.ownerDocument.querySelector('#app.kit-page')
  if (question && /^(确定取消|取消订单|重新下单)$/.test(labelOf(control))) {
    agreements.push({ no: isHere && handed.no, text: textOf(question).replaceAll(' ', '') })
  }
  if (!isHere && labelOf(control) === '取消用车') agreements.push({ text: '' })
  if (question) return
  const sheet = control.closest('[aria-modal=true]')
  if (sheet?.isConnected === false && sheet.getAttribute('aria-label') === '选择用车时间') {
    const [day, hour, minute] = sheet.querySelectorAll('[aria-selected=true]').map(option => textOf(option).match(/\d+/g))
    if (/确定/.test(labelOf(control))) wishes.time = minute ? `${day.map(two).join('-')} ${hour}:${minute}` : ''
  }
  else if (sheet?.isConnected === false && control.querySelector('span span')) {
    const name = control.querySelectorAll('span span').filter(piece => !piece.hasClass('block')).map(textOf).join('')
    wishes[/上车/.test(sheet.querySelector('input').placeholder) ? 'start' : 'end'] = name
  }
  // Where the map then stands, he reads.
  else if (!sheet && !/上车$|目的地/.test(labelOf(control))) wishes.start = undefined
}

async function drag(hand, random) {
  wishes.start = undefined
  await dragMap(hand, random)
}

async function goBack(hand) {
  const button = hand.find(/^返回/)
  if (button) await hand.tap(button)
}

/** The web page that orders what the older forms have put together. */
export default {
  webPage: 'tc_car',
  prepare(subject, world) {
    ordered = []
    agreements = []
    behind = { wishes: {} }
    handed = undefined
    finishRides(subject, world)
    applications = subject('applications/applications').applicationsOf(world).filter(({ state }) => state === 'approved')
  },
  member: newest.member,
  open: [openWithRide],
  page: 'pages/car/index/index',
  search: newest.search,
  submit: /^立即(打车|预约)$/,
  sends: newest.sends,
  but: /^返回|^上海$|^清除|客服|司机/,
  taps: [[4, /目的地|上车$/], [2, /变更原因|现在出发|时 \d/]],
  more: [[1, drag], [1, goBack], [0.5, hand => hand.useHistory('back')]],

  onTap: noteWish,
  onTab: () => void ([{ handed, wishes }, behind] = [behind, { handed, wishes }]),

  /** With each new list, the prices are others. */
  onCall({ path, result }, subject, world, random) {
    if (!path.endsWith('QueryPrice')) return
    const change = 0.8 + random.next() * 0.6
    for (const offer of (result.data?.PriceList ?? []).flatMap(({ CarPriceList }) => CarPriceList)) {
      for (const name of ['CarPrice', 'CarMaxPrice']) offer[name] = +(offer[name] * change).toFixed(1)
      subject('cars/prices').quoteOf(world, offer.PriceMark).price = offer.CarPrice
    }
  },

  look(hand, page) {
    const button = hand.find(this.submit)
    if (!button) return
    const pins = [...page.querySelectorAll('[data-marker]')].filter(pin => pin.querySelector('span.line-clamp-2'))
    const [from, to] = pins.map(pin => ({ name: textOf(pin), at: pin.dataset.marker }))
    const insurance = page.querySelectorAll('[role=checkbox][aria-checked=true]').some(box => /份$/.test(textOf(box)))
    const reason = controlsIn(page).find(control => /^行程变更原因/.test(labelOf(control)))
    const fare = clean(button.parentElement.querySelector('b.num')?.textContent)
    return {
      handed, wishes: { ...wishes }, from, to, cars: carsOn(page), insurance, fare,
      reason: reason && textOf(reason.querySelector('span')), isReserved: /预约/.test(labelOf(button)),
    }
  },

  /** He goes on after an order: waits, cancels it, and calls another car. */
  orders: 3,

  /** He has agreed to each cancellation, and to its fee. */
  judge({ path, params: { OrderSerialNo }, result }, world, subject) {
    if (!path.endsWith('CancelOrder') || !result.data?.Status) return []
    const { lines: [fee] } = subject('orders/orders').ordersOf(world).find(({ no }) => no === OrderSerialNo)
    const agreed = agreements.findLast(({ no }) => !no || no === OrderSerialNo)?.text
    const isAgreed = agreed !== undefined && (!fee || agreed.includes(`${fee.price}元`))
    return isAgreed ? [] : same('cancellation', agreed, [OrderSerialNo, fee?.price])
  },

  /** The page knows how the last ride stands. */
  atEnd(hand, world, subject) {
    const order = subject('orders/orders').ordersOf(world).find(({ no }) => no === handed?.no)
    const { kind, element } = hand.layer()
    if (hand.route() !== this.page || kind !== 'page' || !order || order.state === 'cancelled') return []
    const text = textOf(element.querySelector('h1'))
    const { title } = subject('orders/products').statusOf(order)
    return text.includes(title) ? [] : same(`ride ${order.no}`, text, title)
  },

  compare(shown, sent, context) {
    const { handed } = shown
    return [
      this.compareWay(shown, sent, context),
      same('contact phone', handed.ContacterInfo.Phone, sent.ContacterInfo?.Phone),
      ['PayerType', 'IsTravelBussiness', 'DepartmentId', 'Reason'].map(name => same(name, handed[name], sent[name])),
      same('application', handed.ExternalBusinessOrderIds, sent.ExternalBusinessOrderIds),
      same('use type', [handed.CarUseType, handed.SceneType ?? 0], [sent.TravelStandardType, sent.SceneType]),
    ].flat(2)
  },

  /** What is chosen on the page itself. */
  compareWay(shown, sent, { world, calls, subject, order }) {
    const { handed, wishes } = shown
    // He is told of one without a reply, which the page then doesn't know.
    const isKnown = order && !/lost/.test(calls.findLast(({ path }) => path.endsWith(this.sends)).fate)
    // Ordered anew, it has two numbers.
    if (isKnown) ordered.push(Object.assign(handed, { no: order.no }))
    const { quoteOf } = subject('cars/prices')
    const quotes = sent.CarCreateList.map(({ PriceMark }) => quoteOf(world, PriceMark))
    const highest = Math.max(...sent.CarCreateList.map(({ MaxPrice }) => MaxPrice))
    // A station's name goes on with that of its set point.
    const wished = (side, name) => !wishes[side] || name.startsWith(wishes[side]) ? [] : same(`chosen ${side}`, wishes[side], name)
    const priced = calls.find(({ result }) => result?.data?.UnitedPricekey === sent.UnitedPricekey)
    return [
      same('start', shown.from?.name, sent.StartName),
      wished('start', sent.StartName),
      wished('end', sent.EndName),
      // Cars stop there only at set points.
      [sent.StartName, sent.EndName].map(name => /(机场|虹桥站)$/.test(name) ? same('set point', '', name) : []),
      !wishes.time || !sent.UseTime ? [] : same('chosen time', wishes.time, sent.UseTime.slice(5)),
      same('destination', shown.to?.name, sent.EndName),
      same('start on the map', shown.from?.at, quotes[0]?.from.join()),
      same('destination on the map', shown.to?.at, quotes[0]?.to.join()),
      same('appointment', shown.isReserved, !!sent.UseTime),
      same('time of the prices', priced?.params.UseTime, sent.UseTime),
      same('cars', namesOf(shown.cars), namesOf(quotes.map(({ carType, supplier }) => ({ name: `${carType} ${supplier}` })))),
      same('highest fare', Number(shown.fare.split('~').at(-1)), Math.round((highest + (sent.IsBuyInsurance ? 2 : 0)) * 100) / 100),
      same('insurance', shown.insurance, !!sent.IsBuyInsurance),
      same('reason of the change', shown.reason, sent.TravelChangeReason),
    ].flat(2)
  },
}
