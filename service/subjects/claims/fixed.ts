import { addCost, type CostDraft, sumOf } from '../accountBook/store'
import { ownApplicationNo } from '../applications/applications'
import { payeeOf, payingUnitsOf } from '../billAccounts/accounts'
import { fixedBills } from '../bills/bills'
import { fixing } from '../orders/fixing'
import { memberNamed } from '../orders/orders'
import { colleagueId } from '../travellers/staff'
import './claims'

const writers = [['traveller', 'approver', '202602'], ['clerk', 'bookkeeper', '202603']] as const

// One claim that is paid and one that waits, so that no tab of the account book is empty.
fixedBills('claims', (fix, world) => {
  const { at, level } = fixing(world)
  for (const [name, approver, series] of writers) {
    const owner = memberNamed(world, name)
    const claimOf = (isPaid: boolean, daysAgo: number, drafts: CostDraft[], applicationNo?: string) => {
      const payDate = at(-daysAgo - 3, '00:00').format('YYYY-MM-DD')
      const costs = drafts.map(draft => addCost(world, owner, { ...draft, payDate, applicationNo, state: isPaid ? 'claimed' : 'claiming' }))
      const costCenter = { CostCenter: owner.enterprise.department, CostCenterId: 11, CostCenterType: 1 }
      return {
        owner,
        amount: sumOf(costs.map(({ amount }) => amount)),
        state: isPaid ? 'approved' as const : 'approving' as const,
        levels: [level(approver, isPaid || undefined, at(-daysAgo, '15:20'))],
        createdAt: at(-daysAgo, '09:30'),
        details: {
          claimant: world.has('claim: for a colleague', name, daysAgo)
            ? { Id: colleagueId('张敏'), Name: '张敏' }
            : { Id: owner.MemberId, Name: owner.person.name },
          account: payeeOf(world, owner, `${daysAgo}`),
          payer: payingUnitsOf(owner.enterprise)[0]!,
          groups: [{ costs, applicationNo, costCenter }],
        },
      }
    }
    const stay = { StayDepartArea: '杭州', LeaveDate: at(-36, '00:00').format('YYYY-MM-DD'), StayDays: 2, Price: '378.00' }
    const ticket = { StayDepartArea: '上海', ArriveArea: '杭州', SeatsClass: '二等座', TravelerName: owner.person.name }
    const trip = claimOf(true, 35, [
      { category: '住宿费', amount: 756, fields: stay },
      { category: '火车票', amount: 73.5, fields: ticket },
    ], ownApplicationNo(world, owner, 105))
    fix(`BX${series}01`, { ...trip, type: 4, remark: '杭州项目回访差旅费' })
    const supplies = claimOf(false, 9, [{ category: '办公用品', amount: 236.8 }, { category: '快递邮寄', amount: 46 }])
    fix(`BX${series}02`, { ...supplies, type: 5, remark: '办公用品及快递费' })
  }
})
