import { GetMyAccountBook } from '../../../src/common/endpoints/bills/accountBook'
import { GetMyAccountBook as GetExpenseAccountBook } from '../../../src/common/endpoints/expenseControl/expenses'
import { GetBannerList } from '../../../src/common/endpoints/home/notices'
import { answer, ok, okFields } from '../../machinery/answer'
import { signingBanner } from '../suppliers/signing'
import { accountBookOf, banners } from './records'

/** Home pages name their edition; the member's own page does not. */
answer(GetBannerList, ({ AgentPlatId }, { world, member }) =>
  okFields({ Result: AgentPlatId === undefined ? [...banners, signingBanner(world, member)] : banners }))

answer(GetMyAccountBook, (_, { world, member }) => okFields({ Result: accountBookOf(world, member) }))
answer(GetExpenseAccountBook, (_, { world, member }) => ok(accountBookOf(world, member)))
