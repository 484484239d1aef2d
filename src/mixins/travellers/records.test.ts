import { expect, test } from 'vitest'
import { corrected, isSameTraveller } from './records'

test.each([
  ['an employee, by his id', { Id: 0, CustomerId: 'a' }, { Id: 7, CustomerId: 'a' }, true],
  ['not the colleague of the same name', { Id: 0, CustomerId: 'a' }, { Id: 0, CustomerId: 'b' }, false],
  ['nobody, while an employee is only named', { Id: 0 }, { Id: 0, CustomerId: 'a' }, false],
  ['somebody who has nothing but a name', { Id: 0 }, { Id: 0 }, true],
])('a traveller is %s', (_, one, other, isSame) => {
  expect(isSameTraveller({ ...one, CustomerName: '王伟', Name: '王伟' }, { ...other, CustomerName: '王伟', Name: '王伟' })).toBe(isSame)
})

test('he stays on the kind of certificate that he has chosen, though its record was made anew', () => {
  const [card, passport, permit] = [1, 2, 3]
    .map(type => ({ IdentityId: type * 10, IdentityType: type, IdentityName: '', IdentityNo: `${type}` }))
  const chosen = { Id: 7, CustomerName: '王伟', Name: '王伟', IdentityIndex: 1, IdentityInfos: [card!, passport!] }
  const renewed = corrected(chosen, { ...chosen, IdentityInfos: [card!, { ...passport!, IdentityId: 0, IdentityNo: 'E2' }] })
  expect(renewed).toMatchObject({ IdentityIndex: 1, IdentityNo: 'E2' })
  const stored = { ...passport!, IdentityId: 21, IdentityNo: 'E2' }
  expect(corrected(renewed, { ...chosen, IdentityInfos: [{ ...permit!, IdentityId: 0 }, stored] }))
    .toMatchObject({ IdentityId: 21, IdentityNo: 'E2' })
})

test('whose passport is gone stays off the card that the booking does not take', () => {
  const [card, passport, permit] = [1, 2, 3]
    .map(type => ({ IdentityId: type * 10, IdentityType: type, IdentityName: '', IdentityNo: `${type}`, IsOptional: type === 1 ? '0' : 1 }))
  const chosen = { Id: 7, CustomerName: '王伟', Name: '王伟', IdentityIndex: 1, IdentityInfos: [card!, passport!] }
  const fresh = { ...chosen, IdentityInfos: [card!, permit!].map(one => ({ ...one, IsOptional: 1 })) }
  expect(corrected(chosen, fresh)).toMatchObject({ IdentityNo: '3' })

  const without = corrected(chosen, { ...fresh, IdentityInfos: [card!] })
  const stillWithout = corrected(without, { ...fresh, IdentityInfos: [card!] })
  // The list that he is asked for with leaves every field at 0 that it doesn't know.
  const again = corrected(stillWithout, { ...fresh, IdentityInfos: [card!, { ...passport!, IsOptional: 0 }] })
  expect([without, stillWithout, again].map(({ IdentityNo }) => IdentityNo)).toEqual([undefined, undefined, '2'])
})

test('all that was corrected of him is sent, and what the checks have said of him stands', () => {
  const chosen = { Id: 7, CustomerName: '王伟', Name: '王伟', Usable: false, Message: '不可预订', Birthday: '1990-01-01' }
  const fresh = { ...chosen, Usable: true, Message: '', Birthday: '1991-01-01' }
  expect(corrected(chosen, fresh)).toMatchObject({ Usable: false, Message: '不可预订', Birthday: '1991-01-01' })
})
