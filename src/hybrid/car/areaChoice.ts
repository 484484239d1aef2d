import { computed, reactive, toRefs } from 'vue'
import type { AreaPoint, GeocodeResult } from '@/common/endpoints/car/places'
import { distanceBetween } from '@/components/map/engine'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { lngLatOf } from './trip'

const areaWords: Record<number, string> = { 1: '火车站', 2: '机场' }
const locationOf = (point: AreaPoint) => `${point.Longitude},${point.Latitude}`

/** The set points of a station or airport, by their areas. */
export function areaChoice() {
  const state = reactive({
    show: false,
    isEnd: false,
    str: '',
    RecommendChoiceList: [] as NonNullable<GeocodeResult['RecommendChoiceList']>,
  })
  const pointsIn = (area = -1) => state.RecommendChoiceList[area]?.SubItemList ?? []
  const roller = linkedColumns(() => [
    { name: '区域', entries: () => state.RecommendChoiceList.map(({ Name: text }, value) => ({ text, value })) },
    { name: '地点', entries: area => pointsIn(area.value).map(({ SubName: text }, value) => ({ text, value })), place: () => 0 },
  ])

  const texts = computed(() => state.isEnd
    ? { titleMsg: '请选择到达区域', tipMsg: '推荐最佳下车点', fMsg: `不在该${state.str}下车`, btnMsg: '确认下车点' }
    : { titleMsg: '请选择出发区域', tipMsg: '推荐最佳上车点', fMsg: `起点不在${state.str}`, btnMsg: '确认上车点' })

  /** A place need not be one of the points: it may lie beside them. */
  function turnTo(location = '') {
    const awayOf = ({ Longitude, Latitude }: AreaPoint) => distanceBetween(lngLatOf(location), [Longitude, Latitude])
    const points = state.RecommendChoiceList.flatMap((_, area) =>
      pointsIn(area).map((point, index) => ({ at: [area, index], away: awayOf(point) })))
    void roller.start(points.sort((one, other) => one.away - other.away)[0]?.at ?? [])
  }

  /** Opens for a look-up that has areas, and closes for any other. */
  function offer({ IsGreenArea, RecommendChoiceList: list, GreenAreaType = 0, Regeocode }: Partial<GeocodeResult>, isEnd = false) {
    const RecommendChoiceList = IsGreenArea && list?.filter(({ SubItemList }) => SubItemList?.length) || []
    Object.assign(state, { show: RecommendChoiceList.length > 0, isEnd, RecommendChoiceList, str: areaWords[GreenAreaType] ?? '' })
    turnTo(Regeocode?.Location)
  }

  /** Gives the location of the point that the wheels then show. */
  function turn(column: number, value: number) {
    void roller.turn(column, value)
    const [area, point] = roller.chosen
    return point && locationOf(pointsIn(area?.value)[point.value]!)
  }

  return reactive({ ...toRefs(state), roller, texts, offer, turn, turnTo })
}
