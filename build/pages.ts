import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { entryPage, routes } from '../src/routes.ts'

const id = 'virtual:pages'
const root = resolve(import.meta.dirname, '..')

/** Whoever opens the app for the first time sees these at once, so they come with it. Every other page is loaded when it is opened. */
const firstPages = [entryPage, 'pages/loginAndRegister/login/login']

/** Gives `virtual:pages`: the loader of every route that has a file at its own path under src/. */
export function pages(): Plugin {
  const fileOf = (path: string) => `/src/${path}.vue`
  return {
    name: 'pages',
    resolveId: source => (source === id ? `\0${id}` : undefined),
    load(source) {
      if (source !== `\0${id}`) return
      const imports = firstPages.map((path, index) => `import * as page${index} from '${fileOf(path)}'`)
      const loaders = Object.keys(routes).filter(path => existsSync(root + fileOf(path))).map((path) => {
        const index = firstPages.indexOf(path)
        return `'${path}': async () => ${index < 0 ? `import('${fileOf(path)}')` : `page${index}`}`
      })
      return `${imports.join('\n')}\nexport default { ${loaders.join(', ')} }`
    },
    configureServer(server) {
      const refresh = (file: string) => {
        const module = file.endsWith('.vue') && server.moduleGraph.getModuleById(`\0${id}`)
        if (module) void server.reloadModule(module)
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}
