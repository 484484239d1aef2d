import { command, type NewReply } from '../../../src/common/endpoint'
import { commonUploadAddress, norvantMApiModule, UploadImage } from '../../../src/common/endpoints/app/upload'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { uploadsOf } from './uploads'

answer(UploadImage, ({ ImageFile }, { world }) => {
  const [, type, content] = /^data:(image\/(?:jpeg|png));base64,(.+)$/.exec(ImageFile) ?? []
  return content ? okFields({ ImageSrc: uploadsOf(world).keep(new Blob([Buffer.from(content, 'base64')], { type })) }) : refuse('图片格式不支持')
})

answer(command<{ file?: File }, NewReply<string>>(norvantMApiModule, commonUploadAddress), ({ file }, { world }) =>
  file && /^(image\/(jpeg|png)|video\/.+)$/.test(file.type) ? ok(uploadsOf(world).keep(file)) : refuse('文件格式不支持'))

/** Shows an uploaded file. */
route('GET', '/images/uploads/:number', async (context, world) => {
  const file = uploadsOf(world).find(context.req.param('number'))
  return file ? context.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type }) : context.notFound()
})
