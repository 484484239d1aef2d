import { Hono } from 'hono'
import { endpoint, type NewReply } from '../src/common/endpoint'
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonUploadAddress, norvantMApiModule } from '../src/common/endpoints/member'
import { answer, ok, okFields, refuse } from './answer'
import { type Env, worldOf } from './worlds'

answer(b2bEndpoints.UploadImage, ({ ImageFile }, { world }) => {
  const [, type, content] = /^data:(image\/(?:jpeg|png));base64,(.+)$/.exec(ImageFile) ?? []
  return content ? okFields({ ImageSrc: world.uploads.keep(new Blob([Buffer.from(content, 'base64')], { type })) }) : refuse('图片格式不支持')
})

answer(endpoint<{ file?: File }, NewReply<string>>(norvantMApiModule, commonUploadAddress), ({ file }, { world }) =>
  file && /^(image\/(jpeg|png)|video\/.+)$/.test(file.type) ? ok(world.uploads.keep(file)) : refuse('文件格式不支持'))

/** What was uploaded, to be looked at. */
export const uploads = new Hono<Env>().get('/:number', async (context) => {
  const file = worldOf(context).uploads.find(context.req.param('number'))
  return file ? context.body(await file.arrayBuffer(), 200, { 'Content-Type': file.type }) : context.notFound()
})
