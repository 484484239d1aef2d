import type { OpenedEnterprise, VeldraRewardRecord } from '../../../src/common/endpoints/enterprise/rewards'
import type { Clock } from '../../machinery/clock'
import type { Member } from '../members/members'

const sources = ['滨江广告', '云帆物流', '青禾食品', '启明教育', '海棠传媒', '北辰仪器', '江南纺织', '星桥软件', '明川建筑', '东篱出版', '白鹭医疗', '松间家居']

/** Bookings of those enterprises: product type, description and price in yuan. */
const bookings: [number, string, number][] = [
  [1, '江畔花园酒店 3晚', 1764],
  [5, '上海-北京 经济舱 6人', 6180],
  [6, '上海虹桥-杭州东 二等座', 73],
  [7, '虹桥机场-陆家嘴', 128],
  [10, '午餐 12份', 456],
  [0, '企业充值', 50000],
  [1, '云栖精选酒店 8间', 9504],
  [5, '上海-广州 经济舱 4人', 5240],
  [1, 'Veldra酒店（陆家嘴滨江店） 5晚', 2730],
  [6, '上海-南京南 一等座 10人', 2395],
  [1, '外滩云锦酒店 12间', 6816],
  [7, '浦东机场-人民广场', 1134],
]

export interface RewardedBooking extends VeldraRewardRecord {
  price: number
  /** The trip has ended. */
  isPaid: boolean
}

export interface RewardedMonth {
  bookings: RewardedBooking[]
  enterprises: OpenedEnterprise[]
}

/** The number of bookings and of new enterprises: this month, the last, the one before it and so on. */
const amountsIn: Record<number, number[]> = { 1004: [6, 0, 12] }
const amountsElsewhere = [12, 5, 0, 8]

/** What an owner or a salesman has earned with one of his accounts, this month first. */
export function rewardsOf({ enterprise }: Member, clock: Clock): RewardedMonth[] {
  const amounts = amountsIn[enterprise.index.EnterpriseId] ?? amountsElsewhere
  return amounts.map((amount, age) => {
    const end = age ? clock.now().subtract(age, 'month').endOf('month') : clock.now()
    const start = end.startOf('month')
    const time = (index: number) => end.subtract(end.diff(start) * (index + 1) / (amount + 1), 'ms').format('YYYY-MM-DD HH:mm')
    return {
      bookings: bookings.slice(0, amount).map(([productType, productInfo, price], index) => ({
        productType,
        productInfo,
        price,
        sourceEnterpriseName: `${sources[index]}有限公司`,
        rewardPrice: Math.round(price * 1.5) / 100,
        isPaid: age > 0 || index > 3,
      })),
      enterprises: sources.slice(0, amount).map((name, index) => ({
        saleEnterpriseId: 5000 + 100 * age + index,
        saleEnterpriseName: `${name}有限公司`,
        saleTime: time(index),
      })),
    }
  })
}
