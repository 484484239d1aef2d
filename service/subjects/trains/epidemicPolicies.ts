/*
 * Tells travellers the epidemic risk and advice for the cities of their journey. A station code is
 * looked up among the flight cities or the train cities, depending on the product.
 */
import { QueryEpidemicPolicyByCity } from '../../../src/common/endpoints/home/notices'
import { answer, ok } from '../../machinery/answer'
import { flightCity } from '../flights/airports'
import { cityWithCode } from './trains'

const flight = 5

const risks: Partial<Record<string, { RiskLevel: number, RiskLevelDesc: string }>> = {
  哈尔滨: { RiskLevel: 1, RiskLevelDesc: '低风险' },
  拉萨: { RiskLevel: 2, RiskLevelDesc: '中风险' },
}

answer(QueryEpidemicPolicyByCity, ({ cityInfos }, { world }) => ok({
  CityPolicyInfos: cityInfos.flatMap(({ productEnum, StationCode, StationType }) => {
    const CityName = (productEnum === flight ? flightCity(undefined, StationCode) : cityWithCode(StationCode))?.name ?? ''
    const risk = risks[CityName]
    // Cities without an entry in `risks` drop out of the answer, so it can be shorter than the
    // request.
    if (!risk) return []
    const policy = { title: `${StationType === 1 ? '离开' : '进入'}${CityName}`, content: '乘坐公共交通时请<b>佩戴口罩</b>。\r\n如有发热，请推迟出行。' }
    return { CityName, ...risk, ModifyDate: world.clock.now().format('YYYY-MM-DD'), policyInfos: [policy] }
  }),
}))
