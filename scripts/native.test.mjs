/*
 * Checks the native sources as far as the machine allows, skipping each test whose compiler is
 * missing. The Java test writes stubs for absent libraries into a temporary folder, compiles
 * against them, Android's classes and the app kit's sources, and then looks only at errors from
 * native/. The Swift test checks syntax alone.
 */
import { execFile } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname } from 'node:path'
import { promisify } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'
import { androidClasses } from './native.mjs'

/** What our plugins meet of the libraries around the app kit, which no registry here has. */
const libraries = {
  'androidx/activity/result/ActivityResult': `public class ActivityResult {
    public int getResultCode() { return 0; }
    public android.content.Intent getData() { return null; }
  }`,
  'androidx/appcompat/app/AppCompatActivity': 'public class AppCompatActivity extends android.app.Activity {}',
  'androidx/core/content/FileProvider': `public class FileProvider {
    public static android.net.Uri getUriForFile(android.content.Context context, String authority, java.io.File file) { return null; }
  }`,
}

/**
 * Allows 16 MiB of output, since execFile fails a command that prints more than its limit.
 */
const run = (command, ...parameters) => promisify(execFile)(command, parameters, { maxBuffer: 2 ** 24 })
const hasCompiler = async compiler => Boolean(await run(compiler, '--version').catch(() => false))
const sources = (folder, ending) =>
  readdirSync(folder, { recursive: true }).filter(name => name.endsWith(ending)).map(name => `${folder}/${name}`)

test.runIf(existsSync(androidClasses) && await hasCompiler('javac'))('the Java sources compile', async () => {
  const folder = mkdtempSync(`${tmpdir()}/libraries-`)
  onTestFinished(() => rmSync(folder, { recursive: true }))
  for (const [name, text] of Object.entries(libraries)) {
    mkdirSync(dirname(`${folder}/${name}`), { recursive: true })
    // The package comes from the path: androidx/core/content/FileProvider is declared in
    // androidx.core.content.
    writeFileSync(`${folder}/${name}.java`, `package ${dirname(name).replaceAll('/', '.')};\n${text}`)
  }
  const kit = 'node_modules/@capacitor/android/capacitor/src/main/java'
  // By default javac prints only the first 100 errors, and the kit's could crowd out those of
  // native/.
  const options = ['-proc:none', '-implicit:none', '-Xlint:none', '-Xmaxerrs', '9999', '-source', '8', '-target', '8', '-d', folder]
  const paths = ['-bootclasspath', androidClasses, '-sourcepath', `${kit}:${folder}`]
  // A failed compile rejects with an error that carries stderr too, so both outcomes are read
  // alike.
  const { stderr } = await run('javac', ...options, ...paths, ...sources('native/android', '.java')).catch(error => error)
  // The kit itself misses more of those libraries. That its own errors are found shows that the compiler came so far.
  expect(stderr).toContain(`${kit}/com/getcapacitor/Bridge.java`)
  // Splits before each line that starts like "native/android/A.java:12: ", so that a piece holds
  // one error with its excerpt. The sources are passed as relative paths, which is why the prefix
  // matches.
  expect(stderr.split(/^(?=\S+\.java:\d+: )/m).filter(error => error.startsWith('native/'))).toEqual([])
}, 120_000)

test.runIf(await hasCompiler('swiftc'))('the Swift sources can be read', async () => {
  await run('swiftc', '-parse', ...sources('native', '.swift'))
}, 120_000)
