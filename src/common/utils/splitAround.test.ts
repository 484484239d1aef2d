import { expect, test } from 'vitest'
import { splitAround } from './splitAround'

test.each([
  ['江畔花园酒店', ['花园'], ['江畔', '花园', '酒店']],
  ['江畔花园酒店', ['花园', '酒'], ['江畔', '花园', '', '酒', '店']],
  ['虹桥(T2).虹桥', ['(T2).'], ['虹桥', '(T2).', '虹桥']],
  // A later word never cuts an earlier one.
  ['上海海滩', ['上海', '海', ''], ['', '上海', '', '海', '滩']],
  ['<b>外滩</b>', ['b'], ['<', 'b', '>外滩</', 'b', '>']],
  ['江畔花园酒店', [], ['江畔花园酒店']],
])('%s around %j', (text, words, pieces) => {
  expect(splitAround(text, words)).toEqual(pieces)
})
