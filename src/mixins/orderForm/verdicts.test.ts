import { expect, test } from 'vitest'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { verdictsMixin, type Word } from './verdicts'

const ann = { Id: 1, CustomerId: 'ann', Name: 'Ann', CustomerName: 'Ann', Usable: true }
const unverified = { Pass12306: false, Error12306: true, FormartDesc: '请核验', Message: '待核验' }
const passed = { Pass12306: true, Error12306: false, FormartDesc: '', Message: '' }

type Reply = ['permissions' | 'standard' | 'rail', Word]

function answers(replies: Reply[]) {
  const { travellers, judge } = verdictsMixin(() => [ann])
  for (const [check, word] of replies) judge(check, [{ Id: 1 }], () => word)
  return travellers.value[0]
}

test.each<[string, Word, Reply[]]>([
  ['a check that clears him leaves what another has against him', { Usable: false, IsCanBook: true, Message: '无权' }, [
    ['permissions', { Usable: false, Message: '无权' }],
    ['standard', { IsCanBook: false, Message: '超标' }],
    ['standard', { IsCanBook: true, Message: '' }],
  ]],
  ['he who bars speaks before one who only remarks', { Message: '超标' }, [
    ['standard', { IsCanBook: false, Message: '超标' }],
    ['permissions', { Usable: true, Message: '请提前申请' }],
  ]],
  ['the enterprise speaks before the railway', { Message: '超标', FormartDesc: '', Error12306: false, Pass12306: false }, [
    ['standard', { IsCanBook: false, Message: '超标' }],
    ['rail', unverified],
  ]],
  ['then the railway', { IsCanBook: true, ...unverified }, [
    ['rail', unverified],
    ['standard', { IsCanBook: false, Message: '超标' }],
    ['standard', { IsCanBook: true }],
  ]],
  ['and nobody at last', { Usable: true, ...passed }, [['rail', unverified], ['rail', passed]]],
])('%s', (_, expected, replies) => {
  expect(answers(replies)).toMatchObject(expected)
})

test('a word stays with him who gets his first record, and is for nobody where several may be meant', () => {
  let people: PassengerRecord[] = [ann, { ...ann, Id: 0, CustomerId: 'ben' }, { ...ann, Id: 0, CustomerId: 'cat' }]
  const { judged, judge } = verdictsMixin(() => people)
  judge('permissions', [{ CustomerId: 'ben' }, { Id: 0 }], ({ CustomerId }) => ({ Usable: false, Message: CustomerId ? '无权' : '谁?' }))
  people = people.map(one => ({ ...one, Id: one.Id || 7 }))
  expect(people.map(judged).map(({ Message }) => Message)).toEqual(['', '无权', ''])
})

test('a check that writes ids as texts is heard, also of those who have no record yet', () => {
  const { travellers, judge } = verdictsMixin(() => [ann, { ...ann, Id: 0, CustomerId: 'ben' }, { ...ann, Id: 0, CustomerId: 'cat' }])
  const reply = [{ Id: '1' }, { Id: '0', CustomerId: 'ben' }] as unknown as PassengerRecord[]
  judge('permissions', reply, () => ({ Usable: false }))
  expect(travellers.value.map(({ Usable }) => Usable)).toEqual([false, false, true])
})
