import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { unfoldRoom } from '../atRest'
import { submitForm } from '../submitForm'

const createOrder = 'SubmitHotelOrder'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
  const tick = (name: string | RegExp) => page.getByRole('checkbox', { name }).filter({ visible: true }).tap()
  const see = (text: string | RegExp) => expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()

  async function book(room: string, rate: string) {
    const row = page.getByRole('listitem', { name: room, exact: true }).filter({ visible: true })
    await unfoldRoom(row)
    await row.getByRole('listitem', { name: rate }).getByRole('button', { name: /订/ }).last().tap()
  }

  async function putIn(room: number, ...names: string[]) {
    await button(new RegExp(`房间${room}.*入住人`)).tap()
    for (const name of names) await tick(name)
    await button(/^确认/).tap()
  }

  async function lookAtOtherDays() {
    await button('更改日期或房型').tap()
    await button(/^03-17/).tap()
    await button(/^3月23日/).tap()
    await button(/^3月24日/).tap()
    await expect(button(/^03-23/)).toBeVisible()
  }
  const closePopup = () => page.getByRole('dialog', { name: '选择日期或房型' }).getByRole('button', { name: '关闭' }).tap()

  /** Submits the form, which stays open: the service gives no answer. */
  async function order() {
    const { ResidentInfos, ApprovalerInfos, PolicyPriceInfo: { PolicyId }, ...terms } = await submitForm(page, createOrder)
    await button('留在本页').tap()
    const guests = ResidentInfos.map(({ RoomIndex, ResidentName }: Record<string, string>) => `${RoomIndex} ${ResidentName}`)
    return { ...terms, PolicyId, guests, approver: ApprovalerInfos.TravelApprovalerNotifiers[0].AuditorName }
  }

  return { button, tick, see, book, putIn, lookAtOtherDays, closePopup, order }
}

test('whatever the user looks at in between, the order is for whom and for what he has chosen', async ({ page, signIn, service }) => {
  test.slow()
  const { button, tick, see, book, putIn, lookAtOtherDays, closePopup, order } = handsOn(page)
  await signIn('traveller')
  await service.fail(createOrder)
  await leaveInRecord(page, { HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] } })
  await page.goto('/index.html#/pages/product3.0/hotel/list/list')
  await page.getByText('江畔花园酒店').tap()
  await page.getByRole('tab', { name: '大床房' }).tap()
  await book('大床房', '标准价')

  await page.getByRole('radio', { name: '2间' }).tap()
  await putIn(1, '陈一鸣', '张敏')
  await putIn(2, '孙悦')
  await button(/^预订部门/).tap()
  await page.getByText('市场部').tap()
  await button(/请自选审批人/).tap()
  await page.getByText('沈青').tap()
  await button(/确[认定]/).tap()
  await button(/^出差单/).tap()
  await tick('CC20260003')
  await button(/^确/).tap()
  await page.getByLabel('手机号').fill('13900000009')
  await button(/^优惠券/).tap()
  await button('不使用优惠券').tap()

  const chosen = {
    guests: ['1 张敏', '2 孙悦'],
    RoomCount: 2,
    DepartmentId: 12,
    ExternalBusinessOrderIds: ['SQ20260003'],
    approver: '沈青',
    ContactsInfo: expect.objectContaining({ PhoneNum: '13900000009' }),
    UsedCoupons: [],
    IsTravelBussiness: 1,
  }
  const first = { CheckInDate: '2026-03-17', PolicyId: '321001-1-plain' }
  const later = { ...first, CheckInDate: '2026-03-23' }

  const detours: [name: string, detour: () => Promise<unknown>, room: object][] = [
    ['none', async () => {}, first],
    ['other days looked at', async () => {
      await lookAtOtherDays()
      await closePopup()
    }, first],
    ['other days booked', async () => {
      await lookAtOtherDays()
      await book('大床房', '标准价')
      await see('03月23日')
    }, later],
    ['a reload', async () => {
      await page.reload()
      await see('张敏')
    }, later],
    ['free cancellation', () => button('换').tap(), { ...later, PolicyId: '321001-1-refund' }],
  ]
  for (const [name, detour, room] of detours) {
    await detour()
    expect(await order(), name).toMatchObject({ ...chosen, ...room })
  }

  // The hotel's page shows the days that were booked last.
  await page.goBack()
  await expect(button(/^03-23/)).toBeVisible()
})
