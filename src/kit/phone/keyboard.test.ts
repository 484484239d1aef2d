import { expect, test } from 'vitest'
import { plainText } from './keyboard'

test.each([
  ['６２２５ ８８００', '6225 8800'],
  ['\u202A138\u2006 0000 0001\u202C', '138 0000 0001'],
  ['٠١٢٩ ०१९ ༠༩ ᠑᠙', '0129 019 09 19'],
  ['第12期（二〇二六）', '第12期（二〇二六）'],
])('"%s" is read as "%s"', (typed, read) => expect(plainText(typed)).toBe(read))
