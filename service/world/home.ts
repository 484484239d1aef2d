import type { AccountBook } from '../../src/common/endpoints/b2b/bill'
import type { Banner } from '../../src/common/endpoints/b2b/common'
import type { Consumption } from '../../src/common/endpoints/tripay'
import type { Clock } from './clock'
import type { Enterprise } from './enterprises'

const BannerUrl = '/static/home/nobanner.svg'

export const banners: Banner[] = [
  { BannerId: 1, BannerName: '出行提示', BannerUrl, RecUrl: 'https://www.12306.cn/', IsShow: true },
  { BannerId: 2, BannerName: '差旅标准', BannerUrl, RecUrl: '/pages/my2.0/queryStandard/queryStandard?type=1', IsShow: true },
  { BannerId: 3, BannerName: '已下线', BannerUrl, IsShow: false },
]

/** One enterprise is so new that nobody has spent anything. */
export const accountBookOf = ({ index }: Enterprise): AccountBook => index.EnterpriseId === 1002
  ? {}
  : { MyLoanAmount: 2000, MyCostAmount: 1286.5, ReimbursementAmount: 640, WriteOffAmount: 500, NotWriteOffAmount: 1500 }

/** Newest first. */
export const consumptions = (clock: Clock): Consumption[] => ['滨江咖啡', '江畔花园酒店餐厅', '虹桥停车场', '城市快印', '云栖书店'].map((payeeName, index) => ({
  id: String(index + 1),
  payeeName,
  payAmount: 28 + index * 17.5,
  consumeDate: clock.now().subtract(index + 1, 'day').format('YYYY-MM-DD 12:30'),
  isOffSet: index === 3 ? 1 : 0,
  waitPerfect: false,
}))
