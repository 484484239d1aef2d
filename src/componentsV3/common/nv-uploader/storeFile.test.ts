import { expect, test } from 'vitest'
import { carrier } from '@/kit/http'
import { startService } from '../../../../service/testing'
import { storeFile } from './storeFile'

const address = 'norvant-m-api/common/upload'

test('a file goes into the store under the member\'s name', async () => {
  const { signIn, calls, failNext } = startService()
  const { MemberId, Token } = signIn('traveller')
  const video = new File(['film'], 'film.mp4', { type: 'video/mp4' })

  const stored = await carrier.fetch(await storeFile(video))
  expect([stored.headers.get('Content-Type'), await stored.text()]).toEqual(['video/mp4', 'film'])
  expect(calls(address)[0]!.headers).toMatchObject({ MemberId, Token })

  await expect(storeFile(new File(['text'], 'notes.txt', { type: 'text/plain' }))).rejects.toMatchObject({ message: '文件格式不支持' })
  failNext(address)
  await expect(storeFile(video)).rejects.toBeNull()
})
