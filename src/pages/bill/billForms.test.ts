import { beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { addressOf, currentPage, navigateBack, type Opened, openPage, type Query } from '@/kit/page'
import { setUpAs } from '@/kit/pageLife'
import { GetCarCityList } from '@/common/endpoints/car/places'
import { queryTripTitleApi } from '@/common/endpoints/costs/tripTitles'
import { changeAccount } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { type Account, changeSettings, GetSettings } from '@/common/settings'
import { chosenApprover, openLevel } from '@/mixins/approvalFlow/handOver'
import { AccountListPage } from '@/mixins/bills/accounts/accountList'
import { chosenPayAccount, chosenPayee, reportDeletedAccount } from '@/mixins/bills/accounts/handOver'
import { loanFormMixin } from '@/mixins/bills/form/loanForm'
import { accountWithId, payAccountsOf, payingUnitsOf, unitAccounts } from '../../../service/subjects/billAccounts/accounts'
import { addBill, billsOf } from '../../../service/subjects/bills/bills'
import { batchNumberOf, remainderOf } from '../../../service/subjects/bills/loans'
import type { Member } from '../../../service/subjects/members/members'
import { answerRow, doubted, enterPage, ok, okFields, refuse, startService } from '../../../service/testing'
import { ExpenseCreateRepaymentPage } from '@/mixins/bills/form/loanRepayment'
import { ExpenseCostBillNoListPage } from '@/mixins/bills/form/loanPicker'
import { CompanionPickerPage } from '@/mixins/bills/form/companionPicker'
import { vehicles } from '@/mixins/bills/page/travel'
import { chosenFor } from '@/mixins/pickers/picker'
import { BillCreateDailyApplyPage } from './BillCreateDailyApplyPage'
import { BillCreatePaymentPage } from './CreatePaymentBill/BillCreatePaymentPage'
import { BillRepaymentEditPage } from './repaymentApplication/BillRepaymentEditPage'
import { RepaymentBatchPickerPage } from './repaymentApplication/RepaymentBatchPickerPage'
import { BillCreateTravelApplyPage } from './travelApply/BillCreateTravelApplyPage'
import { asEstimated, asSent } from './travelApply/trips'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('marketer')
})

async function loaded<Logic extends object>(page: Opened<Logic>) {
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}
const open = <Logic extends object>(logic: () => Logic, query?: Query) => loaded(openPage(logic, query))

/** Returns from the picker that the form has opened. */
async function comeBack(form: Opened<object>) {
  navigateBack()
  await form.fire('show')
}

const sent = (address: string) => service.sent(address).at(-1)!
const newest = () => billsOf(service.world)[0]!
const shown = () => addressOf(currentPage()!)
const toast = () => dialogs.toast?.title
const department = (DepartmentId: number) => ({ DepartmentId, DepartmentName: '' })
const approvers = (AuditorName: string) => ({ AuditType: 1, TravelApprovalerNotifiers: [expect.objectContaining({ AuditorName })] })

/** Each submit stops at the next message, which its step then mends. */
async function expectChecks(form: { submitApply(): Promise<void> }, steps: Record<string, () => unknown>) {
  for (const [message, mend] of Object.entries(steps)) {
    await form.submitApply()
    expect(toast()).toBe(message)
    await mend()
  }
  await service.settled()
}

async function confirmed(asking: Promise<void>) {
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await asking
}

describe('daily application', () => {
  async function filled() {
    const form = await open(BillCreateDailyApplyPage)
    form.Remark = ' 季度团建'
    form.addCostType()
    for (const [index, amount] of ['10.1', '20。2'].entries()) {
      form.bindPickerChange(form.costTypes[index]!, form.costTypeList[index + 1]!)
      form.InputAmount(form.costTypes[index]!, amount)
    }
    form.checkDepartment(department(11))
    await service.settled()
    return form
  }

  test('is cleaned and summed when sent, sent once, and comes back filled for a resubmission', async () => {
    const form = await filled()
    form.checkCostCenter()
    chosenFor('costCenter').give({ selectId: 301, selectName: '江畔二期', selectType: 2 })
    await comeBack(form)
    await Promise.all([form.submitApply(), form.submitApply()])
    expect(service.sent('CreateDailyApplyBill')).toEqual([{
      Remark: ' 季度团建',
      DepartmentId: 11,
      CostCenter: { CostCenterId: 301, CostCenterType: 2, CostCenterName: '江畔二期' },
      TotalAmount: '30.30',
      DailyDetails: [{ FeeType: 602, FeeAmount: '10.1' }, { FeeType: 603, FeeAmount: '20.2' }],
      ApprovalerInfos: approvers('林晓'),
      IsTravelBussiness: 1,
    }])
    expect(sent('GetMyApprovaler')).toMatchObject({ DepartmentId: 11, TotalAmount: '30.30', ProductType: 2 })
    expect(shown()).toBe(`/pages/bill/DailyApplyBillDetail?BillSerialNo=${newest().no}`)

    Object.assign(newest().details, { costCenter: { CostCenter: 'ERP升级', CostCenterId: 303, CostCenterType: 2 } })
    const arrive = service.slow('GetCostCenter')
    const again = openPage(BillCreateDailyApplyPage, { reSubmitSerialNo: newest().no })
    const loading = again.fire('load')
    await vi.waitUntil(() => again.Remark)
    arrive()
    await loading
    expect(again).toMatchObject({ totalAmount: '30.30', costCenter: { selectId: 303 }, costTypes: [{ Name: '业务招待' }, { Amount: '20.2' }] })
    await confirmed(again.deleteCostType(again.costTypes[1]!))
    expect(again.totalAmount).toBe(10.1)
  })

  test('is charged to a cost centre that came after the tap only if he agrees', async () => {
    service.failNext('GetCostCenter')
    const form = await filled()
    const { question, agree } = await doubted(form.submitApply())
    const { selectId, selectName } = form.costCenter
    expect([question, service.calls('CreateDailyApplyBill')]).toEqual([`信息已更新：成本中心为“${selectName}”。是否继续提交？`, []])
    await agree()
    expect(sent('CreateDailyApplyBill')).toMatchObject({ CostCenter: { CostCenterId: selectId } })
  })

  test('goes to approvers who came after the tap only if he agrees', async () => {
    service.failNext('GetMyApprovaler')
    const form = await filled()
    const first = form.submitApply()
    await vi.waitUntil(() => dialogs.modals.length)
    expect(dialogs.modals).toMatchObject([{ content: '信息已更新：审批人为“林晓”；抄送人为“顾远”。是否继续提交？', confirmText: '继续提交' }])
    dialogs.modals[0]!.close({ confirm: false, cancel: true })
    await first
    expect(service.calls('CreateDailyApplyBill')).toEqual([])
    await form.submitApply()
    expect(sent('CreateDailyApplyBill')).toMatchObject({ ApprovalerInfos: approvers('林晓') })
  })

  test('wants its chosen approver, and can be sent again after no reply', async () => {
    const form = await filled()
    form.addCostType()
    form.checkDepartment(department(0))
    await expectChecks(form, {
      '消费明细(3)信息填写不完整': () => confirmed(form.deleteCostType(form.costTypes[2]!)),
      '请选择所在部门': () => form.checkDepartment(form.departmentList[1]!),
      '请选择第（1）级审批人': () => {
        form.approval.selectApprovaler(form.approval.nodes![0]!)
        const { designatedPersons } = setUpAs(currentPage()!, openLevel.take)!
        chosenApprover.give({ AuditLevel: 1, AuditorId: designatedPersons.at(-1)!, AuditorName: '顾远', AuditorMobile: '' })
        return comeBack(form)
      },
    })
    service.failNext('CreateDailyApplyBill')
    await form.submitApply()
    expect(dialogs.modals).toMatchObject([{ confirmText: '查看单据' }])
    await form.submitApply()
    expect(newest().approval!.levels.map(({ approver }) => approver.name)).toEqual(['顾远', '林晓'])
  })

  test.each([
    ['without a reply, it says so when it is opened again', () => Promise.reject(new TypeError('Lost')), ' 季度团建', 1],
    ['left while it was sent, it does not come back', (reply: Response) => Promise.resolve(reply), '', 0],
  ])('%s', async (_, outcome, Remark, warnings) => {
    const form = await filled()
    const { fetch } = carrier
    let arrive = () => {}
    const isSlow = new Promise<void>(end => (arrive = end))
    carrier.fetch = async (url, init) => {
      const reply = await fetch(url, init)
      return url.endsWith('CreateDailyApplyBill') ? isSlow.then(() => outcome(reply)) : reply
    }
    const sending = form.submitApply()
    await vi.waitUntil(() => service.calls('CreateDailyApplyBill').length)
    form.close()
    arrive()
    await sending
    dialogs.modals.splice(0).forEach(modal => modal.close({ confirm: false, cancel: true }))
    await vi.waitUntil(() => !Object.keys(GetSettings().ordersUnderWay ?? {}).length)
    const next = await open(BillCreateDailyApplyPage)
    expect([next.Remark, dialogs.modals.length]).toEqual([Remark, warnings])
  })

  test('pays into the account as it has been corrected since it was chosen', async () => {
    const loan = await open(() => loanFormMixin('classic'))
    const { CollectionInfoId } = loan.CollectionDetail
    accountWithId(service.world, member, CollectionInfoId!)!.BankAccount = '6222000011112222'
    await open(() => AccountListPage('classic'), { type: '2' })
    expect(loan.CollectionDetail).toMatchObject({ CollectionInfoId, BankAccount: '6222000011112222' })
  })

  test('tells why its lists have not come, and asks again', async () => {
    service.answerNext('GetEnterpriseBillCommonInfo', refuse('企业未开通'))
    const own = { CustomerId: member.MemberId, CostCenterList: [{ CostCenterId: 11, CostCenterType: 1 }] }
    service.answerNext('GetCostCenter', okFields({ IsCanChange: false, TravelerCostCenterList: [own] }))
    const form = await open(BillCreateDailyApplyPage)
    expect([form.failure, form.departmentList, form.costTypeList[0]?.CostTypeName]).toEqual(['企业未开通', [], '办公用品'])
    await form.load()
    expect([form.failure, form.departmentList.length, form.moreCostCenter]).toEqual([undefined, 2, false])
  })

  test('is sent again though its cost centre is not proposed', async () => {
    await (await filled()).submitApply()
    Object.assign(newest().details, { costCenter: { CostCenter: 'ERP升级', CostCenterId: 303, CostCenterType: 2 } })
    const query = { reSubmitSerialNo: newest().no }
    service.answerNext('GetCostCenter', refuse('暂无权限'))
    const again = await open(BillCreateDailyApplyPage, query)
    await service.settled()
    await again.submitApply()
    expect(sent('CreateDailyApplyBill')).toMatchObject({ CostCenter: { CostCenterId: 303 } })
  })

  test('left unsent, it has neither a department that is gone nor another cost centre than the fixed one', async () => {
    const form = await filled()
    form.checkCostCenter()
    chosenFor('costCenter').give({ selectId: 11, selectName: '产品部', selectType: 1 })
    await comeBack(form)
    form.close()
    member.departments.splice(0, 1, { DepartmentId: 13, DepartmentName: '销售部' })
    const CostCenterList = [{ CostCenterId: 12, CostCenterType: 1, CostCenterName: '市场部' }]
    service.answerNext('GetCostCenter', okFields({ TravelerCostCenterList: [{ CustomerId: member.MemberId, CostCenterList }] }))
    expect(await open(BillCreateDailyApplyPage)).toMatchObject(
      { Remark: ' 季度团建', checkDepartmentItem: { DepartmentId: 0 }, costCenter: { selectId: 12 }, moreCostCenter: false },
    )
  })
})

describe('travel application', () => {
  type Form = Opened<ReturnType<typeof BillCreateTravelApplyPage>>

  async function describeTrip(form: Form, position: number, ...cities: string[]) {
    const trip = form.travelList[position]!
    for (const [index, side] of (['depart', 'arrive'] as const).entries()) {
      form.checkCity(trip, side)
      answerRow({ cityName: cities[index] })
      await comeBack(form)
    }
    Object.assign(trip, { startDate: '2030-4-1 00:00', endDate: '2030-4-3 00:00' })
  }

  async function pick(form: Form, opener: () => void, row: string, selectId: number) {
    opener()
    chosenFor(row).give({ selectId, selectName: '所选' })
    await comeBack(form)
  }

  test('two legs with four companions are estimated, sent, and filled in again', async () => {
    // They come when he submits.
    service.failNext('GetCostCenter')
    service.failNext(GetCarCityList.address)
    const form = await open(BillCreateTravelApplyPage)
    form.addTravel()
    form.selectVehicle(form.travelList[1]!, vehicles.other)
    await form.getBudgetDetail()
    expect(toast()).toBe('请先完善行程(1)信息')
    await expectChecks(form, {
      '请输入出差事由': () => (form.Remark = '巡店'),
      '行程(1)信息填写不完整': () => describeTrip(form, 0, '上海', '北京'),
      '请填写行程(2)交通工具': () => (form.travelList[1]!.vehicleOther = '大巴'),
      '行程(2)信息填写不完整': () => describeTrip(form, 1, '北京', '某镇'),
      '请选择开票单位': () => {
        form.checkInvoiceTitle()
        chosenFor<string>('invoiceTitle').give('A&B')
        return comeBack(form)
      },
      '请选择项目中心': () => pick(form, form.checkProject, 'project', 301),
      '请选择所在部门': () => pick(form, form.selectDep, 'department', 11),
      '请选择费用部门': () => pick(form, form.checkBudgetDepartment, 'budget', 14),
    })

    form.checkTogether()
    const picker = enterPage(CompanionPickerPage)
    await picker.fire('load')
    picker.list.rows.slice(1, 5).forEach(picker.toggle)
    picker.confirm()
    await form.fire('show')
    expect(form.togetherShowStr).toMatch(/^[^、]+、[^、]+、[^、]+等4人$/)
    expect([await form.getBudgetDetail(), form.budgets.length, form.budgets[0]!.remainingDesc]).toEqual([true, 5, '预算不足'])

    form.checkCostCenter()
    chosenFor('costCenter').give({ selectId: 12, selectName: '市场部', selectType: 1 })
    await comeBack(form)
    Object.assign(form.travelList[0]!, { vehicleType: vehicles.train, tripRoundType: 2 })
    form.includeHotel = false
    await form.submitApply()
    const days = { LeaveDate: '2030-04-01', ArriveDate: '2030-04-03' }
    const noPlaces = { Depart: '', Destination: '', DepartPoint: '', DestinationPoint: '', DepIsInternational: 0, ArriveIsInternational: 0 }
    const toBeijing = { LeaveCity: '上海', DepartCityCode: 321, ArriveCity: '北京', ArriveCityCode: 53 }
    const toTown = { LeaveCity: '北京', DepartCityCode: 53, ArriveCity: '某镇', ArriveCityCode: 0 }
    expect(sent('CreateTrevalApplyBill')).toEqual({
      Remark: '巡店',
      DepartmentId: 11,
      CostCenter: { CostCenterId: 12, CostCenterType: 1, CostCenterName: '市场部' },
      ProjectId: 301,
      Trevals: [
        { ...days, ...noPlaces, ...toBeijing, VehicleType: vehicles.train, VehicleOther: '', TripRoundType: 2 },
        { ...days, ...noPlaces, ...toTown, VehicleType: vehicles.other, VehicleOther: '大巴', TripRoundType: 1 },
      ],
      PeerList: ['张敏', '孙悦', '钱程', '张伟'].map(PeerName => expect.objectContaining({ PeerName, PeerId: expect.any(String) })),
      IsEstimatedCostIncludeHotel: false,
      BudgetDepartmentId: 14,
      BudgetDepartmentName: '所选',
      IsNeedCostCenter: false,
      InvoiceTitle: 'A&B',
      ApprovalerInfos: approvers('林晓'),
      IsTravelBussiness: 1,
    })

    const again = await open(BillCreateTravelApplyPage, { reSubmitSerialNo: newest().no })
    expect(again).toMatchObject({ travelList: [{ depart: { city: '上海' } }, { vehicleOther: '大巴' }], budgetDepartment: { selectId: 14 } })
    // Their records were made anew.
    again.setPeers(again.peerList.map(peer => ({ ...peer, Id: 9 })))
    again.checkTogether()
    const reopened = enterPage(CompanionPickerPage)
    await reopened.fire('load')
    expect(reopened.list.rows.filter(reopened.chosenAs).map(({ Name }) => Name)).toEqual(form.peerList.map(({ PeerName }) => PeerName))
    reopened.close()
    await again.fire('show')
    expect(again.togetherShowStr).toBe(form.togetherShowStr)
  })

  test('driving oneself does not mix with planes and trains, but a stored trip keeps its vehicle', async () => {
    const form = await open(BillCreateTravelApplyPage)
    const offered = () => form.travelList.map(trip => `${trip.vehicleType}:${trip.vehicleList.map(({ text }) => text).join('')}`)
    form.addTravel()
    expect(offered()).toEqual(['1:飞机火车自驾其它', '1:飞机火车其它'])
    form.selectVehicle(form.travelList[0]!, vehicles.ownCar)
    form.addTravel()
    form.addTravel({ ...form.travelList[0]!, vehicleType: vehicles.other })
    expect(offered()).toEqual(['4:飞机火车自驾其它', '4:自驾其它', '3:自驾其它'])
    form.selectVehicle(form.travelList[0]!, vehicles.train)
    expect(offered()).toEqual(['2:飞机火车自驾其它'])
  })

  test('driving needs places, and a project as cost centre is the project too', async () => {
    const form = await open(BillCreateTravelApplyPage)
    form.Remark = '巡店'
    await describeTrip(form, 0, '上海', '杭州')
    form.selectVehicle(form.travelList[0]!, vehicles.ownCar)
    await form.submitApply()
    expect(toast()).toBe('行程(1)信息填写不完整')
    const [trip] = form.travelList
    Object.assign(trip!.depart, { name: '江畔科技大厦', location: '121.5,31.2' })
    const places = () => [asSent(trip!).Depart, asEstimated(trip!, 0).depAddress]
    expect(places()).toEqual(['江畔科技大厦', '江畔科技大厦'])
    form.selectVehicle(trip!, vehicles.plane)
    expect(places()).toEqual(['', undefined])

    form.checkCostCenter()
    chosenFor('costCenter').give({ selectId: 303, selectName: 'ERP升级', selectType: 2 })
    await comeBack(form)
    expect(form).toMatchObject({ isProjectFixed: true, projectCenter: { selectId: 303 } })
  })

  test('the only invoicing unit, when it comes after the tap, is read before it is sent', async () => {
    service.signIn('clerk')
    service.failNext(queryTripTitleApi.address)
    const form = await open(BillCreateTravelApplyPage)
    form.Remark = '巡店'
    await describeTrip(form, 0, '上海', '杭州')
    await vi.waitFor(() => expect(form.costCenter.selectId).toBeTruthy())
    await service.settled()
    service.answerNext(queryTripTitleApi.address, ok(['松岭机械有限公司']))
    const { question } = await doubted(form.submitApply())
    expect([question, service.calls('CreateTrevalApplyBill')]).toEqual(['信息已更新：开票单位为“松岭机械有限公司”。是否继续提交？', []])
  })
})

test.each([
  ['classic', 'CreateLoanApplyBill', '/pages/bill/LoanApplyBillDetail', { ApplyBillSerialNo: '', ApprovalerInfos: approvers('林晓') }],
  ['new', 'CreateLoanExpense', '/pages/expenseControl/LoanApplyBillDetail', {}],
] as const)('a %s loan is checked in order, and resubmitted without its dates', async (module, address, detail, own) => {
  const form = await open(() => loanFormMixin(module))
  form.selectDep()
  await comeBack(form)
  expect(form.CollectionDetail.CollectionInfoId).toBe(1)
  reportDeletedAccount(1)
  form.loanAmount = '0元'
  await expectChecks(form, {
    请输入借款描述: () => (form.Remark = '备用金'),
    请输入借款金额: () => (form.loanAmount = '５00.129'),
    请选择借款日期: () => (form.loanDate = '2030-01-01'),
    请选择还款日期: () => (form.repaymentDate = '2030-02-01'),
    请选择收款账号: () => {
      chosenPayee.give({ CollectionInfoId: 2 }, currentPage())
      return form.fire('show')
    },
    请选择所在部门: () => form.checkDepartment(department(11)),
    请选择付款单位: () => form.checkPayer(form.PayEnterpriseInfoList[1]!),
  })
  await form.submitApply()
  expect(shown()).toBe(`${detail}?orderId=${newest().no}`)
  expect(sent(address)).toEqual({
    Remark: '备用金',
    DepartmentId: 11,
    LoanAmount: '500.12',
    LoanDate: '2030-01-01',
    RepaymentDate: '2030-02-01',
    CollectionInfoId: 2,
    PayEnterpriseTaxNumId: 72,
    IsTravelBussiness: 1,
    ...own,
  })

  expect(await open(() => loanFormMixin(module), { reSubmitSerialNo: newest().no })).toMatchObject({
    Remark: '备用金',
    loanAmount: '500.12',
    loanDate: '1900-01-01',
    CollectionDetail: { CollectionName: '王海', BankAccount: '6222020000005566' },
    checkDepartmentItem: { DepartmentId: 11 },
    payerItem: { Id: 72 },
  })
})

test('what is no longer on offer counts as not chosen, and the only department stays', async () => {
  const parties = { account: accountWithId(service.world, member, 1)!, payer: { ...payingUnitsOf(member.enterprise)[0]!, Id: 888 } }
  const details = { ...parties, loanDate: '2026-01-01', repaymentDate: '2026-02-01' }
  const department = { DepartmentId: 999, DepartmentName: '旧部门' }
  const { no } = addBill(service.world, { type: 3, owner: member, remark: '备用金', amount: 5, department, details })
  const loan = await open(() => loanFormMixin('classic'), { reSubmitSerialNo: no })
  expect(loan).toMatchObject({ Remark: '备用金', checkDepartmentItem: { DepartmentId: 0 }, payerItem: { Id: 0 } })

  service.signIn('traveller')
  const trip = billsOf(service.world).find(({ type, owner }) => type === 1 && owner.MemberId === GetSettings().MemberInfo!.MemberId)!
  Object.assign(trip, { department })
  const application = await open(BillCreateTravelApplyPage, { reSubmitSerialNo: trip.no })
  expect([application.isSingleDep, application.checkDepartmentItem.DepartmentId]).toEqual([true, 11])
})

test('a form waits for the bill to send again, and starts empty when that is refused', async () => {
  const query = { reSubmitSerialNo: 'JK1' }
  service.answerNext('GetLoanApplyBillDetail', refuse('单据不存在'))
  const form = await open(() => loanFormMixin('classic'), query)
  expect([form.takesEntries, form.Remark, toast(), form.failure]).toEqual([true, '', '单据不存在', undefined])

  for (const _ of [1, 2]) service.failNext('GetLoanApplyBillDetail')
  const waiting = await open(() => loanFormMixin('classic'), query)
  expect([waiting.takesEntries, waiting.failure]).toEqual([false, '网络异常，请检查网络'])
})

test.each([
  ['a trip', BillCreateTravelApplyPage, 1, 'GetTravelApplyBillDetail', 2, 'CreateTrevalApplyBill'],
  ['a paying unit', BillCreatePaymentPage, 7, 'GetEnterpriseBillCommonInfo', 1, 'CreatePaymentBill'],
] as const)('%s that came only after the tap is not sent again unseen', async (_, Page, type, lost, times, create) => {
  const clerk = service.signIn('clerk')
  const { no: reSubmitSerialNo } = billsOf(service.world).find(bill => bill.type === type && bill.owner === clerk)!
  changeSettings({ hideTravelBillInvoiceTitle: true })
  for (let time = 0; time < times; time++) service.failNext(lost)
  const form = await open<{ submitApply(): Promise<void> }>(Page, { reSubmitSerialNo })
  await form.submitApply()
  expect([toast(), service.calls(create)]).toEqual(['表单信息刚加载出来，请核对后再提交', []])
  await form.submitApply()
  expect(service.calls(create)).toHaveLength(1)
})

test('a payment keeps one account of each kind, and pays the one that shows', async () => {
  const form = await open(BillCreatePaymentPage)
  await expectChecks(form, {
    请输入付款描述: () => (form.Remark = '房租'),
    请输入付款金额: () => (form.paymentAmount = '￥12'),
    请选择所在部门: () => form.checkDepartment(department(11)),
    请选择付款单位: () => form.checkPayer(form.PayEnterpriseInfoList[1]!),
    请提供收款信息: () => {
      chosenPayee.give(unitAccounts[0]!, currentPage())
      return form.fire('show')
    },
    请选择付款用途: () => (form.checkPurpose = form.PurposeOptions[1]!),
  })
  form.paymentType = 2
  await form.fire('show')
  expect(form.showCollection.CollectionInfoId).toBe(1)
  form.paymentType = 1
  Object.assign(form, { paymentDate: '2050-01-01 10:00', checkUrgent: form.UrgentOptions[1], otherImageList: ['/contract.jpg'] })
  await form.submitApply()
  expect(sent('CreatePaymentBill')).toEqual({
    Remark: '房租',
    DepartmentId: 11,
    PayAmount: '12',
    PayTime: '2050-01-01 10:00',
    CollectionId: 9001,
    PayEnterpriseId: 72,
    PaymentPurpose: 42,
    Urgency: 52,
    OtherImages: ['/contract.jpg'],
    ApprovalerInfos: approvers('林晓'),
    IsTravelBussiness: 1,
  })

  expect(await open(BillCreatePaymentPage, { reSubmitSerialNo: newest().no })).toMatchObject(
    { paymentType: 1, showCollection: { CollectionInfoId: 9001 }, checkPurpose: { OptionId: 42 }, payerItem: { Id: 72 } },
  )
})

test('a payment that is sent again keeps its date until that day is over', async () => {
  service.signIn('traveller')
  const query = { reSubmitSerialNo: 'FK20260201' }
  const payment = billsOf(service.world).find(({ no }) => no === query.reSubmitSerialNo)!
  const today = service.world.clock.now().format('YYYY-MM-DD')
  for (const [payTime, sentTime] of [['2050-01-01 10:00', '2050-01-01 10:00'], [today, today], ['2020-01-01 10:00', '1900-01-01']]) {
    Object.assign(payment.details, { payTime })
    const form = await open(BillCreatePaymentPage, query)
    await service.settled()
    await form.submitApply()
    expect(sent('CreatePaymentBill')).toMatchObject({ PayTime: sentTime })
    expect(shown()).toContain(newest().no)
  }
})

test('a bill that is sent again names an account that was corrected since before it pays into it', async () => {
  const payer = service.signIn('traveller')
  const payment = billsOf(service.world).find(({ no }) => no === 'FK20260201')!
  const account = accountWithId(service.world, payer, 2)!
  Object.assign(payment.details, { account: { ...account } })
  const form = await open(BillCreatePaymentPage, { reSubmitSerialNo: payment.no })
  await service.settled()
  Object.assign(account, { CollectionName: '李文', BankAccount: '6222000011112222' })
  const { question, agree } = await doubted(form.submitApply())
  expect([question, service.calls('CreatePaymentBill')]).toEqual([expect.stringMatching(/^信息已更新：收款信息由“.+”变为“李文 6222000011112222”。是/), []])
  expect(form.showCollection).toMatchObject({ CollectionName: '李文' })
  await agree()
  expect(sent('CreatePaymentBill')).toMatchObject({ CollectionId: 2 })
})

test('an account chosen while the former one is read again stays chosen', async () => {
  const form = await open(BillCreatePaymentPage)
  const choose = (position: number) => {
    chosenPayee.give(unitAccounts[position]!, currentPage())
    return form.fire('show')
  }
  await choose(0)
  const arrive = service.slow('GetBillPresonalAccountListPage')
  const renewing = form.renewPayee()
  await choose(1)
  arrive()
  await renewing
  expect(form.showCollection.CollectionInfoId).toBe(unitAccounts[1]!.CollectionInfoId)
})

describe('repayment', () => {
  /** The first is the newest. */
  function lend(...amounts: number[]) {
    const parties = { account: accountWithId(service.world, member, 1)!, payer: payingUnitsOf(member.enterprise)[0]! }
    const details = () => ({ ...parties, loanDate: '2026-01-01', repaymentDate: '2026-02-01' })
    return amounts.toReversed().map(amount => addBill(service.world, { type: 3, owner: member, remark: '', amount, details: details() }))
      .reverse()
  }

  test('takes as many loans as its amount needs, counted in cents', async () => {
    const loans = lend(0.1, 0.7, 50)
    const form = await open(ExpenseCreateRepaymentPage)
    form.billNoSelect()
    expect(toast()).toBe('请先输入还款金额！')
    await expectChecks(form, {
      请输入还款描述: () => (form.Remark = '还备用金'),
      请输入还款金额: () => (form.paymentAmount = '0.8元'),
      请选择所在部门: () => form.checkDepartment(department(12)),
      请选择还款账户信息: () => {
        chosenPayAccount.give(payAccountsOf(member.enterprise)[1]!, currentPage())
        return form.fire('show')
      },
      请选择借款单号: async () => {
        form.billNoSelect()
        const picker = await loaded(enterPage(ExpenseCostBillNoListPage))
        const tick = (position: number) => picker.selectCheck(picker.list.rows.find(row => row.BillSerialNo === loans[position]!.no)!)
        tick(0)
        picker.selectOk()
        expect(toast()).toBe('已选借款单未核销金额小于还款金额！')
        tick(1)
        tick(2)
        expect(toast()).toBe('已选借款单未核销金额已满足还款金额！')
        picker.selectOk()
        await form.fire('show')
        form.paymentAmount = '0.9'
        await form.submitApply()
        expect(toast()).toBe('已选借款单未核销金额小于还款金额！')
        form.paymentAmount = '0.8'
        // A claim has written a part off.
        service.answerNext('GetExpenseList', ok({ List: [{ BillSerialNo: loans[1]!.no, NotWriteOffAmount: 0.7 }] }))
        await form.submitApply()
        expect([toast(), form.loanBillInfos]).toEqual(['已选借款单未核销金额小于还款金额！', [expect.objectContaining({ NotWriteOffAmount: 0.7 })]])
        form.loanBillInfos = [0, 1].map(position => ({ BillSerialNo: loans[position]!.no, NotWriteOffAmount: 1 }))
      },
      请选择还款日期: () => (form.paymentDate = '2026-02-01'),
    })
    form.otherImageList = ['/transfer.jpg']
    await form.submitApply()
    expect(sent('CreateRepaymentExpense')).toEqual({
      Remark: '还备用金',
      DepartmentId: 12,
      RepaymentAmount: '0.8',
      RepaymentDate: '2026-02-01',
      OtherImages: ['/transfer.jpg'],
      RepaymentAccountId: 82,
      VerificationRecordList: [loans[0]!.no, loans[1]!.no],
      IsTravelBussiness: 1,
    })
    expect(loans.map(remainderOf)).toEqual([0, 0, 50])
    expect(await open(ExpenseCreateRepaymentPage, { reSubmitSerialNo: newest().no }))
      .toMatchObject({ paymentAmount: '0.8', paymentDate: '2026-02-01', payAccountInfo: { Id: 82 }, loanBillInfos: [] })
  })

  test('goes against fewer loans than he chose only if he agrees', async () => {
    service.signIn('traveller')
    const form = await open(ExpenseCreateRepaymentPage, { reSubmitSerialNo: 'HK20260202' })
    form.paymentAmount = '20'
    form.loanBillInfos = ['JK20260203', 'JK20260204'].map(BillSerialNo => ({ BillSerialNo, NotWriteOffAmount: 500 }))
    await service.settled()
    service.answerNext('GetExpenseList', ok({ List: [{ BillSerialNo: 'JK20260204', NotWriteOffAmount: 800 }] }))
    const { question } = await doubted(form.submitApply())
    expect([question, service.calls('CreateRepaymentExpense')])
      .toEqual(['信息已更新：借款单号由“JK20260203、JK20260204”变为“JK20260204”。是否继续提交？', []])
  })

  test('that is sent again names an account that was corrected since', async () => {
    const { enterprise } = service.signIn('traveller')
    const { no, details } = billsOf(service.world).find(bill => bill.no === 'HK20260202')!
    Object.assign(details, { account: { ...payAccountsOf(enterprise)[0], BankAccount: '3105' } })
    const form = await open(ExpenseCreateRepaymentPage, { reSubmitSerialNo: no })
    form.loanBillInfos = [{ BillSerialNo: 'JK20260204', NotWriteOffAmount: 800 }]
    await service.settled()
    const { question } = await doubted(form.submitApply())
    const { BankAccount } = payAccountsOf(enterprise)[0]!
    expect([question, service.calls('CreateRepaymentExpense')]).toEqual([`信息已更新：还款账号由“3105”变为“${BankAccount}”。是否继续提交？`, []])
  })

  test('by batches has their sum as its amount', async () => {
    const numbers = lend(0.1, 0.2).map(batchNumberOf)
    const form = await open(BillRepaymentEditPage)
    form.Remark = '还款'
    await expectChecks(form, {
      请选择批次编号: async () => {
        form.selectPriceNo()
        const picker = await loaded(enterPage(RepaymentBatchPickerPage))
        picker.onConfirm()
        expect(toast()).toBe('请选择批次单号')
        picker.list.rows.filter(({ BatchNumber }) => numbers.includes(BatchNumber)).forEach(picker.select)
        picker.onConfirm()
        await form.fire('show')
      },
      请选择还款日期: () => (form.paymentDate = '2026-02-01'),
      请选择部门: () => form.checkDepartment(department(11)),
    })
    form.otherImageList = ['/transfer.jpg']
    await form.submitApply()
    expect(sent('CreateRepaymentBill')).toEqual({
      Remark: '还款',
      DepartmentId: 11,
      RepaymentAmount: '0.30',
      RepaymentDate: '2026-02-01',
      OtherImages: ['/transfer.jpg'],
      LoanBatchList: [{ BatchNumber: numbers[1], Amount: 0.2 }, { BatchNumber: numbers[0], Amount: 0.1 }],
      IsTravelBussiness: 1,
    })
    expect(shown()).toBe(`/pages/bill/repaymentApplication/detail?BillSerialNo=${newest().no}&billType=9`)
    const again = await open(BillRepaymentEditPage, { reSubmitSerialNo: newest().no })
    expect(again.priceNos).toHaveLength(2)
    expect(sent('GetRepaymentBillDetail')).toMatchObject({ ExpenseType: 9, BillSerialNo: newest().no })

    // One of them has been paid back meanwhile, and a part of the other.
    const rest = okFields({ Result: { LoanBatchList: [{ BatchNumber: numbers[1], Amount: 0.15 }] } })
    service.answerNext('GetLoanBatchList', rest)
    await service.settled()
    const { question } = await doubted(again.submitApply())
    expect([question, service.calls('CreateRepaymentBill').length]).toEqual(['信息已更新：金额由“0.30”变为“0.15”。是否继续提交？', 1])
    dialogs.modals[0]!.close({ confirm: false, cancel: true })
    service.answerNext('GetLoanBatchList', rest)
    again.selectPriceNo()
    ;(await loaded(enterPage(RepaymentBatchPickerPage))).onConfirm()
    await again.fire('show')
    expect(again.paymentAmount).toBe('0.15')

    // Nothing is left of it.
    service.answerNext('GetLoanBatchList', okFields({ Result: { LoanBatchList: [] } }))
    await again.submitApply()
    expect([toast(), dialogs.modals.length, service.calls('CreateRepaymentBill').length]).toEqual(['请选择批次编号', 0, 1])
  })
})

test('an application left unsent waits in the enterprise where it was begun', async () => {
  service.signIn('traveller')
  const [first, second] = GetSettings().Customers!
  async function amountIn(account: Account, typed?: string) {
    changeAccount(account, {})
    const form = await open(BillCreateDailyApplyPage)
    const [line] = form.costTypes
    const found = line!.Amount
    if (typed) form.InputAmount(line!, typed)
    form.close()
    return found
  }
  expect([await amountIn(first!, '12'), await amountIn(second!), await amountIn(first!)]).toEqual(['', '', '12'])

  const home = openPage(() => ({}), {}, 'pages/index3.0/index')
  setCustomerNull()
  expect(await amountIn(first!)).toBe('12')
  // He signs out himself.
  home.close()
  setCustomerNull()
  expect(await amountIn(first!)).toBe('')
})
