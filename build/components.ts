import { readdirSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import { VantResolver } from '@vant/auto-import-resolver'
import Components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'

const root = resolve(import.meta.dirname, '..')

/** Their components need no import. All others are imported, so that the linter sees who uses whom. */
const dirs = ['src/kit', 'src/componentsV3/common']

/** Throws when two of the files would be registered under one name. */
export function checkNames(files: string[]) {
  const seen = new Map<string, string>()
  for (const file of files) {
    const name = basename(file, '.vue')
    if (seen.has(name)) throw new Error(`Two components are named ${name}: ${seen.get(name)} and ${file}`)
    seen.set(name, file)
  }
}

const componentFiles = () => dirs
  .flatMap(dir => readdirSync(resolve(root, dir), { recursive: true, encoding: 'utf8' }).map(file => `${dir}/${file}`))
  .filter(file => file.endsWith('.vue'))

/** Registers the kit, the design system and Vant. */
export const components = (): Plugin[] => [
  { name: 'component-names', buildStart: () => checkNames(componentFiles()) },
  Components({ dirs, dts: 'src/components.d.ts', resolvers: [VantResolver()] }),
]
