/*
 * Builds a small folder with one harmless and one telling file, and expects findings for the
 * second alone.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { expect, onTestFinished, test } from 'vitest'
import { leftoversIn } from './leftovers.mjs'

test('finds the desk and development keys anywhere in a build', () => {
  const folder = mkdtempSync(`${tmpdir()}/build-`)
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // The pattern is not anchored, so it also matches within the longer name VITE_QUVEX_TOKEN.
  const token = readFileSync('.env.development', 'utf8').match(/QUVEX_TOKEN=(.+)/)[1]
  mkdirSync(`${folder}/assets`)
  // Must not be reported, although it begins like the desk's path.
  writeFileSync(`${folder}/index.html`, '<a href="/desktop">')
  writeFileSync(`${folder}/assets/a.js`, `fetch("/desk/state",{token:"${token}"})`)

  expect(leftoversIn(folder)).toEqual(['assets/a.js holds the development value of VITE_QUVEX_TOKEN', 'assets/a.js holds the desk'])
})
