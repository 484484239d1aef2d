import postcss from 'postcss'
import { expect, test } from 'vitest'
import { lowered, olderStyles, withoutLayers } from './olderBrowsers'

const styled = (css: string) => postcss([withoutLayers(), olderStyles()]).process(css, { from: undefined }).css.replace(/\s+/g, ' ').trim()

test.each([
  ['input', 'input'],
  ['.van-cell', ':where(.van-cell):not(x x x)'],
  ['.a .b img:after', ':where(.a .b img):not(x x x x x x x):after'],
  ['abbr:where([title])', 'abbr:where([title])'],
])('a library\'s %s weighs less than a class', (selector, expected) => expect(lowered(selector)).toBe(expected))

test('layers become the order of their rules, and what is in none comes last', () => {
  expect(styled('@layer base, utilities; i { a: 1 } @layer utilities { .p { a: 2 } } @layer base { .van { a: 3 } }'))
    .toMatch(/^:where\(\.van\):not\(x x x\) \{ a: 3 \}.*\.p \{ a: 2 \}.*i \{ a: 1 \}$/)
  expect(() => styled('@layer own { i { a: 1 } }')).toThrow('The layers are')
})

test('moves and clipping have a substitute that only older browsers read', () => {
  const css = styled('.a { translate: 1px 2px } .b { rotate: 9deg; overflow: clip }')
  expect(css).toContain('--translate: translate(1px, 2px)')
  expect(css).toContain('--rotate: rotate(9deg)')
  expect(css).toMatch(/@supports not \(overflow: clip\) ?\{ ?\.b ?\{ ?overflow: hidden/)
})
