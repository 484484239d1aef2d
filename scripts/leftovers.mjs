/*
 * Reads the development settings once, on import, and searches the files of a build for the values
 * of those whose names look like keys, and for the desk's path.
 */
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { parseEnv } from 'node:util'
import { root } from './install.mjs'

const development = parseEnv(readFileSync(join(root, '.env.development'), 'utf8'))
const keys = Object.entries(development).filter(([name]) => /KEY|TOKEN|SECRET|MEMBER_ID/.test(name))

/** Names every file of a build that holds the desk or a development key. */
export function leftoversIn(folder) {
  return readdirSync(folder, { recursive: true }).filter(file => statSync(join(folder, file)).isFile()).flatMap((file) => {
    const text = readFileSync(join(folder, file), 'utf8')
    const found = keys.filter(([, value]) => text.includes(value)).map(([name]) => `the development value of ${name}`)
    // The word boundary lets "/desk/state" count but not "/desktop".
    if (/\/desk\b/.test(text)) found.push('the desk')
    return found.map(what => `${file} holds ${what}`)
  })
}
