import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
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
  .map(file => file.replaceAll('\\', '/'))
  .filter(file => file.endsWith('.vue'))

/** Tells the type check their names. It reads the file while builds run, so the file is written only when it changes. */
function declare(files: string[]) {
  const lines = files.map(file => `    ${basename(file, '.vue')}: typeof import('${file.replace('src', '.')}')['default']`).sort()
  const text = `// Written by build/components.ts.
export {}

declare module 'vue' {
  export interface GlobalComponents {
${lines.join('\n')}
  }
}
`
  const path = resolve(root, 'src/components.d.ts')
  if (readFileSync(path, 'utf8') !== text) writeFileSync(path, text)
}

/** Registers the kit, the design system and Vant. */
export const components = (): Plugin[] => [
  {
    name: 'component-names',
    buildStart() {
      const files = componentFiles()
      checkNames(files)
      declare(files)
    },
  },
  Components({ dirs, dts: false, resolvers: [VantResolver()] }),
]
