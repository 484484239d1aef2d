// What compiling the Java sources in native/ needs besides a JDK: Android's own classes, from the last Debian that has them.
import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './install.mjs'

const folder = join(root, '.cache/android')
export const androidClasses = `${folder}/usr/share/java/com.android.android-23.jar`

/** Where they cannot be had, everything else is still tested. */
export function installAndroidClasses() {
  if (!existsSync(androidClasses)) {
    console.log('Fetching Android\'s classes …')
    fetchPackage('bullseye', 'libandroid-23-java')
  }
  if (!existsSync(androidClasses)) console.log('Not found: the Java sources in native/ are not compiled.')
}

function fetchPackage(suite, name) {
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(`${folder}/lists/partial`, { recursive: true })
  const call = (command, ...parameters) => spawnSync(command, parameters, { cwd: folder, encoding: 'utf8', timeout: 120_000 }).stdout ?? ''
  const mirror = call('apt-get', 'indextargets', '--format', '$(REPO_URI)').split('\n').find(address => !address.includes('security'))
  writeFileSync(`${folder}/sources.list`, `deb [signed-by=/usr/share/keyrings/debian-archive-keyring.gpg] ${mirror} ${suite} main\n`)
  // The machine's own lists stay as they are.
  const apart = {
    'Dir::Etc::sourcelist': `${folder}/sources.list`,
    'Dir::Etc::sourceparts': '/dev/null',
    'Dir::State::lists': `${folder}/lists`,
    'Dir::Cache': folder,
    'Acquire::http::Timeout': 20,
  }
  const options = Object.entries(apart).flatMap(([name, value]) => ['-o', `${name}=${value}`])
  call('apt-get', ...options, 'update')
  call('apt-get', ...options, 'download', name)
  for (const file of readdirSync(folder).filter(file => file.endsWith('.deb'))) {
    call('dpkg-deb', '-x', file, '.')
    rmSync(`${folder}/${file}`)
  }
}
