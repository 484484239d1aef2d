import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import type { PersonName } from '../../../../service/subjects/members/people'
import { givenTop, ok, reloadPage, startService } from '../../../../service/testing'
import { DidiFormPage } from './DidiFormPage'
import { rideAtHand } from '@/mixins/car/rideRecord'
import { askedRow, chosenFor } from '@/mixins/pickers/picker'
import { stripPosition } from './stripPosition'

let service: ReturnType<typeof startService>
async function openForm(member: PersonName, prepare = () => {}) {
  service = startService()
  service.signIn(member)
  prepare()
  const page = openPage(DidiFormPage)
  await page.fire('load')
  chosenFor('department').give({ selectId: 11, selectName: '产品部' }, currentPage())
  await page.fire('show')
  await page.choices.knowsRegulations()
  return page
}
/** He has tapped before the service has told what fills this row. */
async function submitAndAgree(page: Awaited<ReturnType<typeof openForm>>, row: string) {
  const isSubmitted = page.submitOrder()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain(`${row}为`))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await isSubmitted
}
const arrivesAt = (route: string) => vi.waitFor(() => expect(currentPage()?.route).toBe(route))

test.each([[4, 330], [2, 0]])('of six regulations, number %i scrolls the strip to %i', (chosen, left) => {
  expect(stripPosition(6, chosen, 100)).toBe(left)
})

test('DiDi with an application leads to the choice of the city\'s rule', async () => {
  const page = await openForm('approver')
  await submitAndAgree(page, '成本中心')
  expect(rideAtHand().tcCarParams)
    .toMatchObject({ SupplierType: 3, RegulationId: 'R1', Reason: '差旅用车:', CostCenter: { CostCenterId: 11 } })
  await arrivesAt('pages/car/didi/checkUseType')
})

test('a forbidden regulation is neither preset nor taken; one without an application orders at once', async () => {
  const RegulationList = [{ RegulationId: 'R9', RegulationName: '接待' }, { RegulationId: 'R2', RegulationName: '加班', IsUsable: true }]
  const page = await openForm('approver', () => service.answerNext('api/didi/QueryDidiRegulations', ok({ RegulationList })))
  await page.checkDidiUseType(page.choices.regulations[0]!)
  expect(dialogs.modals[0]?.content).toBe('根据贵司的差旅标准，您目前不能使用接待用车功能')
  dialogs.modals = []
  await submitAndAgree(page, '成本中心')
  expect(service.sent('api/order/SubmitOrder')).toMatchObject([{ RegulationId: 'R2', ExternalBusinessOrderIds: [] }])
  await arrivesAt('pages/car/didi/ios')
})

test('the fast taxi takes no application at the place of work, and the picked cost centre', async () => {
  const page = await openForm('applicant')
  await page.checkDidiUseType(page.choices.regulations[1]!)
  await page.validateOrder(2)
  await page.demandApplication()
  expect([page.NeedTravelForm, page.applyId.length]).toEqual([2, 1])
  page.selectScene(2)
  page.selectCostCenter()
  const { current } = givenTop(askedRow)!
  chosenFor('costCenter').give({ ...current!, selectId: 12, selectName: '市场部', selectType: 1 })
  navigateBack()
  await page.fire('show')
  await page.submitOrder()
  expect(rideAtHand().tcCarParams).toMatchObject({
    SceneType: 2,
    Reason: '差旅用车:',
    ExternalBusinessOrderIds: [],
    CostCenter: { CostCenterName: '市场部' },
    ProjectCentreId: 0,
  })
  await arrivesAt('pages/car/index/index')
})

test('where the place of work is the only scene on offer, it is the chosen one', async () => {
  const CarSceneList = [{ SceneName: '工作地用车', SceneType: 2 }]
  const UseTypeList = [{ UseType: 1, UseTypeName: '差旅用车', IsUsable: true, NeedTravelForm: 2, CarSceneList }]
  const page = await openForm('applicant', () =>
    service.answerNext('api/order/GetBookingInfos', ok({ SupplierTypeInfos: [{ SupplierType: 2, SupplierName: '极速打车' }], UseTypeList })))
  expect([page.choices.SceneType, page.NeedTravelForm]).toEqual([2, 0])
})

test('on platform 0 a ride that differs from its application needs a reason', async () => {
  const page = await openForm('applicant', () => service.answerNext('GetExternalOrderInfos', ok({
    ProcessInstanceList: [
      { ProcessInstanceId: 'SQ20260001', IsMatchTravel: false, TravelPassengers: [{ CustomerId: GetSettings().MemberInfo!.MemberId }] },
    ],
  })))
  page.choices.setPlatform(0)
  await page.submitOrder()
  expect(dialogs.toast?.title).toBe('请输入行程变更原因')
  page.checkLength('客户改期')
  await page.submitOrder()
  expect(service.sent('api/order/SubmitOrder')).toMatchObject([{ SupplierType: 0, TravelChangeReason: '客户改期' }])
})

test('a reload keeps the chosen regulation, also when they were not there at first', async () => {
  const RegulationList = ['R1', 'R2'].map(RegulationId => ({ RegulationId, RegulationName: RegulationId, IsUsable: true }))
  const answer = () => service.answerNext('api/didi/QueryDidiRegulations', ok({ RegulationList }))
  const page = await openForm('approver', answer)
  await page.checkDidiUseType(page.choices.regulations[1]!)
  service.failNext('api/didi/QueryDidiRegulations')
  answer()
  const { page: again, loaded } = reloadPage(page, DidiFormPage)
  await loaded
  await again.choices.knowsRegulations()
  expect(again.choices.currentDidiType?.RegulationId).toBe('R2')
})

test('what is picked after the app was ended under the picker takes the place of the earlier choice', async () => {
  const page = await openForm('marketer')
  chosenFor('reason').give({ id: 5 }, currentPage())
  await page.fire('show')
  page.selectCostCenter()
  const { page: again, loaded } = reloadPage(page, DidiFormPage, () => {
    chosenFor('department').give({ selectId: 12, selectName: '市场部' }, currentPage())
    chosenFor('costCenter').give({ selectId: 13, selectName: '研发部', selectType: 1 }, currentPage())
    chosenFor('reason').give({ id: 7 }, currentPage())
  })
  await loaded
  expect([again.DepartmentId, again.costCenter.CostCenterId, again.finance.checkFinanceReason.id]).toEqual([12, 13, 7])
})

test('who looks at another scene and comes back finds his cost centre', async () => {
  const page = await openForm('applicant')
  await page.validateOrder(2)
  await page.demandApplication()
  await page.proposal.demand()
  const { CostCenterId } = page.costCenter
  page.selectScene(2)
  await nextTick()
  page.selectScene(1)
  await page.proposal.settled()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([page.costCenter.CostCenterId, CostCenterId > 0]).toEqual([CostCenterId, true])
  // The switch came late: now another part tells who bears the costs.
  changeSettings({ openFinanceSystem: 1 })
  expect(page.costCenter.CostCenterId).toBe(0)
})

test('a cost centre that did not load says why until it has', async () => {
  const page = await openForm('applicant')
  await page.demandApplication()
  await page.proposal.load()
  const { CostCenterId } = page.costCenter
  service.answerNext('GetCostCenter', { code: '0002', message: '成本中心维护中' })
  await page.proposal.load()
  expect([page.proposal.failure, page.costCenter.CostCenterId]).toEqual(['成本中心维护中', 0])
  await page.proposal.load()
  expect([page.proposal.failure, page.costCenter.CostCenterId]).toEqual([undefined, CostCenterId])
})
