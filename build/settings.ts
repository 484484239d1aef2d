import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

type Settings = Partial<Record<string, string>>

/** All settings, with the values that suit the local travel service. */
const known = Object.fromEntries(readFileSync(resolve(import.meta.dirname, '../.env.example'), 'utf8')
  .split('\n').filter(line => line.startsWith('VITE_')).map(line => line.split(/=(.*)/s) as [string, string]))

/** What would fail only in front of the users. */
export function faultsIn(settings: Settings): string[] {
  return Object.entries(settings).flatMap(([name, value]) => {
    // Vite's own note of a NODE_ENV is no setting either.
    if (!name.startsWith('VITE_') || name === 'VITE_USER_NODE_ENV') return []
    if (!(name in known)) return `${name} is no setting`
    if (!name.endsWith('_URL') || !value) return []
    const isFull = /^https?:\/\/[^/]/.test(value) && URL.canParse(value)
    const isPath = /^\/(?!\/)/.test(value) && name !== 'VITE_WEB_SITE_URL'
    return isFull || isPath ? [] : `${name} is no full address: ${value}`
  })
}

/** The local service's addresses, made-up numbers and accounts. */
const isForTrial = (name: string, value: string) => /^\/|试用|示例|00-000|0000|^norvant$/.test(value)
  || (!value && ['VITE_WEB_SITE_URL', 'VITE_AMAP_KEY'].includes(name))

/** What only a trial can do without: payments return to the web site, maps need their key. */
export const leftOut = (settings: Settings) =>
  Object.keys(known).filter(name => isForTrial(name, known[name]!) && (settings[name] ?? known[name]) === known[name])

/** Tells whoever builds a deployment what his `.env` lacks. */
export function checkedSettings(): Plugin {
  return {
    name: 'checked-settings',
    apply: (_, { command, mode }) => command === 'build' && mode === 'production',
    configResolved({ env, logger }) {
      const faults = faultsIn(env)
      if (faults.length) throw new Error(`Please correct .env (.env.example lists the settings):\n${faults.join('\n')}`)
      const names = leftOut(env)
      if (names.length) logger.warn(`\n.env names none of these, so they have the values of a trial:\n${names.join('\n')}\n`)
    },
  }
}
