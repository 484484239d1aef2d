import type { World } from '../../machinery/world'
import { appAddress, deskLinks } from '../../machinery/deskLinks'
import { applicationsOf } from '../applications/applications'
import { payAccountsOf, payeeOf, payingUnitsOf, unitAccounts } from '../billAccounts/accounts'
import { purposes, urgencies } from '../billForms/offers'
import { asKept } from '../billForms/submit'
import { projectCenterOf } from '../costs/records'
import { type Member, membersOf } from '../members/members'
import type { PersonName } from '../members/people'
import { fixing } from '../orders/fixing'
import { memberNamed } from '../orders/orders'
import { colleagueId } from '../travellers/staff'
import { type FixBill, fixedBills } from './bills'
import { writeOff } from './loans'
import './applications'
import './payments'

const costCenterOf = ({ enterprise }: Member) => ({ CostCenter: enterprise.department, CostCenterId: 11, CostCenterType: 1 })

// The applications with which the world starts are bills of their applicants too.
fixedBills('applications', (fix, world) => {
  for (const application of applicationsOf(world)) {
    const { no, reason: remark, state, createdAt, companions } = application
    const tripsNow = () => application.trips.map(({ from, to, start, end, vehicle, isReturn }) => ({
      VehicleType: vehicle === '飞机' ? 1 : 2,
      TripRoundType: isReturn ? 2 : 1,
      DepartCity: from,
      ArriveCity: to,
      StartDate: `${start} 08:00`,
      EndDate: `${end} 20:00`,
    }))
    const owner = membersOf(world).all.find(({ MemberId }) => application.travellers[0]!.CustomerId === MemberId)
    if (!owner) continue
    const peers = membersOf(world).all
      .filter(({ person, enterprise }) => person.name === companions && enterprise === owner.enterprise && person !== owner.person)
      .map(({ MemberId, person, enterprise }) => ({ PeerId: MemberId, PeerName: person.name, DepartmentName: enterprise.department }))
    const project = projectCenterOf(world, owner.enterprise, application)
    const costCenter = project ? asKept(project) : costCenterOf(owner)
    const advance = world.has('claim: an advance on its application', no) ? { yuan: 150.5, writeOffs: [] } : undefined
    const details = { get trips() { return tripsNow() }, peers, costCenter, advance, isShared: true, isConfirmed: state === 'done' }
    fix(no, { type: 1, owner, remark, createdAt, details, state: state === 'done' ? 'approved' : state })
  }
})

/** One member's bills in every state. Their numbers begin with `series`. */
function fixBillsOf(name: PersonName, approver: PersonName | undefined, series: string, fix: FixBill, world: World) {
  const { at, level } = fixing(world)
  const owner = memberNamed(world, name)
  const day = (days: number) => at(days, '00:00').format('YYYY-MM-DD')
  const made = (daysAgo: number, remark: string, state: 'approving' | 'approved' | 'rejected' | 'revoked' = 'approving') => {
    const isAgreed = { approved: true, rejected: false, approving: undefined, revoked: undefined }[state]
    const levels = approver ? [level(approver, isAgreed, at(-daysAgo, '15:20'))] : []
    return { owner, remark, state, levels, createdAt: at(-daysAgo, '09:30') }
  }

  const [payer, branch] = payingUnitsOf(owner.enterprise)
  type Made = ReturnType<typeof made> & { reason?: string }
  const loan = (no: string, amount: number, own: Made, paidBy = payer!) => fix(`JK${series}${no}`, {
    ...own,
    type: 3,
    amount: world.has('claim: a loan with fen', series, no) ? amount - 0.07 : amount,
    details: {
      loanDate: own.createdAt.format('YYYY-MM-DD'),
      repaymentDate: day(30),
      account: payeeOf(world, owner, no),
      payer: world.has('claim: a loan of the branch', series, no) ? branch! : paidBy,
    },
  })
  const repayment = (no: string, amount: number, own: Made) => fix(`HK${series}${no}`, {
    ...own,
    type: 9,
    amount,
    images: ['/images/vouchers/receipt.svg'],
    details: { date: own.createdAt.format('YYYY-MM-DD'), account: payAccountsOf(owner.enterprise)[0] },
  })

  writeOff(repayment('01', 300, made(50, '归还培训借款', 'approved')), [loan('01', 300, made(60, '培训报名费', 'approved'))], 300)
  loan('02', 200, made(45, '市内交通备用金', 'approved'))
  loan('03', 500, made(40, '杭州出差备用金', 'approved'))
  const partlyRepaid = loan('04', 1000, made(35, '北京展会物料', 'approved'), branch)
  writeOff(repayment('02', 200, made(7, '归还展会结余', approver ? 'approving' : 'approved')), [partlyRepaid], 200)
  if (!approver) return

  loan('05', 800, made(6, '客户现场备用金'))
  loan('06', 3000, { ...made(20, '团建预支', 'rejected'), reason: '请走付款申请' })

  const costCenter = costCenterOf(owner)
  const lines = [
    { ConsumptionId: 601, ConsumptionTypeName: '办公用品', ConsumptionAmount: 120.5 },
    { ConsumptionId: 602, ConsumptionTypeName: '业务招待', ConsumptionAmount: 480 },
  ]
  const daily = { type: 2, amount: 600.5, details: { lines, costCenter } } as const
  fix(`RC${series}01`, { ...daily, ...made(5, '季度客户答谢') })
  fix(`RC${series}02`, { ...daily, ...made(15, '新人入职用品', 'approved') })
  fix(`RC${series}03`, { ...daily, ...made(25, '部门下午茶', 'revoked') })

  fix(`FK${series}01`, {
    ...made(8, '展台搭建尾款'),
    type: 7,
    amount: 12800,
    images: ['/images/vouchers/receipt.svg'],
    details: {
      payTime: day(5),
      account: unitAccounts[0]!,
      payer: payer!,
      purpose: purposes[0],
      urgency: urgencies[0],
    },
  })

  const leg = (VehicleType: number, DepartCity: string, ArriveCity: string, days: number) =>
    ({ VehicleType, TripRoundType: 1, DepartCity, ArriveCity, StartDate: `${day(days)} 08:00`, EndDate: `${day(days + 2)} 18:00` })
  fix(`SQ${series}01`, {
    ...made(4, '广州行业论坛'),
    type: 1,
    details: {
      trips: [leg(1, '上海', '广州', 20), { ...leg(3, '广州', '深圳', 22), VehicleOther: '客户班车' }],
      peers: ['张敏', '王芳', '李强', '赵磊'].map(PeerName => ({ PeerId: colleagueId(PeerName), PeerName, DepartmentName: '市场部' })),
      costCenter,
    },
  })
}

fixedBills('members', (fix, world) => {
  fixBillsOf('traveller', 'approver', '202602', fix, world)
  fixBillsOf('clerk', 'bookkeeper', '202603', fix, world)
  fixBillsOf('finance', undefined, '202604', fix, world)
})

deskLinks('Messages about bills', (world) => {
  function link(title: string, approver: PersonName, route: string, query: Record<string, string>) {
    const { MemberId: approveMemberId, Token: approveToken, enterprise } = memberNamed(world, approver)
    const approval = { isApproval: 1, enterpriseId: enterprise.index.EnterpriseId, approveMemberId, approveToken }
    return { title, member: approver, address: appAddress(route, { ...query, ...approval }) }
  }
  return [
    link('Approve a loan', 'approver', '/pages/expenseControl/LoanApplyBillDetail', { orderId: 'JK20260205' }),
    link('Approve a trip', 'bookkeeper', '/pages/bill/TravelApplyBillDetail', { BillSerialNo: 'SQ20260301' }),
  ]
})
