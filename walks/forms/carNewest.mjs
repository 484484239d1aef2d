import { applications, costs, department, same, sum } from '../compare.mjs'
import { clean, controlsIn, isVisible, readPage, textOf } from '../page.mjs'

/** What an order says for each chip, as type and scene. */
export const kinds = { 出差: [1, 1], 工作地: [1, 2], 加班: [2, 0], 临时: [3, 0], 因私: [100, 0] }
const asCar = ({ carType, supplier }) => ({ name: `${carType} ${supplier}` })
export const namesOf = cars => cars.map(({ name }) => name).sort()
const highest = cars => Math.max(...cars.map(({ price }) => price))
const call = /^(呼叫|预约) ?\d* ?(种车型)?$/

const isPin = marker => isVisible(marker) && marker.querySelector('button.tappable span.truncate')
const pinsOn = page => [...page.querySelectorAll('[data-marker]')].filter(isPin)
  .map(pin => ({ name: textOf(pin.querySelector('span.truncate')), at: pin.dataset.marker }))

/** Those without a price are called on a partner's page. */
export const carsOn = page => [...page.querySelectorAll('section[aria-label]')].filter(isVisible).flatMap(section =>
  [...section.querySelectorAll('[role=checkbox][aria-checked=true]')].filter(car => car.querySelector('b.num')).map(car => ({
    name: `${section.getAttribute('aria-label')} ${textOf(car.querySelector('.truncate'))}`,
    price: Number(clean(car.querySelector('b.num').textContent)),
  })))

export async function dragMap(hand, random) {
  const { map } = hand.page().querySelector('[aria-label=地图]') ?? {}
  map?.drag(map.center().map(degrees => +(degrees + (random.next() - 0.5) / 80).toFixed(6)))
}

/** The newest car page. Its travel information lies in a popup, which is read before the tap. */
export default {
  member: ['traveller', 'consultant', 'pointsSaver', 'director', 'applicant', 'voyager', 'commuter', 'privileged', 'marketer', 'clerk'],
  open: ['/pages/product3.0/car/index/index'],
  page: 'pages/product3.0/car/index/index',
  search: ['陆家嘴', '虹桥', '外滩', '国际中心', '火车站'],
  submit: call,
  sends: 'SubmitOrderNew',
  but: /滴滴|^上海$|清空/,
  taps: [[4, /^(出差|工作地|加班|临时|因私)/], [3, /完善差旅信息|现在出发|^\d\d-\d\d \d\d:\d\d/]],
  more: [[1, dragMap]],

  /** With each new list, the prices are others. */
  onCall({ path, result }, subject, world, random) {
    if (!path.endsWith('QueryPrice')) return
    const change = 0.8 + random.next() * 0.6
    for (const offer of (result.data?.PriceList ?? []).flatMap(({ CarPriceList }) => CarPriceList).filter(({ CarPrice }) => CarPrice)) {
      offer.CarPrice = subject('cars/prices').quoteOf(world, offer.PriceMark).price = +(offer.CarPrice * change).toFixed(1)
    }
  },

  async look(hand, page) {
    const place = hand.find(/您的目的地/)
    if (place) await hand.tap(place)
    if (place || !hand.find(call)) return false
    const information = hand.find(/完善差旅信息/)
    if (information) await hand.tap(information)
    const { kind, element } = hand.layer()
    const { rows, ...read } = kind === 'popup' ? readPage(element) : { rows: {} }
    // Until all rows have come, they are grey.
    const isAsking = read.isAsking || !!element.querySelector('[role=status]')
    if (kind === 'popup') await hand.tap(hand.find(/^确认$/))
    const bar = hand.find(call)?.parentElement.parentElement.firstElementChild
    if (!bar) return false
    const [time, phone] = controlsIn(bar).map(textOf)
    const [from, to] = pinsOn(page)
    return { rows, isAsking, time, phone, from, to, cars: carsOn(page) }
  },

  compare(shown, sent, world) {
    const { quoteOf } = world.subject('cars/prices')
    const quotes = sent.CarCreateList.map(({ PriceMark }) => quoteOf(world.world, PriceMark))
    const priced = world.calls.find(({ result }) => result?.data?.PriceList?.some(({ CarPriceList }) =>
      CarPriceList.some(({ PriceMark }) => PriceMark === sent.CarCreateList[0]?.PriceMark)))
    const chip = shown.chosen.用车类型
    const kind = kinds[chip]
    const isPrivate = chip === '因私'
    return [
      same('start', shown.from?.name, sent.StartName),
      same('destination', shown.to?.name, sent.EndName),
      same('start on the map', shown.from?.at, quotes[0]?.from.join()),
      same('destination on the map', shown.to?.at, quotes[0]?.to.join()),
      same('time', /现在/.test(shown.time) ? '' : shown.time, (sent.UseTime ?? '').slice(5)),
      same('contact', world.member.person.name, sent.ContacterInfo?.Name),
      same('contact phone', shown.phone, sent.ContacterInfo?.Phone),
      kind ? same('use type', kind, [sent.TravelStandardType, sent.SceneType]) : [],
      kind ? same('business', Number(!isPrivate), sent.IsTravelBussiness) : [],
      /车型由/.test(shown.agreed) ? [] : same('cars', namesOf(shown.cars), namesOf(quotes.map(asCar))),
      /车费由/.test(shown.agreed) ? [] : sum('highest fare', highest(shown.cars), highest(quotes)),
      same('price key', priced?.result.data.UnitedPricekey, sent.UnitedPricekey),
      same('time of the prices', priced?.params.UseTime, sent.UseTime),
      same('application of the prices', priced?.params.ExternalBusinessOrderId, sent.ExternalBusinessOrderIds?.[0]),
      isPrivate
        ? []
        : [
            department(shown, sent.DepartmentId, world),
            applications(shown, sent.ExternalBusinessOrderIds, world),
            costs(shown, sent.CostCenterListV2),
            shown.isAsking ? [] : same('reason', shown.rows.用车事由, sent.Reason),
            same('reason of the change', shown.rows.行程变更, sent.TravelChangeReason),
          ].flat(),
    ]
  },
}
