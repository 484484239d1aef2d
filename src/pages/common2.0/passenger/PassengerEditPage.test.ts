import { beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import { DeleteCustomerIdentity, GetIdentityTypeList } from '@/common/endpoints/travellers/identity'
import { GetPassengerInfoV2, MaintainPassengerV2 } from '@/common/endpoints/travellers/passengers'
import { tellRefusal } from '@/common/refusals'
import { changeSettings } from '@/common/settings'
import { isValidEmail } from '@/common/utils/text'
import { followEditor } from '@/mixins/travellers/corrections'
import { chosenNationality } from '@/mixins/travellers/handOver'
import { readIdCard } from '@/mixins/travellers/idCard'
import type { Member } from '../../../../service/subjects/members/members'
import { asPassenger, keptBy, travellersOf } from '../../../../service/subjects/travellers/travellers'
import { reloadPage, startService } from '../../../../service/testing'
import { CompoundSurnames, splitChineseName } from './chineseName'
import { PassengerEditPage } from './PassengerEditPage'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
})

async function open(query: Query) {
  const page = openPage(PassengerEditPage, query)
  await Promise.all([page.fire('load'), page.fire('show')])
  await vi.waitFor(() => expect(page.types).not.toEqual([]))
  return page
}
const stored = (name: string) => travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!
const openStored = (name: string, query?: Query) => open({ passengerId: `${stored(name).Id}`, memberId: stored(name).CustomerId, ...query })
const sent = () => service.sent(MaintainPassengerV2.address).at(-1)!
async function agreeing(question: Promise<unknown>) {
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await question
}

test('the kinds of certificate can be asked for again', async () => {
  service.failNext(GetIdentityTypeList.address)
  const page = openPage(PassengerEditPage)
  await vi.waitFor(() => expect(page.haveTypesFailed).toBe(true))
  await page.loadTypes()
  expect([page.haveTypesFailed, page.addableTypes[0]?.Name]).toEqual([false, '身份证'])
})

test('a new traveller is checked step by step and saved once', async () => {
  const page = await open({ tabType: '1' })
  page.addCertificate(page.addableTypes[0]!)
  const card = page.form.IdentityInfos[0]!
  const steps = [
    ['请输入中文姓名', page.form, { Name: '欧' }],
    ['中文姓名最少是两个字', page.form, { Name: ' 欧阳小明 ' }],
    ['请输入英文姓！', page.form, { ElastName: 'O' }],
    ['请输入英文名！', page.form, { EFirstName: 'X' }],
    ['请输入手机号码！', page.form, { Phone: '139' }],
    ['请输入正确的手机号码', page.form, { Phone: '13912345678', Email: 'a@b.c' }],
    ['请输入正确的电子邮箱', page.form, { Email: 'xm@example.com' }],
    ['请输入身份证证件号！', card, { IdentityNo: '123' }],
    ['请选择身份证证件有效期！', page, { isLongTerm: true }],
    ['请输入正确的身份证号码', card, { IdentityNo: '310104 19920229 002X' }],
  ] as const
  for (const [objection, target, mend] of steps) {
    await page.save()
    expect(dialogs.toast?.title).toBe(objection)
    Object.assign(target, mend)
  }
  page.leaveNumber(card)
  await page.convertName()

  service.failNext(MaintainPassengerV2.address)
  await page.save()
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await Promise.all([page.save(), page.save()])
  expect([dialogs.toast?.title, !!cover.value, service.calls(MaintainPassengerV2.address).length]).toEqual(['添加成功', false, 2])
  const day = asDay(new Date())
  const IdentityInfos = [{ ...card, ValidityDay: day, ValidityDayStr: day, IsLongTermEffective: 1 }]
  expect(sent()).toEqual({
    Id: 0,
    CustomerId: '',
    Name: '欧阳小明',
    ElastName: 'OUYANG',
    EFirstName: 'XIAOMING',
    Sex: 0,
    Birthday: '1992-02-29',
    AbbreviationId: 1,
    IdentityType: 1,
    IdentityInfos,
    Phone: '13912345678',
    Email: 'xm@example.com',
    ProductType: 0,
    IsInternational: false,
    IsTravelBussiness: 1,
  })
  expect(keptBy(service.world, member, true)[0]).toMatchObject({ CustomerName: '欧阳小明', Email: 'xm@example.com' })
})

test('an order form that has chosen the traveller hears his new name', async () => {
  const chosen = [{ ...stored('陈一鸣'), Name: '陈一鸣' }, { ...stored('夏小满'), Name: '夏小满' }]
  const form = openPage(() => ({ areCorrected: followEditor(() => chosen, { needed: [] }) }))
  const page = await openStored('夏小满')
  // The bullet of an iPhone's keyboard.
  page.form.Name = '阿依•古丽'
  await page.save()
  await form.fire('show')
  await vi.waitFor(() => expect(chosen.map(({ Name }) => Name)).toEqual(['陈一鸣', '阿依·古丽']))
  expect([form.areCorrected(), form.areCorrected()]).toEqual([true, false])

  const again = await openStored('阿依·古丽')
  again.addCertificate(again.addableTypes[0]!)
  again.setExpiry(Object.assign(again.form.IdentityInfos.at(-1)!, { IdentityNo: 'E1' }), '2099-01-01')
  await again.save()
  await form.fire('show')
  expect(chosen[1]!.IdentityInfos.at(-1)).toMatchObject(stored('阿依·古丽').IdentityInfos.at(-1)!)
})

test('an order form books nobody on a certificate that was deleted, though nothing was saved', async () => {
  const chosen = [asPassenger(stored('高原'))]
  const form = openPage(() => followEditor(() => chosen, { needed: [] }))
  for (const IdentityName of ['护照', undefined]) {
    const page = await openStored('高原', { tabType: '1' })
    await agreeing(page.deleteCertificate(page.form.IdentityInfos[0]!))
    navigateBack()
    await form.fire('show')
    expect(chosen).toMatchObject([{ IdentityName }])
  }
})

test('a manager may correct an employee\'s name, also where his role is told only now', async () => {
  member = service.signIn('accountant')
  changeSettings({ IsUserNewExpense: undefined, IsManage: 0 })
  const page = await open({ memberId: 'another' })
  expect(page.isNameFixed).toBe(false)
})

test('whoever has a rare character in his name can add a certificate, but nobody can write one', async () => {
  stored('王芳').CustomerName = '王䶮'
  const page = await openStored('王䶮')
  page.form.Sex = 1
  await page.save()
  expect([sent().Name, dialogs.modals]).toEqual(['王䶮', []])
  page.form.Name = '王㛃'
  void page.save()
  expect(dialogs.modals[0]?.content).toContain('不允许添加符号和数字')
})

test('a masked phone and an unknown birthday go back as they came; a stored number empties at its first focus only', async () => {
  const masked = await openStored('王芳')
  Object.assign(masked.form, { Sex: 1, Email: 'fang@example.com', Birthday: '1984-06-13' })
  await masked.save()
  expect([masked.isNameFixed, masked.canDeleteCertificates]).toEqual([true, false])
  expect(sent()).toEqual({
    Id: String(stored('王芳').Id),
    CustomerId: stored('王芳').CustomerId,
    Name: '王芳',
    ElastName: 'WANG',
    EFirstName: 'FANG',
    Sex: 1,
    Birthday: '1984-06-13',
    AbbreviationId: 1,
    IdentityType: 1,
    IdentityInfos: [expect.objectContaining({ IdentityId: 10091, IdentityNo: stored('王芳').IdentityInfos[0]!.IdentityNo })],
    Phone: expect.stringContaining('****'),
    Email: 'fang@example.com',
    ProductType: 0,
    IsInternational: false,
    IsTravelBussiness: 1,
  })

  const page = await openStored('李强')
  const passport = page.form.IdentityInfos[0]!
  page.focusNumber(passport)
  passport.IdentityNo += 'E9'
  page.focusNumber(passport)
  await page.save()
  expect([page.birthday, stored('李强')]).toMatchObject(['', { Birthday: '1900-01-01', IdentityInfos: [{ IdentityNo: 'E9' }] }])
})

test('on a hotel booking a stored or chosen nationality outlives every show, and only its certificate types count', async () => {
  const added = await open({ productType: '1' })
  expect(added.form).toMatchObject({ AbbreviationId: 0, IdentityType: 0 })

  const page = await openStored('高原', { productType: '1' })
  await page.fire('show')
  expect(page.form).toMatchObject({ AbbreviationId: 1, IdentityType: 1 })
  const arrive = service.slow(GetIdentityTypeList.address)
  for (const AbbreviationId of [2, 5]) {
    chosenNationality.give({ AbbreviationId, ChineseName: '某国' }, currentPage())
    await page.fire('show')
  }
  await page.fire('show')
  arrive()
  await vi.waitFor(() => expect(page.addableTypes).toEqual([{ Id: 6, Name: '外国人永久居留身份证' }]))
  await page.save()
  expect(sent()).toMatchObject({ AbbreviationId: 5, IdentityType: 1 })
})

test('the long term goes with the ID card alone', async () => {
  stored('高原').IdentityInfos[0]!.IsLongTermEffective = 1
  const page = await openStored('高原', { tabType: '1' })
  await agreeing(page.deleteCertificate(page.form.IdentityInfos[1]!))
  expect([page.isLongTerm, stored('高原').IdentityInfos.length]).toEqual([true, 1])
  // Without a reply it may be gone too.
  service.failNext(DeleteCustomerIdentity.address)
  await agreeing(page.deleteCertificate(page.form.IdentityInfos[0]!).catch(tellRefusal))
  expect([page.isLongTerm, page.addableTypes.length]).toEqual([false, 3])
})

test('a traveller who has not come cannot be saved over', async () => {
  service.failNext(GetPassengerInfoV2.address)
  expect(await openStored('高原')).toMatchObject({ content: undefined, failure: '网络异常，请检查网络' })
})

test.each([
  ['张三', 'ZHANG', 'SAN'],
  ['欧阳 小明', 'OUYANG', 'XIAOMING'],
  ['欧阳', 'OU', 'YANG'],
  ['吕一', 'LV', 'YI'],
  ['单乐', 'SHAN', 'LE'],
  ['张', '', ''],
])('%s is spelt %s %s', (text, surname, name) => {
  expect([splitChineseName(text), new Set(CompoundSurnames).size]).toEqual([{ surname, name }, 82])
})

test.each([
  ['310104850612003', { Birthday: '1985-06-12', Sex: 1 }],
  ['31010420010612004x', { Birthday: '2001-06-12', Sex: 0 }],
  ['310104850012003', undefined],
  ['310104199902310031', undefined],
  ['E41000000', undefined],
])('the ID card %s tells %o', (number, told) => expect(readIdCard(number)).toEqual(told))

test('an e-mail address', () => {
  expect(['a%+_.-@x.y-z.cn', 'a@b.c', 'a@b.c1', ' a@b.cn', 'a.cn'].map(isValidEmail)).toEqual([true, false, false, false, false])
})

test.each([false, true])('a reload keeps the entries but stores no certificate\'s number (typed anew: %s)', async (isTyped) => {
  const before = await openStored('张敏')
  const [first] = before.form.IdentityInfos
  before.form.Email = 'min@example.com'
  if (isTyped) {
    before.focusNumber(first!)
    first!.IdentityNo = 'E99887766'
  }
  const { page, stored, loaded } = reloadPage(before, PassengerEditPage)
  await loaded
  await vi.waitFor(() => expect(page.form.Email).toBe('min@example.com'))
  for (const { IdentityNo } of before.form.IdentityInfos) expect(stored).not.toContain(IdentityNo)
  // The old number must not be saved in the place of the new one.
  expect(page.form.IdentityInfos[0]!.IdentityNo).toBe(isTyped ? '' : first!.IdentityNo)
})
