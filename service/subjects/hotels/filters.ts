import { abroadHotelGetHotelFilter } from '../../../src/common/endpoints/hotel/abroad'
import { type FilterItem, type HotelFilters, ScatteredGetHotelFilter } from '../../../src/common/endpoints/hotel/search'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { brandGroups, brands } from './brands'
import { hotelsIn, standardIn, townOf } from './hotels'
import { districtsIn, placesIn, type Town } from './places'
import { agreementsOf, freeCancel } from './rules'

const item = (Name: string, Value: string, Style: FilterItem['Style'] = ''): FilterItem => ({ Name, Value, Style, IsSelect: false })
const unrestricted = item('不限', '')

const items = (Name: string, List: FilterItem[]) => ({ Name, Level: 2 as const, List })
const places = (Name: string, kind: number, list: { id: number, name: string }[]) =>
  items(Name, [unrestricted, ...list.map(({ id, name }) => item(name, `${kind}_${id}`))])

export const hotBrands = brandGroups.flatMap(({ brands }) => brands.slice(0, 2))
const brandItems = (list: typeof brands) => list.map(({ id, name }) => item(name, `6_${id}`))

const facilities = {
  ...{ 101: '免费WiFi', 201: '宽带', 301: '停车场', 401: '接机服务', 501: '游泳池', 601: '会议室', 701: '餐厅', 801: '健身房' },
  ...{ 901: '班车接送', 1001: '外币兑换', 1011: '行李寄存', 2001: '洗衣房', 2002: '中文服务', 2003: '24小时前台', 2004: '无障碍客房' },
}

const everywhere: HotelFilters = {
  FilterBrandAll: items('品牌', [unrestricted, ...brandItems([...new Set([...hotBrands, ...brands])])]),
  FilterBrand: {
    Name: '品牌',
    Level: 3,
    List: [
      { Name: '热门品牌', List: [unrestricted, ...brandItems(hotBrands)] },
      ...brandGroups.map(({ id, name, brands }) =>
        ({ Name: name, List: [unrestricted, item(`全部${name}`, `6_${id}`, 'all'), ...brandItems(brands)] })),
    ],
  },
  FilterFacility: items('设施', [unrestricted, ...Object.entries(facilities).map(([code, name]) => item(name, `7_${code}`))]),
  FilterBreakfastsAndBedTypes: items('床型早餐', [
    ...['大床', '双床', '多床'].map((name, index) => item(name, `10_${index + 1}`, 'bed')),
    item('含早餐', '12_1', 'food'),
    item('含双早', '12_2', 'food'),
  ]),
  FilterPeoples: items('入住人数', [
    item('不限人数', '15_0', 'all'),
    ...[1, 2, 3].map(count => item(`${count}人`, `15_${count}`)),
    item('4人及以上', '15_4'),
  ]),
  FilterPrice: items('价格', [
    item('￥200以下', '9_0,200'),
    ...['200-300', '300-500', '500-800', '800-1500'].map(range => item(`￥${range}`, `9_${range.replace('-', ',')}`)),
    item('￥1500以上', '9_1500,1500'),
  ]),
}

function agreementsIn(town: Town): HotelFilters {
  const hotels = hotelsIn(town).filter(({ isAgreement }) => isAgreement)
  const known = new Set(hotels.flatMap(agreementsOf))
  const offered = (list: FilterItem[]) => list.filter(({ Value }) => known.has(Value.replace('16_', '')))
  const brandsOf = (list: typeof brands) => offered(list.map(({ id, name }) => item(name, `16_${id}`)))
  const groups = brandGroups.map(({ id, name, brands }) => ({
    Name: name,
    Type: 1,
    List: [...offered([item(`全部${name.slice(0, 2)}协议酒店`, `16_${id}`, 'all')]), ...brandsOf(brands)],
  }))
  return {
    HotelProtocolBrandAll: items('全部', offered([item('全部协议酒店', '16_all', 'all'), item('企业立减酒店', '16_reduced')])),
    HotelProtocolBrand: {
      Name: '连锁品牌',
      Level: 3,
      List: known.has('chains')
        ? [{ Name: '不限品牌', Type: -1, List: [item('全部连锁协议', '16_chains')] }, ...groups.filter(({ List }) => List.length)]
        : [],
    },
    HotelNoProtocolBrand: items('单体酒店', hotels.filter(({ brand }) => !brand).map(({ id, name }) => item(name, `16_${id}`))),
    FilterProtocolBrand: items('协议品牌', brandsOf(brands)),
  }
}

const FilterProtocolBudget = { List: [item('差标内', '17_1'), item('企业协议', '17_2')] }

const onBusiness = (town: Town): HotelFilters => ({
  ...agreementsIn(town),
  StandardAmount: standardIn(town),
  CustomerStandardByCity: `您在${town.name}的住宿标准为￥${standardIn(town)}/间夜`,
  FilterProtocolBudget,
})

const areasIn = (town: Town): HotelFilters => ({
  FilterArea: places('行政区', 4, districtsIn(town)),
  FilterBusiness: places('商业区', 3, placesIn(town).areas),
  FilterAirportTrainStattion: places('机场车站', 14, placesIn(town).stations),
})

const quickTags = [
  item('价格保障', '99_2'),
  item('Veldra特惠', '99_3'),
  item('含早餐', '12_1'),
  item('免费取消', `12_${freeCancel}`),
  item('五星/豪华', '8_5'),
]

answer(ScatteredGetHotelFilter, ({ DestCode, IsTravelBussiness }) => {
  const town = townOf(DestCode)
  if (!town) return refuse('请选择目的地')
  return okFields({
    ...everywhere,
    ...areasIn(town),
    HotelQuickStarOrBrand: { List: quickTags },
    ...IsTravelBussiness !== 0 && onBusiness(town),
  })
})

answer(abroadHotelGetHotelFilter, ({ DestCode }) => {
  const town = townOf(DestCode)
  return town ? ok({ ...everywhere, ...areasIn(town), FilterProtocolBudget }) : refuse('请选择目的地')
})
