import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { startService } from '../../../../service/testing'
import { CheckInVoucherPage } from './CheckInVoucherPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(orderNo: string) {
  const page = openPage(() => CheckInVoucherPage(async () => 'data:image/png;base64,AA=='), { orderNo })
  await page.fire('load')
  return page
}

test('without a reply it can be asked for again; so after a refusal', async () => {
  service.failNext(GetHotelOrderInfo.address)
  const page = await open('H20260009')
  expect(page).toMatchObject({ failure: expect.any(String), loaded: false })
  await page.getOrderDetail()
  expect(page.boxes.map(({ title }) => title)).toEqual(['Trip Info', 'Flight Info'])
  page.switchLanage(0)
  expect(page.boxes[0]!.rows).toContainEqual(['房间数', '1间'])

  const refused = await open('H0')
  expect([refused.loaded, refused.failure]).toEqual([false, expect.any(String)])
})

test('a picture that the album refuses can be saved again', async () => {
  const page = await open('H20260010')
  Object.assign(phone, { system: 'Android', savePicture: () => Promise.reject(new Error('denied')) })
  await page.generateImage()
  expect(dialogs.toast?.title).toBe('图片保存失败')
  phone.savePicture = async () => {}
  await page.generateImage()
  expect(dialogs.toast?.title).toBe('图片保存成功，请到手机相册查看')
})
