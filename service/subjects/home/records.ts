import type { AccountBook } from '../../../src/common/endpoints/bills/accountBook'
import type { Banner } from '../../../src/common/endpoints/home/notices'
import type { World } from '../../machinery/world'
import { costTotalsOf } from '../accountBook/store'
import { loanTotalsOf } from '../bills/loans'
import type { Member } from '../members/members'

const BannerUrl = '/static/home/nobanner.svg'

export const banners: Banner[] = [
  { BannerId: 1, BannerName: '出行提示', BannerUrl, RecUrl: '/pages/index/iframeWeb?url=%2Fpartners%2Ftips&title=出行提示', IsShow: true },
  { BannerId: 2, BannerName: '差旅标准', BannerUrl, RecUrl: '/pages/my2.0/queryStandard/queryStandard?type=1', IsShow: true },
  { BannerId: 3, BannerName: '已下线', BannerUrl, IsShow: false },
]

/** One enterprise is so new that nobody has spent anything. */
export const accountBookOf = (world: World, member: Member): AccountBook => member.enterprise.index.EnterpriseId === 1002
  ? {}
  : { ...costTotalsOf(world, member), ...loanTotalsOf(world, member) }
