import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { ApplyForSupply } from '@/common/endpoints/hotel/insurance'
import { startService } from '../../../../service/testing'
import { HotelInsuranceDetailPage, InsuranceClaimProcessPage, InsuranceClaimSupplyPage } from './InsurancePages'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each([
  ['H20260005', 'pages/test', undefined],
  ['H20260011', 'application', undefined],
  ['H20260012', 'process', undefined],
  ['H20260013', 'supply', '请补充未入住证明&付款凭证'],
  ['H20260014', 'pages/test', undefined],
])('the link of %s leads to %s', async (orderNo, route, reply) => {
  const page = openPage(HotelInsuranceDetailPage, { orderNo })
  await page.fire('show')
  page.goApplication()
  expect([currentPage()!.route.endsWith(route), currentPage()!.query.reply]).toEqual([true, reply])
})

test('further material needs both sections, keeps their order, and is sent once', async () => {
  phone.pickImages = async () => [new File(['picture'], 'a.jpg', { type: 'image/jpeg' })]
  phone.compressImage = async file => file
  const below = openPage(HotelInsuranceDetailPage, { orderNo: 'H20260013' })
  await below.fire('show')
  const page = openPage(InsuranceClaimSupplyPage, { orderNo: 'H20260013', reply: 'null' })
  expect(page.reply).toBe('暂无回复')
  await page.handleUpload(1)
  await page.handleSubmit()
  expect(dialogs.toast?.title).toBe('请上传材料')
  for (const section of [0, 0, 0]) await page.handleUpload(section)
  page.handleDelete(0, 1)
  service.failNext(ApplyForSupply.address)
  await page.handleSubmit()
  expect(dialogs.toast?.title).toContain('申请可能已提交')
  await Promise.all([page.handleSubmit(), page.handleSubmit()])
  expect([service.calls(ApplyForSupply.address).length, currentPage()]).toMatchObject([2, { route: 'pages/test' }])
  expect(below.insurance).toMatchObject({ Status: 60, ButtomName: '理赔进度' })

  const progress = openPage(InsuranceClaimProcessPage, { orderNo: 'H20260013' })
  await progress.fire('load')
  expect(progress.content).toMatchObject({ Status: 51, Stuffs: [2, 4, 1].map(number => `/images/uploads/${number}`) })
})
