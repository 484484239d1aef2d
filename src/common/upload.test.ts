import { expect, test } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { scaleOf } from '@/kit/phone/pickedFiles'
import { givenTop, refuse, startService } from '../../service/testing'
import { UploadImage, uploadedPictures } from './upload'

const address = 'Common/UploadImage'

/** A member whose chooser gives these pictures, whatever it was asked for. */
function start(...names: string[]) {
  const service = startService()
  service.signIn('traveller')
  const page = openPage(() => ({}))
  phone.pickImages = async () => names.map(name => new File([name], name, { type: 'image/png' }))
  phone.compressImage = async (file) => {
    if (file.name === 'broken') throw { message: '图片无法识别，请换一张' }
    return file
  }
  return { ...service, page }
}

const contents = (addresses: string[]) => Promise.all(addresses.map(async address => (await carrier.fetch(address)).text()))

test('pictures are stored in their order, and can be looked at', async () => {
  start('one', 'two')
  const addresses = await UploadImage('album', 'compressed', 2, '/pages/bill/invoiceIdentify/invoiceIdentify?from=index')
  expect(await contents(addresses)).toEqual(['one', 'two'])
  expect(givenTop(uploadedPictures)).toEqual(addresses)
  expect(currentPage()).toMatchObject({ route: 'pages/bill/invoiceIdentify/invoiceIdentify', query: { from: 'index' } })
})

test('the overlay stays until the last picture has been answered; then the user reads what failed', async () => {
  const { answerNext, slow, calls } = start('one', 'two', 'broken', 'surplus')
  const arrive = slow(address)
  answerNext(address, refuse('系统繁忙'))
  const uploading = UploadImage('album', 'compressed', 3)
  await expect.poll(() => calls(address)).toHaveLength(2)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(cover.value).toBeDefined()

  arrive()
  expect(await uploading).toHaveLength(1)
  expect(cover.value).toBeUndefined()
  expect(dialogs.modals[0]?.content).toBe('3张上传失败：系统繁忙；图片无法识别，请换一张；本次最多上传3张')
})

test('two pictures at a time share the network', async () => {
  const { slow, calls } = start('one', 'two', 'three')
  const arrive = slow(address)
  const uploading = UploadImage('album', 'compressed', 3)
  await expect.poll(() => calls(address)).toHaveLength(2)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(calls(address)).toHaveLength(2)

  arrive()
  expect(await contents(await uploading)).toEqual(['one', 'two', 'three'])
})

test('without a network the others do not wait in vain one after another', async () => {
  const { failNext, calls } = start(...'123456789')
  for (let sent = 0; sent < 9; sent++) failNext(address)
  expect(await UploadImage('album', 'compressed', 9)).toEqual([])
  expect([calls(address).length, dialogs.modals[0]?.content]).toEqual([4, '9张上传失败：网络异常，请检查网络'])
})

test('the target page opens only with a picture, and only from the page that asked', async () => {
  const { failNext, slow, calls, page } = start('one')
  const upload = () => UploadImage('camera', 'compressed', 1, '/pages/index/index')
  failNext(address)
  expect(await upload()).toEqual([])
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')

  const arrive = slow(address)
  const uploading = upload()
  await expect.poll(() => calls(address)).toHaveLength(2)
  page.close()
  arrive()
  expect(await uploading).toEqual([])
  expect(currentPage()?.route).not.toBe('pages/index/index')
})

test.each([
  ['a photo', 4032, 3024, 1400, 1050],
  ['an upright one', 3024, 4032, 1400, 1867],
  ['a small one', 800, 600, 800, 600],
  ['a screen', 1080, 2400, 700, 1556],
  ['a long chat, of which an iPhone would draw nothing', 1440, 16000, 1200, 13333],
])('%s of %i × %i is sent with %i × %i', (_, width, height, sentWidth, sentHeight) => {
  const scale = scaleOf(width, height, 1400)
  expect([width * scale, height * scale].map(Math.round)).toEqual([sentWidth, sentHeight])
})
