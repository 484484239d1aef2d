import { afterEach, expect, test } from 'vitest'
import { carrier, sendHttp } from './http'

const { fetch } = carrier
afterEach(() => void (carrier.fetch = fetch))

test('what a service writes as null counts as left out', async () => {
  carrier.fetch = async () => new Response('{"Data":{"Back":null,"List":[{"Name":null,"Id":0}]}}')
  const { Data: { Back = 'none', List } } = await sendHttp({ url: '', method: 'POST' }).reply as { Data: { Back?: string, List: object[] } }
  expect([Back, List]).toEqual(['none', [{ Id: 0 }]])
})

test('a null among records is left out, while texts keep their places', async () => {
  carrier.fetch = async () => new Response('{"Orders":[null,{"No":1}],"Price":[null,"12"]}')
  expect(await sendHttp({ url: '/orders', method: 'GET' }).reply).toEqual({ Orders: [{ No: 1 }], Price: [undefined, '12'] })
})

test('where ids are texts, "0" names no record either', async () => {
  carrier.fetch = async () => new Response('{"Guests":[{"Id":"0","Name":"0"},{"Id":"7"}],"ID":"0","Paid":"0"}')
  expect(await sendHttp({ url: '/guests', method: 'GET' }).reply).toEqual({ Guests: [{ Id: 0, Name: '0' }, { Id: '7' }], ID: 0, Paid: '0' })
})

test('an address holds empty texts, and nothing that is missing', async () => {
  const asked: string[] = []
  carrier.fetch = async (address) => {
    asked.push(address)
    return new Response('{}')
  }
  await sendHttp({ url: '/list', method: 'GET', data: { status: '', page: 0, none: undefined, nothing: null, ids: [1] } }).reply
  expect(asked).toEqual(['/list?status=&page=0&ids=%5B1%5D'])
})
