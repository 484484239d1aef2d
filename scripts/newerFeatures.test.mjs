import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { expect, onTestFinished, test } from 'vitest'
import { newerFeaturesIn } from './newerFeatures.mjs'

test('finds what older browsers lack in a build, but for what they can do without', () => {
  const folder = mkdtempSync(`${tmpdir()}/build-`)
  onTestFinished(() => rmSync(folder, { recursive: true }))
  writeFileSync(`${folder}/a.css`, '@layer a { p:has(i) { color: red; text-wrap: balance; height: 1svh; overscroll-behavior: none } }')
  writeFileSync(`${folder}/a.js`, 'Object.groupBy(list.toSorted(), name => CSS.escape(name).replace(/(?<=a)b/, ""))')

  const found = newerFeaturesIn(folder)
  for (const name of ['@layer', ':has', 'text-wrap', 'svh']) expect(found).toContain(`${name} (a.css)`)
  expect(found.filter(text => text.includes('a.js'))).toEqual(['groupBy (a.js)', 'a look behind in a regular expression (a.js)'])
})
