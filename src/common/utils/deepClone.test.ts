import { expect, test } from 'vitest'
import { deepClone } from './deepClone'

test('a copy can change without its source', () => {
  const day = new Date('2024-05-01')
  const choose = () => {}
  const source = [{ name: '高铁', isChecked: false, tags: ['G'], day, choose, none: null }]
  const copy = deepClone(source)
  expect(copy).toEqual(source)
  expect(copy[0]!.choose).toBe(choose)
  copy[0]!.tags.push('D')
  copy[0]!.day.setFullYear(2000)
  expect([source[0]!.tags, day.getFullYear()]).toEqual([['G'], 2024])
})

test('other objects: texts and numbers come back plain, inherited fields as own ones, a map as nothing', () => {
  const inherited = Object.create({ from: '上海' }, { to: { value: '北京', enumerable: true } })
  expect([Object('G1'), Object(5), Object(false), inherited, new Map()].map(deepClone))
    .toEqual(['G1', 5, Object(false), { from: '上海', to: '北京' }, undefined])
})

test('a key that would change the prototype stays a field', () => {
  const copy = deepClone(JSON.parse('{"__proto__": {"isAdmin": true}}'))
  expect([copy.isAdmin, Object.keys(copy)]).toEqual([undefined, ['__proto__']])
})
