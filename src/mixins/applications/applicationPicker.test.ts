import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { type Opened, openPage, type Query } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { applicationWithId } from '../../../service/subjects/applications/applications'
import { colleagueId } from '../../../service/subjects/travellers/staff'
import { enterPage, ok, reloadPage, startService } from '../../../service/testing'
import { type ApplicationPicker, applicationPickerMixin } from './applicationPicker'
import { uncovered } from './coverage'
import { applicationRow, type ExternalParam, type TravelApplyBill } from './handOver'

const { address } = GetExternalOrderInfos

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  form = openPage(() => ({ ask: applicationRow(applications => (taken = applications)) }))
  taken = undefined
  trip = { ProductType: 1, departDate: asDay(new Date()), DstCity: '上海' }
})

/** What the form has got. */
let taken: TravelApplyBill[] | undefined
let form: Opened<{ ask: ReturnType<typeof applicationRow> }>
let trip: ExternalParam

async function open(query: Query, generation: 'current' | 'older' = 'current', people = ['孙悦', '钱程']) {
  const travellers = people.map(Name => ({ Name, CustomerId: colleagueId(Name), NeedTravelForm: 2 }))
  form.ask({ travellers: [...travellers, { Name: '刘洋', NeedTravelForm: 2 }], trip, chosen: taken }, query)
  const page = enterPage(() => applicationPickerMixin(generation))
  await page.fire('load')
  return page
}
async function confirm(page: ApplicationPicker) {
  page.confirm()
  await form.fire('show')
}
const tap = (page: ApplicationPicker, serial: number) => page.toggle(page.shown[serials(page.shown).indexOf(serial)]!)
const serials = (applications: { ProcessInstanceId: string }[] = []) => applications.map(one => Number(one.ProcessInstanceId.slice(-1)))

test('everybody who needs an application must be on exactly one', async () => {
  const page = await open({ productType: '1' })
  page.confirm()
  expect(dialogs.toast?.title).toBe('孙悦、钱程必须选择出差单')
  for (const serial of [6, 3, 5]) tap(page, serial)
  page.confirm()
  expect([dialogs.toast?.title, dialogs.modals[0]?.content]).toEqual(['钱程必须选择出差单', '一个出行人只能选择一张出差单'])
  expect(taken).toBeUndefined()

  page.searchText = '钱'
  tap(page, 4)
  await confirm(page)
  expect(taken).toMatchObject([{ TravelList: [{ originalPlace: '杭州' }] }, { TravelPassenger: '钱程' }])

  const again = await open({ productType: '1' })
  expect([serials(again.shown.filter(({ isSelect }) => isSelect)), again.canConfirm]).toEqual([[3, 4], true])
  applicationWithId(service.world, 'SQ20260003')!.state = 'revoked'
  expect(serials((await open({ productType: '1' })).chosen)).toEqual([4])
  service.answerNext(address, ok({ ProcessInstanceList: [] }))
  expect((await open({ productType: '1' })).chosen).toEqual([])
  applicationWithId(service.world, 'SQ20260003')!.state = 'approved'
  trip.DstCity = '北京'
  expect((await open({ productType: '1' })).chosen).toEqual([])
  expect(serials((await open({ productType: '1' }, 'older')).chosen)).toEqual([3, 4])
})

test('an application to begin with passes at once', async () => {
  await confirm(await open({ ProcessInstanceId: 'SQ20260006' }))
  expect(serials(taken)).toEqual([6])
})

test.each<[Query, number[], number[]]>([
  [{ productType: '1' }, [3, 4], [3, 4]],
  [{ ProcessInstanceId: 'SQ20260006' }, [], [6]],
  [{ productType: '1', ProcessInstanceId: 'SQ20260003' }, [3, 4], [4]],
])('with %o, taps on %j are still there after a reload', async (query, taps, ticked) => {
  const page = await open(query)
  for (const serial of taps) tap(page, serial)
  const { page: again, loaded } = reloadPage(page, () => applicationPickerMixin('current'))
  await loaded
  expect([serials(again.chosen), serials(again.shown.filter(({ isSelect }) => isSelect)), again.canConfirm])
    .toEqual([ticked, ticked, page.canConfirm])
})

test.each([
  [{ productType: '71', iscanchangetravel: 'true' }, { ProductType: 7, TicketModel: 71 }, true],
  [{ productType: '72', iscanchangetravel: 'true' }, { ProductType: 72 }, false],
  [
    { productType: '6', addedDates: '2030-01-01,2030-01-03', rechargeBookingInfo: '{"DepCityName":"苏州"}' },
    { TicketModel: 0, OrgCity: '苏州', AddedTravelDateList: ['2030-01-01', '2030-01-03'] },
    false,
  ],
  [{ productType: 'wf', rechargeBookingInfo: '{' }, { ProductType: 1, OrgCity: '' }, false],
])('%o asks with %o', async (query, body, canChange) => {
  const page = await open(query)
  expect(service.calls(address)[0]!.body).toMatchObject(body)
  expect(page.isSelectable({ ...page.shown[0]!, IsMatchTravel: false })).toBe(canChange)
})

test('without a reply it can be asked again; without travellers nothing is asked', async () => {
  service.failNext(address)
  const page = await open({ productType: '1' })
  expect(page.failure).toBe('网络异常，请检查网络')
  await page.load()
  expect(serials(page.shown)).toEqual([3, 4, 5, 6])

  await open({ productType: '1' }, 'current', [])
  expect([dialogs.toast?.title, service.calls(address).length]).toEqual(['暂未获取到出行人信息', 2])
})

test.each([
  [{ Name: 'LI LEI' }, false, true],
  [{ Name: 'Li Lei', CustomerId: 'another' }, false, false],
  [{ Name: 'Lei' }, false, false],
  [{ Name: 'Lei' }, true, true],
  [{}, true, false],
])('%o, with a rail account %s, covers Li Lei: %s', (person, isRailAccount, isCovered) => {
  const application = { ProcessInstanceId: '', ProductType: 0, BusinessTripReason: '', TravelList: [], TravelPassengers: [person] }
  expect(uncovered([{ Name: 'Li Lei', CustomerId: 'his', NeedTravelForm: 2 }], [application], isRailAccount).length === 0).toBe(isCovered)
})
