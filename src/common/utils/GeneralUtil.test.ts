import { expect, test } from 'vitest'
import { formatDate, GeneralUtil } from './GeneralUtil'

test.each([
  ['2024-03-05T09:07:08.042Z', '2024-3-5 09:07', '9:7:8', ['42', '042', '0042']],
  ['2024/13/32', '2025-2-1 00:00', '0:0:0', ['00', '000', '0000']],
  ['2024', '2024-12-18 00:00', '0:0:0', ['00', '000', '0000']],
  ['', '2020-12-18 00:00', '0:0:0', ['00', '000', '0000']],
])('the date "%s" is read as %s', (text, f3, f4, padded) => {
  const date = formatDate(text)
  expect([date.f3, date.f4, [date.ms2, date.ms3, date.ms4]]).toEqual([f3, f4, padded])
  expect(formatDate(date.dt).f1).toBe(date.f1)
})

test.each([[0, '零'], [12, '十二'], [105, '一百零五'], [1010, '一千零一十'], [120_500, '十二万零五百'], [100_000_001, '一亿零一']])(
  '%i is read as %s', (number, text) => expect(GeneralUtil.numberToChinese(number)).toBe(text),
)

test('addresses are joined by one slash', () => {
  const joined = ['/b', 'b', ''].map(address => GeneralUtil.combineURLs('https://a/', address))
  expect(joined).toEqual(['https://a/b', 'https://a/b', 'https://a/'])
  expect(['https://a', '//a', '/a', 'a'].map(GeneralUtil.isAbsoluteURL)).toEqual([true, true, false, false])
})
