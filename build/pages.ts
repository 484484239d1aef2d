import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { firstPages, homes, routes } from '../src/routes.ts'

const root = resolve(import.meta.dirname, '..')
const fileOf = (path: string) => `/src/${path}.vue`
const isBuilt = (path: string) => existsSync(root + fileOf(path))
const loadersOf = (paths: string[]) => `{ ${paths.filter(isBuilt).map(path => `'${path}': () => import('${fileOf(path)}')`).join(', ')} }`

const modules: Record<string, () => string> = {
  'virtual:firstPages': () => `${firstPages.map((path, index) => `import * as page${index} from '${fileOf(path)}'`).join('\n')}
    export const firstPages = { ${firstPages.map((path, index) => `'${path}': page${index}`).join(', ')} }
    export const homes = ${loadersOf(homes)}`,
  'virtual:pages': () => `export default ${loadersOf(Object.keys(routes).filter(path => !firstPages.includes(path)))}`,
}

/** Gives the loaders of the routes, each of which has its file at its own path under src/. */
export function pages(): Plugin {
  return {
    name: 'pages',
    resolveId: source => (source in modules ? `\0${source}` : undefined),
    load: source => modules[source.slice(1)]?.(),
    configureServer(server) {
      const refresh = (file: string) => {
        for (const id of Object.keys(modules)) {
          const module = file.endsWith('.vue') && server.moduleGraph.getModuleById(`\0${id}`)
          if (module) void server.reloadModule(module)
        }
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
