import { GetPartnerLoginUrl } from '../../../src/common/endpoints/home/partners'
import { answer, ok, refuse } from '../../machinery/answer'
import { partnerPage, reachable } from '../../machinery/partnerPage'
import { route } from '../../machinery/routes'

const mall = 20

answer(GetPartnerLoginUrl, ({ ProductType, BackUrl }, { member }) =>
  ProductType === mall && member.enterprise.points.IsOpenBounusMall
    ? ok(`/partners/mall?back=${encodeURIComponent(reachable(BackUrl))}`)
    : refuse('贵公司暂未开通该服务'))

route('GET', '/partners/mall', ({ html }) => html(partnerPage('积分商城', ['合作方的商品在这里陈列'], { back: '返回商旅' })))
route('POST', '/partners/mall', ({ req, redirect }) => redirect(req.query('back') || '/', 303))
