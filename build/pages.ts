import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'
import { entryPage, routes } from '../src/routes.ts'

const id = 'virtual:pages'
const root = resolve(import.meta.dirname, '..')

/** Whoever opens the app sees one of these first. */
const firstPages = [entryPage, 'pages/loginAndRegister/login/login']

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
    /** The browser fetches the first pages beside the app itself, not after it. */
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle, chunk }) {
        if (!bundle || !chunk) return
        const known = new Set([chunk.fileName, ...chunk.imports])
        const needed = new Set<string>()
        const add = (file: string) => {
          const found = bundle[file]
          if (known.has(file) || needed.has(file) || found?.type !== 'chunk') return
          needed.add(file)
          found.imports.forEach(add)
        }
        for (const page of firstPages) {
          const found = Object.values(bundle).find(file => file.type === 'chunk' && file.facadeModuleId === resolve(root, fileOf(page)))
          if (found) add(found.fileName)
        }
        return [...needed].map(file => ({ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `./${file}` }, injectTo: 'head' as const }))
      },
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
