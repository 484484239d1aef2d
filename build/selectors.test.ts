import { expect, test } from 'vitest'
import { unwrapped } from './selectors'

test.each([
  [String.raw`:is(.\*\:gap-0\.5 > *)`, String.raw`.\*\:gap-0\.5 > *`],
  [String.raw`:is(.\*\:odd\:flex>*):nth-child(odd)`, String.raw`.\*\:odd\:flex>*:nth-child(odd)`],
  [':where(.space-y-2>:not(:last-child))', ':where(.space-y-2)>:where(:not(:last-child))'],
  [':is(.a>*, .b)', ':is(.a>*, .b)'],
  ['.c:not(:is(.a *))', '.c:not(:is(.a *))'],
])('%s becomes %s', (selector, expected) => expect(unwrapped(selector)).toBe(expected))
