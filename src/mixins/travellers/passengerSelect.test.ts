import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { GetPassengerListV2, GetPassengerListV3, GetPassengerListV4, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { changeSettings } from '@/common/settings'
import { forPicker } from '@/mixins/hotel/order/guestRules'
import type { Member } from '../../../service/subjects/members/members'
import { colleagueId } from '../../../service/subjects/travellers/staff'
import { asPassenger, staffOf } from '../../../service/subjects/travellers/travellers'
import { leaveSettings, okFields, openGiven, refuse, reloadPage, startService } from '../../../service/testing'
import { followEditor, outdateTraveller } from './corrections'
import { type ChosenTravellers, type WantedTravellers, wantedTravellers } from './handOver'
import { type PassengerSelect, passengerSelectMixin } from './passengerSelect'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
  // The order form.
  openPage(() => ({}))
})

async function open(query: Query, wanted: Partial<WantedTravellers> = {}, generation: 'current' | 'older' = 'current') {
  const page = openGiven(wantedTravellers, { chosen: [], maxCount: 2, ...wanted }, () => passengerSelectMixin(generation), query)
  await page.fire('show')
  return page
}
const openRoom = (room: Partial<WantedTravellers>) => open({ productType: '1' }, { roomId: 2, ...room })
/** What the form finds when the picker has closed. */
const handed = () => currentPage()!.drafts.travellers as ChosenTravellers | undefined
const stored = (name: string) => staffOf(service.world, member.enterprise).find(({ CustomerName }) => CustomerName === name)!
/** In the editor. */
function save(name: string, changes: object) {
  const { Id: PassengerId, CustomerId } = stored(name)
  Object.assign(stored(name), changes)
  outdateTraveller({ PassengerId, CustomerId })
}
const row = (page: PassengerSelect, name: string, place = 0) => page.list.rows.filter(({ Name }) => Name === name)[place]!
const names = (records: PassengerRecord[] = []) => records.map(({ Name }) => Name)
const lastBody = ({ address }: { address: string }) => service.calls(address).at(-1)!.body

test('travellers are ticked up to the limit, keep their certificate through a search, and are handed over in that order', async () => {
  service.withoutGaps()
  const page = await open({ productType: '5' })
  page.confirm()
  expect([dialogs.toast?.title, handed()]).toEqual(['请至少选择一个常用旅客', undefined])

  page.tick(row(page, '孙悦'))
  page.tick(row(page, '张敏'))
  page.chooseCertificate(row(page, '张敏'), 1)
  page.tick(row(page, '钱程'))
  expect(dialogs.toast?.title).toBe('最多选择2人')

  await page.search('(')
  expect(names(page.list.rows)).toEqual(['孙悦', '张敏'])
  await page.fire('show')
  page.confirm()
  expect(handed()?.people).toMatchObject([
    { Name: '孙悦', NeedTravelForm: 2, IdentityName: '身份证' },
    { Name: '张敏', IdentityName: '护照', IdentityType: 2 },
  ])
})

test('for a flight abroad he begins with the certificate that it takes, wherever that stands', async () => {
  service.withoutGaps()
  const page = await open({ productType: '5', isInternational: '1' }, { condition: { VerificationTips: '', ...{ IdentityTypes: [2] } } })
  page.tick(row(page, '张敏'))
  page.confirm()
  expect(handed()?.people).toMatchObject([{ Name: '张敏', IdentityName: '护照', IdentityType: 2 }])
})

test('who has no certificate that the booking takes cannot be ticked, also where the service does not say why', async () => {
  const card = { IdentityId: 1, IdentityType: 1, IdentityName: '身份证', IdentityNo: '1', IsOptional: '0' }
  const PassengerStuffList = [{ Id: 5, CustomerName: '王伟', Usable: true, IdentityInfos: [card] }]
  service.answerNext(GetPassengerListV4.address, okFields({ Data: { PassengerStuffList } }))
  const page = await open({ productType: '5', isInternational: '1' }, { condition: { VerificationTips: '' } })
  page.tick(row(page, '王伟'))
  expect([page.selection, row(page, '王伟').Message]).toEqual([[], '没有可用于本次预订的证件，请补全'])

  // Without a condition, a service that writes every field has merely left it at 0.
  service.answerNext(GetPassengerListV3.address, okFields({ Data: { PassengerStuffList } }))
  const atHome = await open({ productType: '5' })
  atHome.tick(row(atHome, '王伟'))
  expect(names(atHome.selection)).toEqual(['王伟'])
})

test('ticks outlive a reload, also when all were taken away', async () => {
  service.withoutGaps()
  let page = await open({ productType: '5' }, { chosen: [asPassenger(stored('孙悦'))] })
  page.tick(row(page, '张敏'))
  page.chooseCertificate(row(page, '张敏'), 1)
  async function reload() {
    const again = reloadPage(page, () => passengerSelectMixin('current'))
    await again.loaded
    page = again.page
  }
  await reload()
  expect(page.selection.map(({ Name, IdentityIndex }) => [Name, IdentityIndex])).toEqual([['孙悦', 0], ['张敏', 1]])
  for (const name of ['孙悦', '张敏']) page.tick(row(page, name))
  await reload()
  expect(page.certificateOf(row(page, '张敏'))?.IdentityName).toBe('护照')
  await page.openTab({ tabType: 1 })
  await reload()
  expect([page.selection, page.tabType, names(page.list.rows)]).toEqual([[], 1, ['刘洋', '高原']])
})

test('two employees of one name and without a record are told apart', async () => {
  const page = await open({ productType: 'wf' }, { maxCount: 3 })
  for (const place of [0, 1, 1]) page.tick(row(page, '张伟', place))
  expect([page.maxCount, page.noun]).toEqual([3, '乘机人'])
  expect(page.selection).toMatchObject([{ CustomerId: row(page, '张伟').CustomerId }])
})

test('who cannot travel cannot be ticked, but can be unticked', async () => {
  const page = await open({ productType: '5' }, { chosen: [{ ...asPassenger(stored('张建国')), Usable: true, Message: '' }] })
  page.tick(row(page, '张建国'))
  page.tick(row(page, '张建国'))
  page.tick(row(page, '张蕾'))
  expect([page.selection, dialogs.modals[0]?.content]).toEqual([[], '您没有为该员工预订的权限，请联系管理员'])
})

test('a room for one swaps its guest, offers nobody from another room, and keeps to one kind of guest', async () => {
  const page = await openRoom({ maxCount: 1, chosen: [asPassenger(stored('钱程'))], inOtherRooms: [asPassenger(stored('张伟'))] })
  expect([0, 1].map(place => row(page, '张伟', place).Message || '')).toEqual(['当前出行人已入住其他房间', ''])
  page.tick(row(page, '张敏'))
  page.tick(row(page, '张伟'))
  expect([await page.mayOpenTab({ tabType: 0 }), dialogs.modals[0]?.content]).toEqual([false, '同一个房间不可以同时选择内部与外部常用旅客。'])
  page.confirm()
  expect(lastBody(GetPassengerListV4)).toHaveProperty('VerificationCondition', null)
  expect(handed()).toMatchObject({ roomId: 2, people: [{ Name: '张敏' }] })
})

test('a room of typed-in guests opens on the outside persons, with them first', async () => {
  const typed = { Id: 0, Name: '路人', CustomerName: '' }
  const page = await openRoom({ chosen: [typed] })
  expect([page.tabType, names(page.list.rows), lastBody(GetPassengerListV4).SelectPassengers]).toEqual([1, ['路人', '刘洋', '高原'], []])
  expect(page.chosenAs(row(page, '路人'))).toBeDefined()
})

test('a guest of the last order keeps his name in Latin letters, and the certificate that he was booked on', async () => {
  const { IdentityId, IdentityType } = stored('张敏').IdentityInfos[1]!
  const latin = { EFirstName: 'MIN', ElastName: 'ZHANG' }
  const page = await openRoom({ chosen: [forPicker({ ...asPassenger(stored('张敏')), ...latin, IdentityId, IdentityType })] })
  page.confirm()
  expect(handed()?.people).toMatchObject([{ ...latin, IdentityId, IdentityName: '护照' }])
})

test('what the editor has changed reaches the selection', async () => {
  const page = await open({ productType: '5' })
  page.tick(row(page, '张敏'))
  page.chooseCertificate(row(page, '张敏'), 2)
  page.tick(row(page, '张伟'))
  page.edit(row(page, '张伟'))
  expect(currentPage()!.query).toMatchObject({ passengerId: '0', name: '张伟', memberId: colleagueId('张伟'), tabType: '0' })

  save('张敏', { IdentityInfos: stored('张敏').IdentityInfos.slice(1) })
  save('张伟', { Id: 77, IdentityInfos: [{ IdentityId: 7, IdentityType: 2, IdentityName: '护照', IdentityNo: 'E1' }] })
  service.failNext(GetPassengerListV3.address)
  await page.fire('show')
  navigateBack()
  await page.confirm()
  expect(handed()?.people).toMatchObject([{ IdentityIndex: 1, IdentityName: '港澳通行证' }, { Id: 77, IdentityNo: 'E1' }])
})

test('whom the editor has corrected is booked so, though the list is late or does not come', async () => {
  const guests = ['张敏', '孙悦'].map(name => asPassenger(stored(name)))
  const page = await openRoom({ chosen: guests })
  page.edit(row(page, '张敏'))
  save('张敏', { CustomerName: '张大敏' })
  const arrive = service.slow(GetPassengerListV4.address)
  const shown = page.fire('show')
  navigateBack()
  const confirmed = page.confirm()
  expect(handed()).toBeUndefined()
  arrive()
  await Promise.all([shown, confirmed])
  expect(names(handed()?.people)).toEqual(['张大敏', '孙悦'])

  const again = await openRoom({ chosen: handed()!.people })
  again.edit(row(again, '孙悦'))
  save('孙悦', { CustomerName: '孙大悦' })
  service.failNext(GetPassengerListV4.address)
  navigateBack()
  await again.fire('show')
  expect(names(again.selection)).toEqual(['张大敏', '孙大悦'])
})

test('whom the editor corrects is booked so, though a list has come while it lay on the page', async () => {
  const page = await open({ productType: '5' }, { chosen: [asPassenger(stored('张敏'))] })
  const waitFor = (status: string) => vi.waitFor(() => expect(page.list.status).toBe(status))
  async function leaveEditor() {
    const arrive = service.slow(GetPassengerListV3.address)
    navigateBack()
    void page.fire('show')
    await waitFor('loading')
    return () => (arrive(), waitFor('more'))
  }
  page.edit(row(page, '张敏'))
  const arriveFirst = await leaveEditor()
  page.edit(row(page, '张敏'))
  await arriveFirst()
  save('张敏', { CustomerName: '张大敏' })
  const arrive = await leaveEditor()
  const confirmed = page.confirm()
  await arrive()
  await confirmed
  expect(names(handed()?.people)).toEqual(['张大敏'])
})

test('who is ticked while a new list is under way is booked as it tells of him', async () => {
  const page = await open({ productType: '5' })
  page.edit(row(page, '张伟'))
  save('张伟', { Id: 77, IdentityInfos: [{ IdentityId: 7, IdentityType: 2, IdentityName: '护照', IdentityNo: 'E1' }] })
  const arrive = service.slow(GetPassengerListV3.address)
  navigateBack()
  void page.fire('show')
  await vi.waitFor(() => expect(page.list.status).toBe('loading'))
  page.tick(row(page, '张伟'))
  arrive()
  await vi.waitFor(() => expect(page.list.status).toBe('more'))
  await page.confirm()
  expect(handed()?.people).toMatchObject([{ Id: 77, IdentityNo: 'E1' }])
})

test('who was deleted after a correction leads back to the form, and can be taken out in the list', async () => {
  const page = await open({ productType: '5' })
  page.tick(row(page, '张敏'))
  save('张敏', {})
  const staff = staffOf(service.world, member.enterprise)
  staff.splice(staff.indexOf(stored('张敏')), 1)
  await page.confirm()
  expect(names(handed()?.people)).toEqual(['张敏'])
  const again = await open({ productType: '5' }, { chosen: handed()!.people })
  again.tick(row(again, '张敏'))
  expect(again.selection).toEqual([])
})

test('an employee whose record was made anew is still ticked, and booked with the new one', async () => {
  const page = await open({ productType: '5' }, { chosen: [{ ...asPassenger(stored('张敏')), Id: 5 }] })
  expect(names(page.list.rows).filter(name => name === '张敏')).toHaveLength(1)
  await page.confirm()
  expect(handed()?.people).toMatchObject([{ Id: stored('张敏').Id }])
})

test('the certificate that was tapped is chosen, though a new list has come meanwhile', async () => {
  const page = await open({ productType: '5' })
  page.tick(row(page, '张敏'))
  const asked = row(page, '张敏')
  stored('张敏').IdentityInfos.shift()
  await page.reload()
  page.chooseCertificate(asked, 2)
  page.confirm()
  expect(handed()?.people).toMatchObject([{ IdentityName: '港澳通行证' }])
})

test('a certificate that the editor has added reaches the order form with its id', async () => {
  const added = { IdentityId: 0, IdentityType: 2, IdentityName: '护照', IdentityNo: 'E1' }
  const [card] = stored('孙悦').IdentityInfos
  const chosen = [{ ...asPassenger(stored('孙悦')), IdentityInfos: [card!, added], IdentityIndex: 1 }]
  const form = openPage(() => followEditor(() => chosen, { needed: [] }))
  save('孙悦', { IdentityInfos: [card!, { ...added, IdentityId: 77 }] })
  await form.fire('show')
  expect(chosen).toMatchObject([{ IdentityId: 77, IdentityNo: 'E1' }])
})

test('an international flight takes only the certificates of its condition', async () => {
  const condition = { VerificationTips: '请使用护照', ...{ IdentityTypes: [2] } }
  const page = await open({ productType: '5', isInternational: '1' }, { chosen: [asPassenger(stored('张敏'))], condition })
  page.chooseCertificate(row(page, '张敏'), 1)
  expect([page.certificateTips, page.certificateOf(row(page, '张敏'))?.IdentityName]).toEqual(['请使用护照', '护照'])
  page.confirm()
  expect(handed()?.people).toMatchObject([{ IdentityName: '护照' }])
})

test.each([
  [{}, {}, 3, '陈一鸣'],
  [{}, { pageFrom: '12306' }, 1, '陈一鸣'],
  [{ covered: [{ CustomerId: colleagueId('姜宁') }] }, { productType: '6' }, 2, '姜宁'],
])('tabs and first row with %o and %o', async (wanted, query, tabs, first) => {
  const page = await open(query, wanted)
  expect([page.tabs.length, page.list.rows[0]!.Name]).toEqual([tabs, first])
})

test('a private booking lists the companions, and outside persons need a permission', async () => {
  leaveSettings({ bookingMethod: 0 })
  const privately = await open({ productType: '5' })
  expect([privately.tabs, names(privately.list.rows)]).toEqual([[], ['陈一鸣', '夏小满']])

  service.signIn('noHotels')
  const page = await open({})
  expect([await page.mayOpenTab({ tabType: 1 }), dialogs.modals[0]?.content]).toEqual([false, expect.stringContaining('不具备帮外部人员预订的权限')])
})

test('a companion is deleted after a question', async () => {
  const page = await open({})
  await page.openTab({ tabType: 2 })
  const removal = page.remove(row(page, '夏小满'))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await removal
  expect([dialogs.toast?.title, names(page.list.rows)]).toEqual(['删除成功', ['陈一鸣']])
})

test('no page is skipped or listed twice, and a late reply changes nothing', async () => {
  const page = await open({ productType: '5' }, { chosen: [asPassenger(stored('姜宁'))] })
  page.tick(row(page, '姜宁'))
  service.failNext(GetPassengerListV3.address)
  await page.fire('reachBottom')
  while (page.list.status === 'more') await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect(page.list.rows).toHaveLength(staffOf(service.world, member.enterprise).length)

  const arrive = service.slow(GetPassengerListV3.address)
  const late = page.search('张')
  await vi.waitFor(() => expect(lastBody(GetPassengerListV3).Name).toBe('张'))
  await page.search('孙')
  arrive()
  await late
  expect(names(page.list.rows)).toEqual(['孙悦'])

  service.answerNext(GetPassengerListV3.address, refuse('系统繁忙', '500'))
  await page.search('钱')
  expect(page.list.failure).toBe('系统繁忙')
})

test('the older list sends the trip, and toasts a message', async () => {
  changeSettings({ tapDepat: { szm: 'SHH' }, tapArrive: { szm: 'BJP' } })
  const train = await open({ productType: '6' }, { applicationIds: ['SQ20260001'] }, 'older')
  expect(lastBody(GetPassengerListV2)).toMatchObject({ ProductType: '6', DepartAirportCode: 'SHH', ExternalIds: ['SQ20260001'] })
  train.tick(row(train, '张建国'))
  expect(dialogs.toast?.title).toBe('该员工账号已停用，无法预订')
})
