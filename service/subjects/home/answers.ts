import { GetToDoApproveListSummary } from '../../../src/common/endpoints/approval/lists'
import { GetMyAccountBook } from '../../../src/common/endpoints/bills/accountBook'
import { getMyValidCouponCountApi } from '../../../src/common/endpoints/coupons/coupons'
import { GetMyAccountBook as GetExpenseAccountBook } from '../../../src/common/endpoints/expenseControl/expenses'
import { GetBannerList } from '../../../src/common/endpoints/home/notices'
import { answer, ok, okFields } from '../../machinery/answer'
import { accountBookOf, banners } from './records'

answer(GetBannerList, () => okFields({ Result: banners }))

answer(getMyValidCouponCountApi, () => ok({ CouponCount: 3 }))

answer(GetToDoApproveListSummary, (_, { member }) => ok({ DataCount: member.customer.IsApprover ? 2 : 0 }))

answer(GetMyAccountBook, (_, { member }) => okFields({ Result: accountBookOf(member.enterprise) }))
answer(GetExpenseAccountBook, (_, { member }) => ok(accountBookOf(member.enterprise)))
