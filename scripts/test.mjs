// Everything that has to hold before a change lands. `npm test -- login` runs only the test files with that in their name.
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { installBrowser, installOldestBrowser, installPackages, installWebKit, root } from './install.mjs'
import { leftoversIn } from './leftovers.mjs'
import { installAndroidClasses } from './native.mjs'

installPackages()
await installBrowser()
installOldestBrowser()
installWebKit()

const names = process.argv.slice(2)
const isWhole = !names.length
if (isWhole || names.includes('native')) installAndroidClasses()
const output = mkdtempSync(`${tmpdir()}/tests-`)
const total = { passed: 0, failed: 0, found: 0 }
/** Forms of which a few random walks are taken. */
const walks = ['hotelFirst', 'flightQuick', 'trainNewest', 'carNewest', 'flightRefund']
const logicReport = ['--reporter=dot', '--reporter=json', `--outputFile.json=${output}/logic.json`]

const [isBuilt] = await Promise.all([
  run('build', 'vite', 'build', '--mode=test', '--bypass-lock', `--outDir=${output}/app`),
  run('logic', 'vitest', 'run', ...names, `--passWithNoTests=${!isWhole}`, ...logicReport),
  isWhole && checkDeployment(),
  isWhole && run('types', 'vue-tsc', '--noEmit'),
  isWhole && run('walks', 'node', 'walks/walk.mjs', ...walks, '--seeds=1-2', '--jobs=1'),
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
// Keeps the traces of failed browser tests.
if (total.failed) process.exitCode = 1
else rmSync(output, { recursive: true })

/** The build that `npm run build` makes holds nothing that is meant for the developer's machine, or that older browsers lack. */
async function checkDeployment() {
  const folder = `${output}/deployment`
  if (!await run('deploy', 'vite', 'build', '--bypass-lock', `--outDir=${folder}`)) return
  const { newerFeaturesIn } = await import('./newerFeatures.mjs')
  const newer = newerFeaturesIn(folder).map(feature => `Older browsers lack ${feature}`)
  for (const fault of [...leftoversIn(folder), ...newer]) {
    console.log(`✗ ${fault}`)
    total.failed++
  }
}

/** Counts the tests that the tool reports, else the tool itself as one. What it said is shown only when it fails. */
async function run(name, tool, ...parameters) {
  const report = `${output}/${name}.json`
  const start = Date.now()
  const child = spawn(tool === 'node' ? process.execPath : `node_modules/.bin/${tool}`, parameters, {
    cwd: root,
    env: {
      ...process.env,
      TEST_OUTPUT: output,
      PLAYWRIGHT_JSON_OUTPUT_FILE: report,
      [process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR']: '1',
    },
    stdio: ['ignore', 'pipe', 'pipe'],
  })
  let words = ''
  for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', text => (words += text))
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
  console.log(`${isGood ? '✓' : '✗'} ${name.padEnd(7)}${passed} passed, ${failed} failed  ${((Date.now() - start) / 1000).toFixed(1)} s`)
  if (!isGood) console.log(words)
  return isGood
}
