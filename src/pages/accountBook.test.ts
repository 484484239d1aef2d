import { beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, type Opened, openPage, type Query } from '@/kit/page'
import type { AllowanceRecord } from '@/common/endpoints/bills/costs'
import { applyBill } from '@/common/travel/applyBill'
import { type AccountBookCost, putCosts } from '@/common/travel/reimbursementDraft'
import { changeSettings } from '@/common/settings'
import { uploadedPictures } from '@/common/upload'
import { AccountBookPage } from '@/mixins/accountBook/accountBook'
import { AccountBookImportPage } from '@/mixins/accountBook/accountBookImport'
import { createCostFrom } from '@/mixins/accountBook/allowanceHandOver'
import { EditInvoicePage } from '@/mixins/accountBook/invoiceForm'
import { listedCost } from '@/mixins/accountBook/draftCost'
import { editInvoice } from '@/mixins/accountBook/invoiceHandOver'
import { classicInvoiceForm, invoiceRuleOf, newInvoiceForm } from '@/mixins/accountBook/invoiceRules'
import { classicCosts, newCosts } from '@/mixins/accountBook/modules'
import { changedCosts } from '@/mixins/claims/costsNow'
import { claimGroupsMixin } from '@/mixins/claims/groups'
import { noteOrder } from '@/mixins/orderForm/underWay'
import { askedRow, chosenFor } from '@/mixins/pickers/picker'
import { scannerOf } from '../../service/subjects/accountBook/recognition'
import { addCost, type Cost, ownCosts, recordsWithIds } from '../../service/subjects/accountBook/store'
import { costDetail, costRow } from '../../service/subjects/accountBook/views'
import type { Member } from '../../service/subjects/members/members'
import { enterPage, givenTop, ok, okFields, openGiven, reloadPage, startService } from '../../service/testing'
import { ExpenseEditCostPage } from './expenseControl/costEditor/ExpenseEditCostPage'
import { BillInvoiceIdentifyPage } from './bill/invoiceIdentify/BillInvoiceIdentifyPage'
import { TravelSubsidyCostEditPage } from './bill/travel-subsidy/TravelSubsidyCostEditPage'
import { BillEditCostPage } from './bill/accountBook/editCost/BillEditCostPage'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
  changeSettings({ IsUserNewExpense: true })
})

async function loaded<Logic extends object>(page: Opened<Logic>) {
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}
const open = <Logic extends object>(logic: () => Logic, query?: Query) => loaded(openPage(logic, query))
/** The page that another has just opened. */
const opened = <Logic extends object>(logic: () => Logic) => loaded(enterPage(logic))

function newCostOf(type: number, list: AllowanceRecord[]) {
  createCostFrom(type, list)
  return opened(TravelSubsidyCostEditPage)
}

async function openClaim(billType: number, ...held: AccountBookCost[]) {
  const claim = await open(() => claimGroupsMixin(billType))
  putCosts(claim.applyList[0]!, held)
  return claim
}

/** Confirms the dialog that the operation opens, and gives its text. */
async function answered(operation: Promise<unknown>) {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm: true, cancel: false })
  await operation
  return modal.content
}

const costs = () => ownCosts(service.world, member)
const costOf = (amount: number) => costs().find(cost => cost.amount === amount)!
const rowOf = (amount: number) => costRow(service.world, costOf(amount))
const editing = ({ id }: Cost, from = 'costBook') => ({ costId: String(id), from })
const sent = (address: string) => service.sent(address).at(-1)!
const toast = () => dialogs.toast?.title
const shown = () => addressOf(currentPage()!)

describe('the account book', () => {
  test('ticks the costs of one application with those of none, also on later pages', async () => {
    const book = await open(() => AccountBookPage(newCosts))
    for (const amount of [12.5, 7, 156, 760]) book.selectBill(rowOf(amount))
    expect(book.selectedBillCost).toBe('779.50')
    await Promise.all([book.next(), book.next()])
    expect([book.list.rows.length, book.canTick(rowOf(640)), book.canTick(rowOf(73))]).toEqual([30, false, true])
    book.selectBill(rowOf(640))
    book.creatReimburseBill()
    expect(toast()).toBe('选中费用属于多张出差单，请重新选择')
    book.selectBill(rowOf(760))
    book.creatReimburseBill()
    applyBill(4, book.selectedBillList)
    expect((await opened(() => claimGroupsMixin(4))).applyList).toMatchObject([{ BillSerialNo: 'SQ20260104', CostList: { length: 3 } }])
  })

  test('clears the removed costs beyond the loaded page', async () => {
    const book = await open(() => AccountBookPage(classicCosts), { type: '3' })
    await answered(book.clearAll())
    expect([book.list.isEmpty, costs().some(({ state }) => state === 'removed')]).toEqual([true, false])
  })

  test('opens a meal subsidy in its own editor', async () => {
    const book = await open(() => AccountBookPage(newCosts))
    book.editCost(costRow(service.world, costs().find(({ source }) => source === 1)!))
    expect(shown()).toContain('travel-subsidy/edit-cost')
  })

  test('the import keeps the group\'s costs that are not loaded, and bars those of other groups and applications', async () => {
    const last = costRow(service.world, costs().findLast(({ state }) => state === 'open')!)
    const claim = await openClaim(4, last)
    claim.addApplyDetail()
    putCosts(claim.applyList[1]!, [rowOf(7)])
    claim.importCosts(0)
    const page = await opened(() => AccountBookImportPage(classicCosts))
    expect(await answered(page.selectBill(rowOf(7)))).toBe('该费用已在本报销单中使用')
    await page.selectBill(rowOf(760))
    expect(await answered(page.selectBill(rowOf(640)))).toBe('只能选择同一张出差单对应的费用')
    page.confirm()
    await claim.fire('show')
    expect(claim.applyList[0]).toMatchObject({ BillSerialNo: 'SQ20260101', CostList: [{ PayAmount: 760 }, { CostId: last.CostId }] })

    // From the first tap on.
    claim.importCosts(0)
    const again = await opened(() => AccountBookImportPage(classicCosts))
    expect(await answered(again.selectBill(rowOf(640)))).toBe('只能选择同一张出差单对应的费用')
  })

  test('costs of two applications never come together, though the group has lost its application and its cost is not loaded', async () => {
    const claim = await openClaim(5, { ...rowOf(760), CostId: 1 })
    claim.importCosts(0)
    const page = await opened(() => AccountBookImportPage(classicCosts))
    expect(await answered(page.selectBill(rowOf(640)))).toBe('只能选择同一张出差单对应的费用')
  })
})

describe('the editors', () => {
  test('a cost of a claim is saved with its amount cleaned, keeps its application, and leaves the claim when removed', async () => {
    const claim = await openClaim(4, rowOf(760), rowOf(7))
    const editor = await open(BillEditCostPage, editing(costOf(760), 'bill'))
    const category = editor.categories.find(({ Id }) => Id !== editor.CostType)!
    editor.chooseCategory(category)
    Object.assign(editor, { PayAmount: '700.129元', PayDate: '2026-03-02', Remark: '含早餐', InvoiceCount: 2, CostSource: { Key: 1 } })
    await editor.saveCost()
    expect(sent('SaveCost')).toEqual({
      CostId: costOf(700.12).id,
      PayAmount: '700.12',
      PayDate: '2026-03-02',
      Remark: '含早餐',
      InvoiceCount: 2,
      InvoiceId: [80017],
      InvoiceSource: 1,
      CostType: category.Id,
      ApplyBillType: 1,
      ApplyBillSerialNo: 'SQ20260101',
      CostCenter: { CostCenterId: 0, CostCenterType: 0, CostCenterName: '' },
      IsTravelBussiness: 1,
    })
    expect(costOf(700.12).applicationNo).toBe('SQ20260101')
    await answered((await open(BillEditCostPage, editing(costOf(7), 'bill'))).deleteCost())
    expect(claim.applyList[0]!.CostList).toMatchObject([{ PayAmount: 700.12 }])
  })

  test.each([
    [640, { Name: 'ERP升级', Id: 303, Type: 2 }, true],
    [760, { Name: '', Id: 0, Type: 0 }, false],
  ])('"保存并报销" of ￥%d charges the claim to its application\'s cost centre %o', async (amount, center, isFixed) => {
    // Some applications name none.
    const none = { ApplyCostCenter: undefined, CostCenter: undefined, CostCenterId: undefined, CostCenterType: undefined }
    const listed = { ...rowOf(amount), ...!isFixed && none }
    const editor = await loaded(openGiven(listedCost, listed, BillEditCostPage, editing(costOf(amount))))
    await editor.saveToReimbursement()
    applyBill(4, editor.claimed)
    expect((await opened(() => claimGroupsMixin(4))).applyList).toMatchObject([{ CostCenter: center, isCostCenterFixed: isFixed }])
  })

  test('a claim knows its cost again though the saved id comes as text', async () => {
    const { id } = costOf(7)
    const claim = await openClaim(4, rowOf(7))
    const editor = await open(BillEditCostPage, editing(costOf(7), 'bill'))
    service.answerNext('SaveCost', okFields({ Result: { CostId: String(id) } }))
    await editor.saveCost()
    claim.importCosts(0)
    const picker = await opened(() => AccountBookImportPage(classicCosts))
    expect(picker.list.rows.filter(picker.isTicked).map(({ CostId }) => CostId)).toEqual([id])
  })

  test.each([
    ['held', [700, 7]],
    ['taken out', [7]],
  ])('a claim follows a cost that is saved after its editor was left, while it is %s', async (state, amounts) => {
    const claim = await openClaim(4, rowOf(760), rowOf(7))
    const editor = await open(BillEditCostPage, editing(costOf(760), 'bill'))
    const arrive = service.slow('SaveCost')
    editor.PayAmount = '700'
    const saving = editor.saveCost()
    await vi.waitFor(() => expect(service.calls('SaveCost')).toHaveLength(1))
    navigateBack()
    await claim.fire('show')
    if (state === 'taken out') claim.deleteCost(claim.applyList[0]!.CostList[0]!, 0)
    arrive()
    await saving
    expect(claim.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)).toEqual(amounts)
  })

  test('an editor below the claim takes over what was corrected there', async () => {
    const editor = await open(BillEditCostPage, editing(costOf(7)))
    await editor.saveToReimbursement()
    const inClaim = await open(BillEditCostPage, editing(costOf(7), 'bill'))
    inClaim.PayAmount = '200'
    await inClaim.saveCost()
    await editor.fire('show')
    await editor.saveToReimbursement()
    expect([editor.PayAmount, costOf(200).state]).toEqual(['200', 'open'])
  })

  test('"再记一笔" keeps the form when a check stops it', async () => {
    const editor = await open(BillEditCostPage, { from: 'index' })
    editor.PayAmount = '5'
    await editor.againCost()
    expect([toast(), editor.PayAmount]).toEqual(['请选择费用类别', '5'])
  })

  test('"再记一笔" empties the form once the cost is saved', async () => {
    const editor = await open(BillEditCostPage, editing(costOf(7), 'index'))
    Object.assign(editor, { PayAmount: '6', Remark: '打车', InvoiceCount: 2 })
    await editor.againCost()
    expect(costOf(6).state).toBe('open')
    expect(editor).toMatchObject({ costId: 0, PayAmount: '', PayDate: '', CostType: 0, identifyList: [], Remark: '', InvoiceCount: 1 })
  })

  test('a hotel cost asks for its fields, works out the nights, and sends no other kind\'s', async () => {
    const editor = await open(ExpenseEditCostPage, editing(costOf(156)))
    const stopsAt = async (text: string) => expect(await editor.saveCost().then(toast)).toBe(text)
    const choose = (Id: number, ExplicitypeName: string) => {
      chosenFor('category').give({ Id, Name: ExplicitypeName, Type: 2, ExplicitypeName }, currentPage())
      return editor.fire('show')
    }
    await stopsAt('请选择费用类型！')
    await choose(609, 'Train')
    editor.record.TravelerName = '李文'
    await choose(608, 'Hotel')
    await stopsAt('请输入住宿城市')
    editor.record.StayDepartArea = '杭州'
    editor.chooseDate('LeaveDate', '2026-03-04')
    await stopsAt('请选择入住日期!')
    editor.chooseDate('CheckInDepartDate', '2026-03-09')
    expect(editor.record).toMatchObject({ CheckInDepartDate: '2026-03-03', StayDays: 1, Price: '156.00' })
    editor.chooseDate('CheckInDepartDate', '2026-03-01')
    Object.assign(editor, { PayAmount: '100', PayDate: '2026-03-05', Remark: '含早餐', InvoiceCount: 2, CostSource: { Key: 0 } })
    await editor.saveToReimbursement()
    expect(sent('SaveExpenseCostInfo')).toEqual({
      Id: editor.costId,
      PayAmount: '100',
      PayDate: '2026-03-05',
      Remark: '含早餐',
      InvoiceCount: 2,
      InvoiceId: [80011],
      InvoiceSource: 0,
      StayDepartArea: '杭州',
      CheckInDepartDate: '2026-03-01',
      LeaveDate: '2026-03-04',
      StayDays: 3,
      Price: '33.33',
      CostTypeId: 608,
      ExplicitypeName: 'Hotel',
      IsTravelBussiness: 1,
    })
    expect([editor.isChoosingBill, editor.claimed]).toMatchObject([true, [{ PayAmount: 100, NeedPerfect: false }]])
  })

  test('a saved subsidy cost keeps its application and its records when more are picked', async () => {
    const first = await newCostOf(1, recordsWithIds(service.world, member, 1, [7001]))
    first.PayDate = '2026-03-01'
    await first.saveCost()
    expect(shown()).toBe(newCosts.pages.book)

    const cost = costs().find(({ recordIds }) => recordIds.includes(7001))!
    const editor = await open(TravelSubsidyCostEditPage, editing(cost, 'bill'))
    editor.chooseRecords()
    expect(givenTop(askedRow)?.current).toMatchObject({ idList: [], costId: cost.id })
    chosenFor('allowances').give(recordsWithIds(service.world, member, 1, [7002]))
    navigateBack()
    await editor.fire('show')
    // The new one may be left out again.
    editor.chooseRecords()
    expect(givenTop(askedRow)?.current).toMatchObject({ idList: [7002] })
    navigateBack()
    await editor.saveCost()
    expect(cost).toMatchObject({ recordIds: [7001, 7002], applicationNo: 'SQ20260101', amount: Number(editor.PayAmount) })
  })

  test('a subsidy cost whose records name no application is saved under the one that its list tells', async () => {
    const cost = costs().find(({ source, applicationNo }) => source === 1 && applicationNo)!
    const MissionAllowanceList = cost.recordIds.map(id => ({ id, travelSubsidyAmount: cost.amount }))
    service.answerNext('GetExpenseCostDetail', ok({ ...costDetail(service.world, cost), ApplySerialNo: '', MissionAllowanceList }))
    const editor = await loaded(openGiven(listedCost, costRow(service.world, cost), TravelSubsidyCostEditPage, editing(cost)))
    await editor.saveCost()
    expect(sent('SaveExpenseCostInfo').ApplyBillSerialNo).toMatch(/^SQ/)
  })

  test('a claim that is made from a new subsidy cost has it as the account book does', async () => {
    const editor = await newCostOf(1, recordsWithIds(service.world, member, 1, [7001]))
    editor.PayDate = '2026-03-01'
    await editor.saveToReimbursement()
    applyBill(4, editor.claimed)
    const held = (await opened(() => claimGroupsMixin(4))).applyList[0]!.CostList
    expect([held.length, await changedCosts(held, () => true)]).toEqual([1, []])

    // Picked while the app was ended and opened again.
    const more = recordsWithIds(service.world, member, 1, [7002])
    const again = reloadPage(editor, TravelSubsidyCostEditPage, () => chosenFor('allowances').give(more, currentPage()))
    await again.loaded
    again.page.Remark = '含晚餐'
    const { page, loaded } = reloadPage(again.page, TravelSubsidyCostEditPage)
    await loaded
    expect([page.costId, page.records.length, page.Remark]).toEqual([held[0]!.CostId, 2, '含晚餐'])
  })

  test.each([[65.82, 1], [65.81, 0]])('invoices of 0.02 and %d for a mileage of 65.84 make %d saves', async (second, saves) => {
    const editor = await newCostOf(2, [{ id: 3027, allowanceAmount: 65.84 }])
    // The second time he photographs the same ones, whose ids may then be texts.
    for (const written of [Number, String]) {
      const recognised = [0.02, second].map((TotalAmount, index) =>
        ({ InvoiceId: written(index + 1) as number, ErrorType: 0, TotalAmount }))
      chosenFor('photographed').give(recognised, currentPage())
      await editor.fire('show')
    }
    editor.PayDate = '2026-03-01'
    service.answerNext('SaveExpenseCostInfo', ok({ CostId: 1 }))
    await editor.saveCost()
    expect(service.calls('SaveExpenseCostInfo')).toHaveLength(saves)
  })
})

describe('invoices', () => {
  function photograph(gives: ReturnType<typeof scannerOf>['next'], query?: Query) {
    scannerOf(service.world).next = gives
    return openGiven(uploadedPictures, ['/images/uploads/1'], BillInvoiceIdentifyPage, query)
  }

  /** Opens the form as "编辑" does. */
  function correcting(invoice: Parameters<typeof editInvoice>[0]) {
    editInvoice(invoice)
    return opened(() => EditInvoicePage(newCosts))
  }

  async function saveAsTaxiReceipt(invoice: Parameters<typeof editInvoice>[0], opener: Opened<object>) {
    const form = await correcting(invoice)
    Object.assign(form, { invoiceType: 10500, invoiceAmount: '45元' })
    await form.identifyInvoice()
    await opener.fire('show')
  }

  test.each([
    ['usable', 'costBook', /editCost\?costId=\d+&source=1&from=costBook/],
    ['each', 'costBook', /pages\/test/],
    ['usable', 'edit-cost', /pages\/test/],
  ] as const)('a picture that gives %s, from %s, leads to %s', async (gives, from, address) => {
    await loaded(photograph(gives, { from }))
    expect(shown()).toMatch(address)
  })

  test('costs that are made for a claim join its group, once', async () => {
    const claim = await openClaim(5, rowOf(7))
    const page = await loaded(photograph('two', { from: 'bill' }))
    await Promise.all([page.saveCostEvent(), page.saveCostEvent()])
    expect(claim.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)).toEqual([7, 468, 126.5])
    // As the account book has them.
    expect(await changedCosts(claim.applyList[0]!.CostList, () => true)).toEqual([])
  })

  test('one cost that is made of two invoices has their sum in its claim', async () => {
    const claim = await openClaim(5)
    const page = await loaded(photograph('two', { from: 'bill' }))
    service.answerNext('SaveExpenseCostInfo', ok({ CostList: [{ CostId: 1 }] }))
    await page.saveCostEvent()
    expect(claim.applyList[0]!.CostList).toMatchObject([{ CostId: 1, PayAmount: 594.5, PayDate: page.usable[0]!.InvoiceDate }])
  })

  test('a cost that is made after its page was left joins the claim, and none is made while the last one is in doubt', async () => {
    const claim = await openClaim(5, rowOf(7))
    const arrive = service.slow('SaveExpenseCostInfo')
    const page = photograph('usable', { from: 'bill' })
    const making = page.fire('load')
    await vi.waitUntil(() => service.calls('SaveExpenseCostInfo').length)
    navigateBack()
    arrive()
    await making
    expect(claim.applyList[0]!.CostList.map(({ PayAmount }) => PayAmount)).toEqual([7, 468])

    noteOrder('photographedCost')
    const next = await loaded(photograph('usable'))
    expect([next.usable.length, service.calls('SaveExpenseCostInfo').length]).toEqual([1, 1])
  })

  test('a recognised amount goes out though its line is hidden; one that can\'t be read stops the form', async () => {
    const invoice = { invoiceType: '10010', invoiceCode: '1', invoiceNumber: '2', invoiceDate: '2026-03-01', checkCode: '123456' }
    const form = await open(() => EditInvoicePage(newCosts), { ...invoice, invoiceAmount: '88.50' })
    await answered(form.identifyInvoice())
    expect(sent('AddCostInvoices')).toMatchObject({ InvoiceAmount: '88.50' })

    const classic = await open(() => EditInvoicePage(classicCosts), { ...invoice, invoiceAmount: '50.5.0' })
    await classic.identifyInvoice()
    expect([toast(), service.calls('CustomerBill/AddCostInvoice')]).toEqual(['请填写正确的发票金额', []])
  })

  test('a photograph whose recognition got no reply is there for another try', async () => {
    service.failNext('AddCostInvoices')
    const page = await loaded(photograph('usable', { from: 'edit-cost' }))
    expect([page.isLost, page.usable]).toEqual([true, []])
    await page.recognise()
    expect([page.isLost, page.usable.length]).toEqual([false, 1])
  })

  test('a verified invoice moves to the end, a saved one becomes usable in its place', async () => {
    const page = await loaded(photograph('each'))
    await saveAsTaxiReceipt(page.invoices[5]!, page)
    const form = await correcting(page.invoices[1]!)
    expect(await answered(form.identifyInvoice())).toContain('查无此票')
    service.answerNext('AddCostInvoices', ok({ Invoices: [] }))
    expect(await answered(form.identifyInvoice())).toContain('未识别出图片信息')
    form.invoiceNumber += ' 7'
    expect(await answered(form.identifyInvoice())).toBe('验真成功')
    await page.fire('show')
    expect(page.usable.map(({ TotalAmount }) => TotalAmount)).toEqual([468, '45', 238])
    // What could not be read has not been stored before.
    expect([page.invoices.length, page.usable.every(({ InvoiceId }) => InvoiceId)]).toEqual([6, true])
  })

  test('a correction that comes while the next invoice is being corrected stands beside that one', async () => {
    const page = await loaded(photograph('each'))
    const [late, next] = [page.invoices[5]!, page.invoices[1]!]
    const form = await correcting(late)
    Object.assign(form, { invoiceType: 10500, invoiceAmount: '45' })
    const arrive = service.slow('AddCostInvoices')
    const saving = form.identifyInvoice()
    navigateBack()
    const other = await correcting(next)
    arrive()
    await saving
    Object.assign(other, { invoiceType: 10500, invoiceAmount: '46' })
    await other.identifyInvoice()
    await page.fire('show')
    expect(page.usable.map(({ TotalAmount }) => TotalAmount)).toEqual(expect.arrayContaining(['45', '46']))
  })

  test('an editor shows the invoice that was corrected, also after the return', async () => {
    const editor = await open(ExpenseEditCostPage, editing(costOf(45)))
    await saveAsTaxiReceipt(editor.identifyList[0]!, editor)
    expect(editor.identifyList).toMatchObject([{ ErrorType: 0, TotalAmount: '45' }])

    const form = await correcting(editor.identifyList[0]!)
    Object.assign(form, { invoiceType: 10500, invoiceAmount: '46' })
    const arrive = service.slow('AddCostInvoices')
    const saving = form.identifyInvoice()
    navigateBack()
    await editor.fire('show')
    arrive()
    await saving
    expect(editor.identifyList).toMatchObject([{ ErrorType: 0, TotalAmount: '46' }])

    const correction = { old: editor.identifyList[0]!, invoice: { TotalAmount: '47' } }
    const again = reloadPage(editor, ExpenseEditCostPage, () => chosenFor('invoice').give(correction, currentPage()))
    await again.loaded
    expect(again.page.identifyList).toMatchObject([{ TotalAmount: '47' }])
  })

  test('the amount of a red invoice stays below 0', async () => {
    const cost = addCost(service.world, member, { amount: -320, category: '办公用品' })
    const editor = await open(ExpenseEditCostPage, editing(cost))
    service.answerNext('SaveExpenseCostInfo', ok({ Id: cost.id }))
    await editor.saveCost()
    expect(sent('SaveExpenseCostInfo')).toMatchObject({ PayAmount: '-320' })

    const form = await open(() => EditInvoicePage(newCosts), { invoiceType: '10500', invoiceAmount: '-320' })
    await form.identifyInvoice()
    expect(sent('AddCostInvoices')).toMatchObject({ InvoiceAmount: '-320' })
  })

  test('an invoice keeps its own amount where the row is hidden, and nothing that was typed for another type', async () => {
    const query = { invoiceType: '10010', invoiceNumber: '1', invoiceCode: '1', invoiceDate: '2026-03-01', checkCode: '123456' }
    for (const invoiceAmount of ['88.50', '']) {
      const form = await open(() => EditInvoicePage(newCosts), { ...query, invoiceAmount })
      form.invoiceAmount = '5'
      void form.identifyInvoice()
    }
    await vi.waitFor(() => expect(service.sent('AddCostInvoices').map(({ InvoiceAmount }) => InvoiceAmount)).toEqual(['88.50', '']))
  })

  test.each([
    ['10004', { amount: 'optional', needCheckCode: true }, { amount: 'hidden', needCheckCode: true }],
    [10016, { onlySave: false, code: 'hidden' }, { onlySave: true, code: 'optional' }],
    [10500, { onlySave: true, amount: 'optional' }, { onlySave: true, amount: 'required' }],
  ])('the modules ask differently for type %s', (type, classic, newer) => {
    expect([invoiceRuleOf(classicInvoiceForm, type), invoiceRuleOf(newInvoiceForm, type)]).toMatchObject([classic, newer])
  })
})
