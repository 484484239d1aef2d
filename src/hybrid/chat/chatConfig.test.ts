import { expect, test } from 'vitest'
import { withQuery } from '@/kit/query'
import { chatConfigOf, widgetScriptOf } from './chatConfig'

test.each([['1,100', [1, '100']], ['team', [0, '']], ['', [undefined, undefined]]])('the group "%s"', (groupid, expected) => {
  const config = chatConfigOf(withQuery('', { groupid }))
  expect([config.robotShuntSwitch, config.groupid]).toEqual(expected)
})

test('the hotel\'s facts replace those of the query', () => {
  const { data } = chatConfigOf(withQuery('', { orderNo: 'H1', productType: 1, hotelInfo: '{"orderNo":"H2","hotelName":"A&B"}' }))
  expect(JSON.parse(data)[1].value).toEqual({ orderNo: 'H2', orderStatus: '', productType: '1', hotelName: 'A&B' })
})

test('only a key of letters and digits names a script', () => {
  expect(['a1', '../../images/x', 'a?', '', null].map(widgetScriptOf).filter(Boolean))
    .toEqual(['/partners/chat/script/a1.js?sessionInvite=false&hidden=1'])
})
