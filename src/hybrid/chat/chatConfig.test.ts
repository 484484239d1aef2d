import { expect, test } from 'vitest'
import { withQuery } from '@/kit/query'
import { startService } from '../../../service/testing'
import { chatConfigOf, findWidgetScript } from './chatConfig'

test.each([['1,100', [1, '100']], ['team', [0, '']], ['', [undefined, undefined]]])('the group "%s"', (groupid, expected) => {
  const config = chatConfigOf(withQuery('', { groupid }))
  expect([config.robotShuntSwitch, config.groupid]).toEqual(expected)
})

test('the hotel\'s facts replace those of the query', () => {
  const { data } = chatConfigOf(withQuery('', { orderNo: 'H1', productType: 1, hotelInfo: '{"orderNo":"H2","hotelName":"A&B"}' }))
  expect(JSON.parse(data)[1].value).toEqual({ orderNo: 'H2', orderStatus: '', productType: '1', hotelName: 'A&B' })
})

test.each([['', 'desk'], ['1004', 'desk1004']])('edition "%s" loads its own chat, whatever the address names', async (agentPlatId, key) => {
  startService()
  expect(await findWidgetScript(withQuery('', { appKey: 'stranger', agentPlatId })))
    .toBe(`/partners/chat/script/${key}.js?sessionInvite=false&hidden=1`)
})
