// Everything that has to hold before a change lands. `npm test -- login` runs only the test files with that in their name.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { installBrowser, installPackages, root } from './install.mjs'

installPackages()
await installBrowser()

const names = process.argv.slice(2)
const isWhole = !names.length
const total = { passed: 0, failed: 0, found: 0 }

const [isBuilt] = await Promise.all([
  run('build', 'vite', 'build', '--mode=test'),
  run('logic', 'vitest', 'run', ...names, `--passWithNoTests=${!isWhole}`, '--reporter=dot', '--reporter=json', '--outputFile.json=.cache/logic.json'),
  isWhole && run('types', 'vue-tsc', '--noEmit'),
  isWhole && run('lint', 'eslint', '.', '--max-warnings=0', '--cache', '--cache-location=.cache/eslint/'),
])
if (isBuilt) {
  await run('roads', 'playwright', 'test', ...names, ...isWhole ? [] : ['--pass-with-no-tests'], '--reporter=dot,json')
  if (!total.found) {
    console.log('✗ No test was found')
    total.failed++
  }
}
console.log(`${total.passed} passed, ${total.failed} failed`)
process.exitCode = total.failed && 1

/** Counts the tests that the tool reports, else the tool itself as one. What it said is shown only when it fails. */
async function run(name, tool, ...parameters) {
  const report = `${root}/.cache/${name}.json`
  rmSync(report, { force: true })
  const start = Date.now()
  const child = spawn(`node_modules/.bin/${tool}`, parameters, {
    cwd: root,
    env: { ...process.env, IS_BUILT: 'true', PLAYWRIGHT_JSON_OUTPUT_FILE: report, [process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR']: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
  })
  let output = ''
  for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', text => (output += text))
  const isGood = await new Promise(resolve => child.on('close', code => resolve(code === 0)))

  let passed = Number(isGood)
  let failed = 0
  if (existsSync(report)) {
    const { stats, numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
    ;[passed, failed] = stats ? [stats.expected, stats.unexpected + stats.flaky] : [numPassedTests, numFailedTests]
    total.found += passed + failed
  }
  // A runner that crashed may have counted no failure.
  if (!isGood) failed ||= 1
  total.passed += passed
  total.failed += failed
  console.log(`${isGood ? '✓' : '✗'} ${name.padEnd(6)}${passed} passed, ${failed} failed  ${((Date.now() - start) / 1000).toFixed(1)} s`)
  if (!isGood) console.log(output)
  return isGood
}
