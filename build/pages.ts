import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { routes } from '../src/routes.ts'

const id = 'virtual:pages'
const root = resolve(import.meta.dirname, '..')

/** Gives `virtual:pages`: the loader of every route that has a file at its own path under src/. */
export function pages(): Plugin {
  const fileOf = (path: string) => `src/${path}.vue`
  return {
    name: 'pages',
    resolveId: source => (source === id ? `\0${id}` : undefined),
    load(source) {
      if (source !== `\0${id}`) return
      const built = Object.keys(routes).filter(path => existsSync(resolve(root, fileOf(path))))
      return `export default {${built.map(path => `${JSON.stringify(path)}:()=>import('/${fileOf(path)}')`)}}`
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
