import { GetPartnerLoginUrl } from '../../../src/common/endpoints/home/partners'
import { answer, ok, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'

const mall = 20

answer(GetPartnerLoginUrl, ({ ProductType }, { member }) =>
  ProductType === mall && member.enterprise.points.IsOpenBounusMall ? ok('/partners/mall') : refuse('贵公司暂未开通该服务'))

route('GET', '/partners/mall', ({ html }) => html(
  '<!doctype html><meta name="viewport" content="width=device-width"><title>Mall</title><p>The partner\'s points mall would stand here.',
))
