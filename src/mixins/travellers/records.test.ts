import { expect, test } from 'vitest'
import { isSameTraveller } from './records'

test.each([
  ['an employee, by his id', { Id: 0, CustomerId: 'a' }, { Id: 7, CustomerId: 'a' }, true],
  ['not the colleague of the same name', { Id: 0, CustomerId: 'a' }, { Id: 0, CustomerId: 'b' }, false],
  ['nobody, while an employee is only named', { Id: 0 }, { Id: 0, CustomerId: 'a' }, false],
  ['somebody who has nothing but a name', { Id: 0 }, { Id: 0 }, true],
])('a traveller is %s', (_, one, other, isSame) => {
  expect(isSameTraveller({ ...one, CustomerName: '王伟', Name: '王伟' }, { ...other, CustomerName: '王伟', Name: '王伟' })).toBe(isSame)
})
