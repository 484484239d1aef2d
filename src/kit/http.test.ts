import { afterEach, expect, test } from 'vitest'
import { carrier, sendHttp } from './http'

const { fetch } = carrier
afterEach(() => void (carrier.fetch = fetch))

test('what a service writes as null counts as left out', async () => {
  carrier.fetch = async () => new Response('{"Data":{"Back":null,"List":[{"Name":null,"Id":0}]}}')
  const { Data: { Back = 'none', List } } = await sendHttp({ url: '', method: 'POST' }).reply as { Data: { Back?: string, List: object[] } }
  expect([Back, List]).toEqual(['none', [{ Id: 0 }]])
})
